using Zt4Proto;

namespace Server;

/// <summary>Manages the league, in which players of the same level compete in groups for several days.</summary>
sealed class Leagues
{
	readonly World world;
	readonly List<LeagueData> levels = [];
	readonly List<List<Grant>> consolations = [];
	readonly List<(int Level, int From, int To, List<Grant> Content)> rewards = [];
	readonly RobotPoints robotPoints;
	readonly Records<LeagueGroup> groups;

	public LeagueClock Clock { get; }

	public LeagueConfigsMsg Message { get; } = new();

	public Leagues(World world)
	{
		this.world = world;
		Clock = new(world);
		robotPoints = new(world);
		groups = world.AddRecords("league_group", LeagueGroup.Parser);
		ReadTables(world.Catalogues.Tables);
		world.Scheduler.Repeat(() => Clock.SeasonEnd(world.Now), Settle);
	}

	void ReadTables(Tables tables)
	{
		static IEnumerable<LeagueRewardContent> RewardContents(List<Grant> grants) =>
			grants.Select(g => new LeagueRewardContent { Id = g.Item, Count = g.Count });

		foreach (var row in tables.Read("leagues"))
		{
			var level = row.ToMessage<LeagueData>();
			if (level.LeagueLv != levels.Count + 1)
				throw row.Fault($"league {level.LeagueLv} is out of order");
			consolations.Add(row.Grants("consolation"));
			level.Consolation.Add(RewardContents(consolations[^1]));
			levels.Add(level);
		}
		foreach (var row in tables.Read("league-rewards"))
		{
			var band = (Level: row.Int("league_lv"), From: row.Int("start_pos"), To: row.Int("end_pos"), Content: row.Grants("content"));
			if (band.Level < 1 || band.Level > levels.Count || band.From > band.To)
				throw row.Fault("the league doesn't exist, or start_pos is greater than end_pos");
			rewards.Add(band);
			levels[band.Level - 1].Rewards.Add(
				new LeagueRewardData { StartPos = band.From, EndPos = band.To, Content = { RewardContents(band.Content) } });
		}
		Message.Configs.Add(levels);
	}

	public LeagueData Level(int level) => levels[Math.Clamp(level, 1, levels.Count) - 1];

	/// <summary>
	/// Adds league points to a player's total or removes them. Returns the actual change, because the total never falls below 0.
	/// </summary>
	public int AddPoints(Player player, int count)
	{
		var league = player.League;
		if (league.Week != Clock.Week)
			(league.Week, league.WeekPoints) = (Clock.Week, 0);

		var change = Math.Max(count, -league.Points);
		league.Points += change;
		league.WeekPoints = Math.Max(0, league.WeekPoints + change);
		league.Trophies += Math.Max(0, change);
		world.Leaderboards.Update(player);
		return change;
	}

	public int WeekPoints(Player player) => player.League.Week == Clock.Week ? player.League.WeekPoints : 0;

	/// <summary>Returns the player's league group.</summary>
	LeagueGroup GetOrJoinGroup(Player player)
	{
		if (player.League.Group != 0 && groups.Find(player.League.Group) is { } group && group.Seats.Any(s => s.Id == player.Id))
			return group;

		var end = Clock.SeasonEnd(world.Now);
		group = FindOpenGroup(player.League.Level, end) ?? CreateGroup(player.League.Level, end);
		group.Seats.RemoveAt(group.Seats.ToList().FindLastIndex(s => world.Robots.IsPermanent(s.Id)));
		group.Seats.Add(new Seat { Id = player.Id });
		player.League.Group = group.Id;
		openGroups[player.League.Level] = group.Id;
		return group;
	}

	/// <summary>The id of the league group that currently accepts new members, by league level.</summary>
	readonly Dictionary<int, long> openGroups = [];

	LeagueGroup? FindOpenGroup(int level, long end) =>
		openGroups.TryGetValue(level, out var id) && groups.Find(id) is { } group
			&& group.End == end && group.Seats.Any(s => world.Robots.IsPermanent(s.Id)) ? group : null;

	/// <summary>The id of the latest league group. The database may not contain this group until the current request ends.</summary>
	long lastGroupId;

	/// <summary>
	/// Robots begin to earn points this many seconds before their league group or leaderboard week starts. Otherwise, a player could take
	/// the lead with a single win.
	/// </summary>
	public const int HeadStart = 86400;

	LeagueGroup CreateGroup(int level, long end)
	{
		var start = world.Now - HeadStart;
		var group = new LeagueGroup
		{
			Id = lastGroupId = Math.Max(lastGroupId, world.Store.Query("SELECT coalesce(max(id), 0) FROM league_group", r => r.GetInt64(0))[0]) + 1,
			Level = level,
			Start = start,
			End = end,
		};
		var days = (end - (level == 1 ? start : world.Now)) / 86400.0;
		foreach (var robot in world.Robots.PickForLeague(Level(level).PerGroupMaxCount, level))
			group.Seats.Add(new Seat { Id = robot, Total = robotPoints.DrawTotal(level, days, world.Random) });
		groups.Add(group.Id, group);
		return group;
	}

	int Points(LeagueGroup group, Seat seat) => world.Robots.IsPermanent(seat.Id)
		? robotPoints.PointsSoFar(seat.Total, group.Level, group.Start, group.End)
		: world.Players.Find(seat.Id) is { } player && player.League.Group == group.Id ? player.League.Points : 0;

	/// <summary>Returns all members of a league group, best first.</summary>
	List<(Seat Seat, int Points)> Standings(LeagueGroup group) =>
		[.. group.Seats.Select(s => (Seat: s, Points: Points(group, s))).OrderByDescending(s => s.Points)];

	/// <summary>Returns the player's place in their league group, or 0 if they have none.</summary>
	public int Place(Player player) =>
		groups.Find(player.League.Group) is { } group ? Standings(group).FindIndex(s => s.Seat.Id == player.Id) + 1 : 0;

	public LeagueGroupMsg Group(Player player, bool withLooks)
	{
		var group = GetOrJoinGroup(player);
		var standing = Standings(group);
		var league = player.League;
		return new()
		{
			LeagueLv = (uint)league.Level,
			MaxLeagueLv = (uint)league.MaxLevel,
			LastLeagueLv = (uint)league.LastLevel,
			LastPlace = league.LastPlace,
			CurrentPlace = standing.FindIndex(s => s.Seat.Id == player.Id) + 1,
			RemainSettleTime = (int)Math.Max(1, group.End - world.Now),
			TotalIntegral = WeekPoints(player),
			Players = { standing.Select((s, i) => PlayerMessage(s.Seat.Id, i + 1, s.Points, withLooks)) },
		};
	}

	LeagueSameOfGroupPlayerData PlayerMessage(uint id, int place, int points, bool withLook)
	{
		var player = world.FindAnyone(id)!;
		return new()
		{
			UserId = id,
			Place = place,
			Fans = points,
			HeadIcon = player.HeadIcon,
			Nickname = player.Nickname,
			Nation = player.Nation,
			ClubName = world.Clubs.Of(player)?.Name ?? "",
			Appearances = withLook ? world.Outfits.Appearance(player) : null,
		};
	}

	/// <summary>Ends all league groups whose period is over.</summary>
	void Settle()
	{
		var ids = world.Store.Query("SELECT id FROM league_group", r => r.GetInt64(0));
		// End each league group separately, so that the server can handle messages in between.
		foreach (var id in ids)
			world.Scheduler.After(0, () =>
			{
				if (groups.Find(id) is not { } group)
					return;

				CorrectEnd(group);
				if (group.End <= world.Now)
					Settle(group);
			});
	}

	/// <summary>Corrects the end time of a league group that was created while the system clock was wrong.</summary>
	void CorrectEnd(LeagueGroup group)
	{
		var end = Clock.SeasonEnd(world.Now);
		// The league group should end with the current league season. If it ends one season later, its end time may be right, and the
		// system clock may be slow. So only correct end times that are even later.
		if (group.End > Clock.SeasonEnd(end))
			(group.Start, group.End) = (Math.Min(group.Start, world.Now), end);
	}

	void Settle(LeagueGroup group)
	{
		var standing = Standings(group);
		var level = Level(group.Level);

		// Use single precision like the client, so that both calculate the same number of promoted players.
		var promotedCount = (int)MathF.Floor(level.PerGroupUpRatio * standing.Count);
		var relegatedCount = (int)MathF.Floor(level.PerGroupDownRatio * standing.Count);
		for (var i = 0; i < standing.Count; i++)
			if (!world.Robots.IsPermanent(standing[i].Seat.Id) && world.Players.Find(standing[i].Seat.Id) is { } player
				&& player.League.Group == group.Id)
				Settle(player, place: i + 1, i < promotedCount ? 1 : i >= standing.Count - relegatedCount ? -1 : 0);
		groups.Remove(group.Id);
	}

	void Settle(Player player, int place, int levelChange)
	{
		var league = player.League;
		world.Mailbox.Post(player, MailKind.LeagueReward, Reward(league.Level, place), $"{place}", $"{league.Level}");
		league.LastLevel = league.Level;
		league.LastPlace = place;
		league.Level = Math.Clamp(league.Level + levelChange, 1, levels.Count);
		league.MaxLevel = Math.Max(league.MaxLevel, league.Level);
		league.Group = 0;
		league.Points = 0;
		league.Settled = true;
		world.Leaderboards.Update(player);
		if (world.Online.TryGetValue(player.Id, out var session))
			session.WhenInHub(() => SendResult(session));
	}

	/// <summary>
	/// Returns the reward for a place in a league group. If several rows of league-rewards.csv apply, the last one counts.
	/// </summary>
	List<Grant> Reward(int level, int place) =>
		rewards.FindLast(r => r.Level == level && r.From <= place && place <= r.To) is { Content: { } content } ? content : consolations[level - 1];

	/// <summary>
	/// Shows the player the result of the last league season, but only once. If the client isn't responding, the player sees the result
	/// when they next open the hub.
	/// </summary>
	public void SendResult(Session session)
	{
		var player = session.Player;
		if (!player.League.Settled || session.IsUnresponsive)
			return;

		player.League.Settled = false;
		var group = Group(player, withLooks: true);
		session.Send(new LeagueSettledMsg { Succeeded = true, Group = group });
		session.Send(group);
	}

	public LeagueLvReward LevelGifts(Player player) => new()
	{
		Items =
		{
			levels.Where(l => l.DivisionGemprize > 0)
				.Select(l => new LeagueLvRewardItem { LeagueLv = l.LeagueLv, Getted = player.League.Gifts.Contains((int)l.LeagueLv) }),
		},
	};

	/// <summary>For how many seconds players can earn coins through their league before they must collect them.</summary>
	const int MaxBonusTime = 28800;

	public LeagueCoinAward Bonus(Player player) => new()
	{
		// The client calculates the coins from this time, so it must match BonusTimeLeft even if the system clock has been set back.
		// Otherwise, send the exact time. The bonus of a returning player is then complete even if their own clock is slow.
		LastSettleTime = Math.Min(player.League.BonusTakenAt, world.Now + BonusTimeLeft(player) - MaxBonusTime),
		NextSettleRemainTime = (int)BonusTimeLeft(player),
	};

	/// <summary>Returns how much longer the player can earn coins before they must collect them, in seconds.</summary>
	long BonusTimeLeft(Player player) => world.RemainingWait(player.League.BonusTakenAt + MaxBonusTime, MaxBonusTime);

	/// <summary>Returns the coins that the player has earned through their league and can collect.</summary>
	public int BonusCoins(Player player) =>
		(int)Math.Ceiling((MaxBonusTime - BonusTimeLeft(player)) * (decimal)Level(player.League.Level).CoinAwardPerM / 60);
}
