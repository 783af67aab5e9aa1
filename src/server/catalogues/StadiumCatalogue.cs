using Zt4Proto;

namespace Server;

sealed class StadiumCatalogue
{
	readonly List<StadiumItem> stadiums = [];

	public AllStadiums Message { get; } = new();

	public int Count => stadiums.Count;

	public StadiumCatalogue(Tables tables)
	{
		foreach (var row in tables.Read("stadiums"))
		{
			var stadium = row.Into<StadiumItem>();
			if (stadium.Id != stadiums.Count + 1)
				throw row.Fault($"stadium {stadium.Id} is out of place");
			if (stadium.WinLossRatio <= 0 || stadium.KickSpotList.Count == 0 || stadium.RoundCount == 0 || stadium.ShowedOnlinePlayer < 1)
				throw row.Fault("winLossRatio, kickSpotList, roundCount and showed_online_player must not be empty or 0");
			stadiums.Add(stadium);
		}
		Message.Stadiums.Add(stadiums);
	}

	/// <param name="id">From 1.</param>
	public StadiumItem this[int id] => stadiums[id - 1];

	/// <summary>The highest stadium that so many fans open.</summary>
	public int OpenWith(long fans) => Math.Max(1, stadiums.FindLastIndex(s => s.FansRequirement <= fans) + 1);
}
