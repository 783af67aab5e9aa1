using Zt4Proto;

namespace Server;

/// <summary>Runs the weekly club matches, in which clubs compete for the most fans won by their members.</summary>
sealed class ClubMatches
{
	const long SecondsPerWeek = 7 * 86400;

	readonly World world;
	readonly double robotWins, pastWeeks;
	readonly List<ClubMatchAward> awards;

	public ClubMatchAwardsMsg Awards { get; } = new();

	public ClubMatches(World world)
	{
		this.world = world;
		robotWins = world.Settings.Number("robot", "club_wins");
		pastWeeks = world.Settings.Number("robot", "club_weeks");
		awards = world.Catalogues.Tables.Read<ClubMatchAward>("club-rewards");
		Awards.Awards.Add(awards);
		world.Scheduler.Repeat(() => Clock.WeekStart + SecondsPerWeek, StartWeek);
	}

	LeagueClock Clock => world.Leagues.Clock;

	public long SecondsLeft => Clock.WeekStart + SecondsPerWeek - world.Now;

	/// <summary>
	/// Returns how many fans a club's members have won in the club's latest weekly match. If some members are robots, the number of fans
	/// that they have won is estimated.
	/// </summary>
	public int Fans(Club club)
	{
		var start = Clock.WeekStart - (Clock.Week - club.Week) * SecondsPerWeek;
		var randomFactor = 0.5 + SeededRandom.For(club.Id, club.Week).NextDouble();
		return club.MatchFans
			+ (int)(randomFactor * club.Members.Sum(m =>
				FansWon(m, m.Joined == club.Created ? start : Math.Max(start, m.Joined), start + SecondsPerWeek)));
	}

	bool IsOver(Club club) => World.IsOutdated(club.Week, Clock.Week);

	/// <summary>Estimates how many fans a robot has won for its club in a period. Returns 0 for human players.</summary>
	double FansWon(ClubMember member, long from, long until) => !world.Robots.IsPermanent(member.Player) ? 0
		: WeeklyFans(member.Player) * Math.Max(0, Math.Min(world.Now, until) - from) / SecondsPerWeek;

	/// <summary>Returns the average number of fans that a robot wins for its club per week.</summary>
	double WeeklyFans(uint robot) =>
		robotWins * world.Catalogues.Stadiums[world.Catalogues.Stadiums.HighestUnlocked(world.Robots.Fans(robot))].FansWinNum;

	/// <summary>
	/// Returns how many fans a robot has supposedly won for its club in the past. The server invents this number when it creates a club, so
	/// that the club doesn't look new.
	/// </summary>
	public int EarlierFans(uint robot) => (int)(WeeklyFans(robot) * pastWeeks);

	/// <summary>Returns how many fans a member has won for their club in total.</summary>
	public int MemberFans(ClubMember member)
	{
		if (!world.Robots.IsPermanent(member.Player))
			return member.Fans;
		var fans = member.Fans > 0 ? member.Fans : FansWon(member, member.Joined, member.Joined + SecondsPerWeek);
		return (int)((0.4 + 1.2 * SeededRandom.For(member.Player).NextDouble()) * fans);
	}

	/// <summary>Ends the weekly club match, pays the rewards and starts the next one.</summary>
	void StartWeek()
	{
		Club[] clubs = [.. world.Clubs.All];
		if (clubs.Any(IsOver))
		{
			foreach (var group in clubs.Where(c => c.MatchGroup != 0 && IsOver(c)).GroupBy(c => c.MatchGroup))
				Settle([.. group.OrderByDescending(Fans)]);
			AssignGroups(clubs);
		}
	}

	void Settle(Club[] standing)
	{
		for (var i = 0; i < standing.Length; i++)
		{
			var (club, place) = (standing[i], i + 1);
			(club.LastPlace, club.LastFans) = (place, Fans(club));
			var award = awards.FindLast(a => a.RankStart <= place && place <= a.RankEnd);
			foreach (var member in club.Members)
				if (!world.Robots.IsPermanent(member.Player) && world.Players.Find(member.Player) is { } player)
					Pay(player, club, member, award);
		}
	}

	/// <summary>
	/// Pays a club member the reward for the weekly club match. Members get nothing if they have never won fans for the club, or if they
	/// joined on the last day.
	/// </summary>
	void Pay(Player player, Club club, ClubMember member, ClubMatchAward? award)
	{
		var (coins, diamonds) = award == null || member.Fans == 0 || member.Joined > Clock.WeekStart - 86400 ? (0, 0) : member.Job switch
		{
			ClubJobPos.Cdr => (award.CdrCoin, award.CdrDiamon),
			ClubJobPos.ViceCdr => (award.ViceCdrCoin, award.ViceCdrDiamond),
			_ => (award.MemberCoin, award.MemberDiamond),
		};
		if (coins > 0)
			world.Mailbox.Post(player, MailKind.ClubMatch, [new(Wallet.CoinItem, coins), new(Wallet.DiamondItem, diamonds)]);
		player.ClubResult = new() { Place = club.LastPlace, Fans = club.LastFans, Coins = coins, Diamonds = diamonds };
		if (world.Online.TryGetValue(player.Id, out var session))
			session.WhenInHub(() => SendResult(session));
	}

	/// <summary>
	/// Divides the clubs into small groups of similar strength for the weekly club match, so that each club has a chance to win.
	/// </summary>
	void AssignGroups(Club[] clubs)
	{
		Club[] participants = [.. clubs.Where(c => c.Members.Count >= world.Clubs.Rules.MinMembersForMatch).OrderByDescending(Fans)];
		foreach (var club in clubs)
			(club.Week, club.MatchFans, club.MatchGroup) = (Clock.Week, 0, 0);
		var group = 0;
		var groups = (participants.Length - 1) / world.Clubs.Rules.ClubsInGroup + 1;
		foreach (var rivals in participants.Chunk(Math.Max(1, (participants.Length + groups - 1) / groups)))
		{
			group++;
			foreach (var club in rivals)
				JoinGroup(club, group);
		}
		foreach (var club in clubs)
			SendGroup(club);
	}

	/// <summary>Tells a club's members which clubs they compete with in the weekly club match.</summary>
	void SendGroup(Club club)
	{
		if (club.Members.Any(m => world.Online.ContainsKey(m.Player)))
			world.Clubs.SendToMembers(club, Group(club));
	}

	void JoinGroup(Club club, int group)
	{
		club.MatchGroup = group;
		world.Clubs.AddNote(club, new()
		{
			Type = ClubBroadCastType.CctDivideMatchGroup,
			OperatorName = club.Name,
			ClubMatchLastPlace = club.LastPlace,
		});
	}

	/// <summary>
	/// Adds a club to the running club match when it has enough members, unless all groups are full or less than a day is left.
	/// </summary>
	public void JoinLate(Club club)
	{
		const long MinTimeLeft = 86400;

		if (club.MatchGroup != 0 || club.Members.Count < world.Clubs.Rules.MinMembersForMatch || SecondsLeft < MinTimeLeft)
			return;
		var groups = world.Clubs.All.Where(static c => c.MatchGroup != 0).GroupBy(static c => c.MatchGroup);
		if (groups.MinBy(static g => g.Count()) is not { } smallest || smallest.Count() >= world.Clubs.Rules.ClubsInGroup)
			return;

		JoinGroup(club, smallest.Key);
		SendGroup(club);
	}

	public ClubMatchGroupMsg Group(Club club) => new()
	{
		MatchGroup =
		{
			club.MatchGroup == 0 ? []
				: world.Clubs.All.Where(c => c.MatchGroup == club.MatchGroup).OrderByDescending(Fans).Select(world.Clubs.Record),
		},
	};

	/// <summary>
	/// Shows the player the result of the last weekly club match, but only once. If the client doesn't respond, the result is kept for the
	/// next login.
	/// </summary>
	public void SendResult(Session session)
	{
		if (session.Player.ClubResult is not { } result || session.IsUnresponsive)
			return;

		session.Player.ClubResult = null;
		session.Send(new ClubMatchSettledMsg
		{
			LastPlace = result.Place,
			LastClubFans = result.Fans,
			AwardCoinCount = result.Coins,
			AwardDiamondCount = result.Diamonds,
			MatchRemainSettleTime = Math.Max(1, SecondsLeft),
		});
	}

	/// <summary>Adds the fans that a player has won or lost in a match to the result of their club in the weekly club match.</summary>
	public int AddFans(Player player, int change)
	{
		if (change == 0 || world.Clubs.Of(player) is not { } club || Clubs.Member(club, player.Id) is not { } member)
			return 0;

		var actualChange = Math.Max(change, -member.Fans);
		member.Fans += actualChange;
		club.MatchFans = Math.Max(0, club.MatchFans + actualChange);
		return actualChange;
	}
}
