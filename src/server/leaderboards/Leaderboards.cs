/*
 * Combines two sources: the standing table, where Update keeps one row per player, and robot
 * entries, which are calculated from seeded random draws. Board merges both into a cached list and
 * adds the player's own row, which is never cached. Rank and Place count the better scores in both
 * sources. Weekly queries filter by week number, so old rows drop out without being deleted.
 * Caches expire by the end of the week at the latest, and Update has to run after a change for the
 * table to show it.
 */
using Zt4Proto;

namespace Server;

/// <summary>Ranks players and robots by league points or by winning streak.</summary>
sealed class Leaderboards(World world)
{
	/// <summary>
	/// GetLeaderboard accepts every type up to Streaks, so a type with a higher number needs a
	/// change there.
	/// </summary>
	public const uint Everyone = 0, OfLevel = 1, OfProvince = 2, Streaks = 3;

	const int Rows = 100;

	const int PastWeeks = 12;

	/// <summary>How long a leaderboard is cached, in seconds.</summary>
	const int CacheTime = 60;

	readonly RobotPoints robotPoints = new(world);
	/// <summary>
	/// The key is the type, level and province. Level and province are only filled in for the types
	/// that depend on them, so that all other players share one board.
	/// </summary>
	readonly Dictionary<(uint, int, string), (long Until, LeaderBoardCell[] Cells)> boards = [];
	(long Until, Entry[] Entries) robotCache;
	(long Week, (int Place, int Streak)[] OfRobots) recordCache;
	(long Until, IntegralDatas Board) trophyCache;

	readonly record struct Entry(uint Id, int Level, string Province, int Trophies, int Points, int Streak)
	{
		public int Score(uint type) => type == Streaks ? Streak : Points;

		public bool IsListedOn(uint type, int level, string province) => type switch
		{
			OfLevel => Level == level,
			OfProvince => Province == province,
			_ => true,
		};
	}

	LeagueClock Clock => world.Leagues.Clock;

	/// <summary>
	/// The week is stored with the row, so a player without an update this week isn't on the weekly
	/// boards. A BestRank of 0 means that there is none yet.
	/// </summary>
	public void Update(Player player)
	{
		world.Store.Change("""
			INSERT INTO standing (player, level, province, trophies, week, points, streak) VALUES ($1, $2, $3, $4, $5, $6, $7)
			ON CONFLICT (player) DO UPDATE SET level = $2, province = $3, trophies = $4, week = $5, points = $6, streak = $7
			""", player.Id, player.League.Level, player.Province, player.League.Trophies,
			Clock.Week, world.Leagues.WeekPoints(player), StreakOf(player));
		// Don't store the rank of players without points as their best rank, because they all share the last rank.
		if (world.Leagues.WeekPoints(player) > 0
			&& Rank(player, Everyone) is var place && (player.Matches.BestRank == 0 || place < player.Matches.BestRank))
			player.Matches.BestRank = place;
	}

	/// <summary>
	/// A streak from an earlier week counts as 0.
	/// </summary>
	int StreakOf(Player player) => player.Streak.Week == Clock.Week ? player.Streak.BestOfWeek : 0;

	/// <summary>Returns when a cached leaderboard must be calculated again.</summary>
	long ExpiryTime(long seconds) => world.ActiveMilliseconds + 1000 * Math.Min(seconds, Clock.WeekStart + 7 * 86400 - world.Now);

	Entry[] Robots()
	{
		// Robot entries last 600 seconds, ten times as long as a board, or until the week ends.
		// Robot ids run from 1 without gaps, so the entry of a robot is at its id minus 1.
		if (robotCache.Until <= world.ActiveMilliseconds)
			robotCache = (ExpiryTime(10 * CacheTime), [.. Enumerable.Range(1, world.Robots.Count).Select(i => RobotEntry((uint)i))]);
		return robotCache.Entries;
	}

	/// <summary>Returns a robot's trophies, longest winning streak and best rank.</summary>
	public (int Trophies, int Streak, int Place) BestResults(uint robot)
	{
		var (current, best) = (Robots()[robot - 1], RobotRecords()[robot - 1]);
		return (current.Trophies, Math.Max(current.Streak, best.Streak), Math.Min(Place(current.Points), best.Place));
	}

	/// <summary>Returns each robot's best leaderboard rank and longest winning streak in past weeks.</summary>
	(int Place, int Streak)[] RobotRecords()
	{
		if (recordCache.Week == Clock.Week)
			return recordCache.OfRobots;

		var best = new (int Place, int Streak)[world.Robots.Count];
		// Starts with the worst possible place, so that the first real one replaces it.
		Array.Fill(best, (int.MaxValue, 0));
		for (var week = Clock.Week - PastWeeks; week < Clock.Week; week++)
		{
			// The draw is seeded with the robot's id and the week, so past weeks can be calculated
			// again instead of being stored.
			var totals = Enumerable.Range(0, best.Length).Select(i => (Robot: i, Points: WeekTotal(world.Robots.Find((uint)i + 1)!, week)));
			// These places compare robots only, because the table keeps no past weeks of players.
			// Index counts from 0, hence the 1 that is added.
			foreach (var (place, (robot, points)) in totals.OrderByDescending(static t => t.Points).Index())
				best[robot] = (Math.Min(best[robot].Place, place + 1), Math.Max(best[robot].Streak, EstimateStreak(points)));
		}
		recordCache = (Clock.Week, best);
		return best;
	}

	/// <summary>Returns how many league points a robot wins in total in the given week.</summary>
	int WeekTotal(Player robot, long week) => robotPoints.DrawTotal(robot.League.Level, 7, SeededRandom.For(robot.Id, week));

	/// <summary>
	/// For example, 300 points give the square root of 25, a streak of 5. From 2352 points on, the
	/// limit of 14 applies.
	/// </summary>
	static int EstimateStreak(int points) => Math.Min(14, (int)Math.Sqrt(points / 12.0));

	Entry RobotEntry(uint id)
	{
		var robot = world.Robots.Find(id)!;
		var start = Clock.WeekStart;
		// The period starts a day before the week does, so robots already have points when it
		// begins.
		var points = robotPoints.PointsSoFar(WeekTotal(robot, Clock.Week), robot.League.Level, start - Leagues.HeadStart, start + 7 * 86400);
		return new(id, robot.League.Level, robot.Province, robot.League.Trophies + points, points, EstimateStreak(points));
	}

	/// <summary>
	/// The condition and order become part of the SQL text, so callers pass fixed strings there and
	/// hand over changing values as parameters. The limit loses nothing, because a merged board has
	/// no room for more than 100 players either.
	/// </summary>
	IEnumerable<Entry> QueryPlayers(string condition, string order, params ReadOnlySpan<object?> values) => world.Store.Query(
		$"SELECT player, level, province, trophies, points, streak FROM standing WHERE {condition} ORDER BY {order} DESC LIMIT {Rows}",
		r => new Entry((uint)r.GetInt64(0), r.GetInt32(1), r.GetString(2), r.GetInt32(3), r.GetInt32(4), r.GetInt32(5)), values);

	public LeaderBoardMsg Board(Player player, uint type)
	{
		var (level, province) = (player.League.Level, player.Province);
		var key = (type, type == OfLevel ? level : 0, type == OfProvince ? province : "");
		if (!boards.TryGetValue(key, out var board) || board.Until <= world.ActiveMilliseconds)
		{
			var people = type switch
			{
				OfLevel => QueryPlayers("week = $1 AND level = $2", "points", Clock.Week, level),
				OfProvince => QueryPlayers("week = $1 AND province = $2", "points", Clock.Week, province),
				Streaks => QueryPlayers("week = $1", "streak", Clock.Week),
				_ => QueryPlayers("week = $1", "points", Clock.Week),
			};
			// The sort is stable and players come first, so they are listed above robots with the
			// same score.
			var best = people.Concat(Robots().Where(r => r.IsListedOn(type, level, province)))
				.OrderByDescending(l => l.Score(type)).Take(Rows);
			boards[key] = board = (ExpiryTime(CacheTime), [.. best.Select(l => Cell(world.FindAnyone(l.Id)!, l.Score(type), withLook: true))]);
		}

		// Calculated for each request, so it can be ahead of the cached rows for up to a minute.
		var own = Cell(player, type == Streaks ? StreakOf(player) : world.Leagues.WeekPoints(player), withLook: false);
		own.Rank = (uint)Rank(player, type);
		return new()
		{
			Type = type,
			LeagueLv = (uint)level,
			Region = province,
			LeaderboardInfo = { board.Cells },
			MyLeaderboardInfo = own,
		};
	}

	/// <summary>
	/// Fans carries the score of the board, which is a streak on the streak board. Rank stays unset
	/// here, and Board fills it in for the player's own row.
	/// </summary>
	LeaderBoardCell Cell(Player player, int score, bool withLook) => new()
	{
		UserId = player.Id,
		Name = player.Nickname,
		HeadIcon = player.HeadIcon,
		Fans = (uint)score,
		Nation = player.Nation,
		LeagueLv = player.League.Level,
		ClubRecord = world.Clubs.Of(player) is { } club ? Clubs.Summary(club) : null,
		Appearances = withLook ? world.Outfits.Appearance(player) : null,
	};

	/// <summary>Returns the leaderboard rank of a player who has won this many league points this week.</summary>
	int Place(int points) => 1 + Robots().Count(r => r.Points > points)
		+ world.Store.Query("SELECT count(*) FROM standing WHERE week = $1 AND points > $2", r => r.GetInt32(0), Clock.Week, points)[0];

	/// <summary>Returns the rank of a player on a leaderboard, from 1.</summary>
	public int Rank(Player player, uint type)
	{
		if (type == Everyone)
			return Place(world.Leagues.WeekPoints(player));

		var (level, province) = (player.League.Level, player.Province);
		var score = type == Streaks ? StreakOf(player) : world.Leagues.WeekPoints(player);
		// The last case is always true with the value 0. It keeps the third parameter in use, so
		// that one query fits all types.
		var filter = type switch { OfLevel => "level = $3", OfProvince => "province = $3", _ => "$3 = 0" };
		var people = world.Store.Query(
			$"SELECT count(*) FROM standing WHERE week = $1 AND {(type == Streaks ? "streak" : "points")} > $2 AND {filter}",
			r => r.GetInt32(0), Clock.Week, score, type switch { OfLevel => level, OfProvince => province, _ => 0 })[0];
		// Only strictly better scores count, so equal scores share a rank: with 50, 40, 40 and 30
		// points, the ranks are 1, 2, 2 and 4.
		return 1 + people + Robots().Count(r => r.IsListedOn(type, level, province) && r.Score(type) > score);
	}

	public RegionLeaderboardMsg Provinces()
	{
		var people = world.Store.Query("SELECT province, count(*), sum(points) FROM standing WHERE week = $1 GROUP BY province",
			r => (Province: r.GetString(0), Players: r.GetInt32(1), Points: r.GetInt32(2)), Clock.Week);
		// Each robot counts as one player. Anyone without a province is left out.
		var all = people.Concat(Robots().Select(r => (r.Province, Players: 1, r.Points))).Where(p => p.Province.Length > 0);
		return new()
		{
			Items =
			{
				all.GroupBy(p => p.Province).Select(g => new RegionLeaderboardItem
				{
					Region = g.Key,
					PlayerCount = (uint)g.Sum(p => p.Players),
					TotalIntegral = (uint)g.Sum(p => p.Points),
				}).OrderByDescending(i => i.TotalIntegral),
			},
		};
	}

	/// <summary>Returns the players and robots with the most league points ever won.</summary>
	public IntegralDatas Trophies()
	{
		if (trophyCache.Until <= world.ActiveMilliseconds)
			trophyCache = (ExpiryTime(CacheTime), BestByTrophies());
		return trophyCache.Board;
	}

	IntegralDatas BestByTrophies()
	{
		const int Places = 50;
		// Trophies don't belong to a week, so this includes players who haven't played lately.
		var best = QueryPlayers("trophies > 0", "trophies").Concat(Robots()).OrderByDescending(l => l.Trophies).Take(Places);
		return new()
		{
			IntegralData =
			{
				best.Select(TrophyEntry),
			},
		};
	}

	IntegralData TrophyEntry(Entry line)
	{
		var player = world.FindAnyone(line.Id)!;
		var entry = new IntegralData
		{
			UserId = (int)line.Id,
			HeadIcon = player.HeadIcon,
			Nickname = player.Nickname,
			Nation = player.Nation,
			Integral = line.Trophies,
			Appearances = world.Outfits.Appearance(player),
		};
		// Without a club, the club fields keep their default values.
		if (world.Clubs.Of(player) is { } club)
		{
			(entry.ClubId, entry.ClubName) = ((int)club.Id, club.Name);
			(entry.ClubFlag1, entry.ClubColor1) = (club.Flag1, club.Flag1Color);
			(entry.ClubFlag2, entry.ClubColor2) = (club.Flag2, club.Flag2Color);
		}
		return entry;
	}
}
