using Zt4Proto;

namespace Server;

/// <summary>
/// Contains all stadiums. Combines a table that the client also uses with a server-only table for values such as league points.
/// </summary>
sealed class StadiumCatalogue
{
	readonly List<StadiumItem> stadiums = [];

	public AllStadiums Message { get; } = new();

	public int Count => stadiums.Count;

	public StadiumCatalogue(Tables tables)
	{
		var sharedRows = tables.ReadShared("Stadiums");
		foreach (var row in tables.Read("stadiums"))
		{
			if (row.UInt("id") != stadiums.Count + 1
				|| sharedRows.ElementAtOrDefault(stadiums.Count) is not { } sharedRow || sharedRow.UInt("id") != row.UInt("id"))
				throw row.Fault($"stadium {row.Text("id")} is out of order here or in DataDesign/Stadiums.csv");
			var stadium = sharedRow.ToMessage<StadiumItem>();
			stadium.MergeFrom(row.ToMessage<StadiumItem>());
			if (stadium.WinLossRatio <= 0 || stadium.KickSpotList.Count == 0 || stadium.RoundCount == 0 || stadium.ShowedOnlinePlayer < 1)
				throw row.Fault("winLossRatio, kickSpotList, roundCount and showed_online_player must not be empty or 0");
			stadiums.Add(stadium);
		}
		Message.Stadiums.Add(stadiums);
	}

	/// <param name="id">Id of the stadium, from 1</param>
	public StadiumItem this[int id] => stadiums[id - 1];

	/// <summary>Returns the best stadium that a player with this number of fans can unlock.</summary>
	public int HighestUnlocked(long fans) => Math.Max(1, stadiums.FindLastIndex(s => s.FansRequirement <= fans) + 1);
}
