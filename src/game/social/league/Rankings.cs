using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the rankings that the server has sent. Each ranking is requested when the player opens it for the first time.</summary>
public sealed class Rankings : Singleton<Rankings>
{
	/// <summary>The types of player rankings. The server uses the same numbers.</summary>
	public const uint All = 0, League = 1, Streak = 3;

	const int MaxEntries = 100;

	readonly Dictionary<uint, LeaderBoardMsg> boards = [];

	public ClubLeaderBoardMsg? Clubs { get; private set; }

	DateTime week;

	/// <summary>Midnight on Monday of the current week, in UTC. Most rankings only count results since then.</summary>
	public static DateTime Monday => Clock.Utc.Date.AddDays(-((int)Clock.Utc.DayOfWeek + 6) % 7);

	/// <summary>
	/// Whether the rankings must be requested again, because a new week has begun or the player has changed their league or club.
	/// </summary>
	public bool IsOutdated => week != Monday;

	/// <summary>Marks the stored rankings as outdated, so that they are requested again.</summary>
	public void Invalidate() => week = default;

	/// <summary>
	/// Deletes all rankings, so that they are requested again. Call this after a match, because its result may have changed them.
	/// </summary>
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

	/// <summary>Sorts a ranking by points. The local player's entry is updated first, and added if they have enough points.</summary>
	public static (List<RankingEntry> Entries, RankingEntry Own) ByPoints(LeaderBoardMsg board)
	{
		var me = DataCenter.Instance.MyId;
		var cell = board.LeaderboardInfo.FirstOrDefault(c => c.UserId == me) ?? board.MyLeaderboardInfo ?? new() { UserId = me, Name = DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? "" };
		var own = RankingEntry.Of(cell, board.Type == All) with { Id = me, Score = DataCenter.Instance.Login.LeaguePoints };
		var entries = board.LeaderboardInfo.Where(c => c.UserId != me).Select(c => RankingEntry.Of(c, board.Type == All)).Append(own);
		return ([.. entries.OrderByDescending(static e => e.Score).ThenByDescending(static e => e.Id).Take(MaxEntries)], own);
	}
}
