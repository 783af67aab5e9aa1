using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The rankings that the server has sent since the page was opened. Each is asked for when it is first looked at.</summary>
public sealed class Rankings : Singleton<Rankings>
{
	/// <summary>What the server calls the boards of players.</summary>
	public const uint All = 0, League = 1, Streak = 3;

	const int MaxEntries = 100;

	readonly Dictionary<uint, LeaderBoardMsg> boards = [];

	public ClubLeaderBoardMsg? Clubs { get; private set; }

	DateTime week;

	/// <summary>When the week began that most of them count, UTC.</summary>
	public static DateTime Monday => Clock.Utc.Date.AddDays(-((int)Clock.Utc.DayOfWeek + 6) % 7);

	/// <summary>What is kept is of a week that has ended, or of another league or club.</summary>
	public bool IsOutdated => week != Monday;

	/// <summary>The player has another league now, or another club, or none, or it has other members.</summary>
	public void Invalidate() => week = default;

	/// <summary>Matches change them.</summary>
	public void Clear()
	{
		week = Monday;
		boards.Clear();
		Clubs = null;
	}

	public LeaderBoardMsg? Board(uint type) => boards.GetValueOrDefault(type);

	public void Store(IMessage message)
	{
		switch (message)
		{
			case LeaderBoardMsg board: boards[board.Type] = board; break;
			case ClubLeaderBoardMsg clubs: Clubs = clubs; break;
		}
	}

	/// <summary>By points, with the player's own points as they are now; he stands in it when they suffice.</summary>
	public static (List<RankingEntry> Entries, RankingEntry Own) ByPoints(LeaderBoardMsg board)
	{
		var me = DataCenter.Instance.MyId;
		var cell = board.LeaderboardInfo.FirstOrDefault(c => c.UserId == me) ?? board.MyLeaderboardInfo ?? new() { UserId = me, Name = DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? "" };
		var own = RankingEntry.Of(cell, board.Type == All) with { Id = me, Score = DataCenter.Instance.Login.LeaguePoints };
		var entries = board.LeaderboardInfo.Where(c => c.UserId != me).Select(c => RankingEntry.Of(c, board.Type == All)).Append(own);
		return ([.. entries.OrderByDescending(static e => e.Score).ThenByDescending(static e => e.Id).Take(MaxEntries)], own);
	}
}
