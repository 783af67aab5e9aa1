using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the rankings of players and clubs that the server has sent.</summary>
public sealed class Rankings : Singleton<Rankings>
{
	/// <summary>The types of player rankings.</summary>
	public const uint All = 0, League = 1, Streak = 3;

	const int MaxEntries = 100;

	readonly Dictionary<uint, LeaderBoardMsg> boards = [];

	public ClubLeaderBoardMsg? Clubs { get; private set; }

	DateTime loadedWeek;

	/// <summary>The start of the current week. Most rankings only count results since then.</summary>
	public static DateTime StartOfWeek => Clock.Utc.Date.AddDays(-((int)Clock.Utc.DayOfWeek + 6) % 7);

	/// <summary>Whether the rankings of players and clubs are outdated, for example because a new week has begun.</summary>
	public bool IsOutdated => loadedWeek != StartOfWeek;

	/// <summary>Marks the rankings of players and clubs as outdated, so that they are requested again.</summary>
	public void Invalidate() => loadedWeek = default;

	/// <summary>Deletes all rankings, so that the client requests the latest ones when the player opens them.</summary>
	public void Clear()
	{
		loadedWeek = StartOfWeek;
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

	/// <summary>
	/// Sorts a ranking by points, using the local player's latest points. Also returns the local player's entry, even if it isn't in the
	/// ranking.
	/// </summary>
	public static (List<RankingEntry> Entries, RankingEntry Own) SortByPoints(LeaderBoardMsg board)
	{
		var me = DataCenter.Instance.MyId;
		var cell = board.LeaderboardInfo.FirstOrDefault(c => c.UserId == me)
			?? board.MyLeaderboardInfo
			?? new() { UserId = me, Name = DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? "" };
		var own = RankingEntry.Of(cell, board.Type == All) with { Id = me, Score = DataCenter.Instance.Login.LeaguePoints };
		var entries = board.LeaderboardInfo.Where(c => c.UserId != me).Select(c => RankingEntry.Of(c, board.Type == All)).Append(own);
		return ([.. entries.OrderByDescending(static e => e.Score).ThenByDescending(static e => e.Id).Take(MaxEntries)], own);
	}
}
