using Zt4Proto;

namespace Server;

/// <summary>
/// Finds an opponent. Who is asked for by somebody meets him; whose company is free waits for it, and meets nobody else. All others meet
/// whoever is free at the same stadium, and a robot only when nobody comes.
/// </summary>
sealed class Matchmaker(World world)
{
	/// <summary>Seconds after which a waiting player hears that the other one cannot come any more.</summary>
	const double Look = 1;

	readonly double[] patience = world.Settings.Numbers("match", "search_seconds");
	readonly double[] patienceForPeople = world.Settings.Numbers("match", "search_people");
	readonly int samePair = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Search> searches = [];

	/// <summary>Who searches again and again calls the other one only so often.</summary>
	readonly Paced<uint> calls = new(world, new(AtOnce: 4, Seconds: 15));
	int lastCall;

	/// <param name="Wish">as his game has told it</param>
	/// <param name="Friend">whom he waits for, and for nobody else</param>
	/// <param name="Refused">whom he does not want to wait for any more</param>
	sealed record Search(uint Player, ChallengeMsg Wish, StadiumItem Stadium, uint? Friend, uint? Refused, bool RobotsOnly)
	{
		public Agenda.Alarm? Alarm { get; set; }

		/// <summary>Who has heard that he could join him.</summary>
		public Session? Called { get; set; }

		/// <summary>Whoever is called by several sees the last one.</summary>
		public int Call { get; set; }
	}

	Company Company => world.Matches.Company;

	/// <param name="wish">with a name he wants that person, whom he has just played or who has called him, or anybody but that person</param>
	public void Seek(Session session, ChallengeMsg wish)
	{
		var player = session.Player.Id;
		var stadium = world.Catalogues.Stadiums[session.Stadium];
		if (searches.TryGetValue(player, out var running) && running.Stadium == stadium && running.Wish.Equals(wish))
			return;

		Stop(player);
		var named = wish.Room.Length > 0;
		var refuses = wish.ChallengeType == ChallengeType.ChallengeNormal;
		var friend = named ? Find(player, wish.Room) : CallerOf(player, stadium) ?? Company.Free(player);
		// Who plays somebody else meanwhile was not refused.
		if (refuses && friend is { } unwanted && world.Matches.Of(unwanted) == null)
			Company.Part(player, unwanted);
		var robotsOnly = IsSuspicious(player);
		Search search = new(player, wish, stadium, refuses || robotsOnly || friend is { } other && IsSuspicious(other) ? null : friend, refuses ? friend : null, robotsOnly);
		if (named && !refuses && search.Friend == null)
		{
			TellAlone(search);
			return;
		}
		searches[player] = search;
		if (TryPeople(search))
			return;

		if (search.Friend is { } awaited)
		{
			session.Send(new PushPlayerDataMsg { Data = world.Profiles.Fill(world.Players[awaited], Matches.OpponentMask), PushMask = Matches.OpponentMask });
			Await(search, awaited, MatchRule.LongestWait);
		}
		else
		{
			var range = world.Online.Keys.Any(id => id != player && world.Matches.IsFree(id) && !IsSuspicious(id)) ? patienceForPeople : patience;
			search.Alarm = world.Agenda.In(range[0] + world.Random.NextDouble() * (range[1] - range[0]), () => MeetRobot(search));
		}
	}

	/// <summary>Who bears this name among those who have called him and those whom he may ask.</summary>
	uint? Find(uint player, string name)
	{
		foreach (var other in CallsFor(player).Select(static s => s.Player).Concat(Company.Of(player)))
			if (world.Players[other].Nickname == name)
				return other;
		return null;
	}

	/// <summary>The last one first.</summary>
	IEnumerable<Search> CallsFor(uint player) => searches.Values.Where(s => s.Called?.PlayerId == player).OrderByDescending(static s => s.Call);

	/// <summary>Somebody waits for him.</summary>
	public bool IsAwaited(uint player) => CallsFor(player).Any();

	/// <summary>Who calls him, and not to a lower stadium, where he would go only for his company.</summary>
	uint? CallerOf(uint player, StadiumItem stadium) =>
		CallsFor(player).FirstOrDefault(s => s.Stadium.Id >= stadium.Id || Company.AreTogether(player, s.Player))?.Player;

	/// <returns>False when he was not searching any more.</returns>
	public bool Stop(uint player)
	{
		if (!searches.Remove(player, out var search))
			return false;

		search.Alarm?.Cancel();
		if (search.Called is { } called)
		{
			world.Tell(called.PlayerId, new CancelChallengeMsg());
			if (CallsFor(called.PlayerId).FirstOrDefault() is { } next)
				Tell(next, called);
		}
		return true;
	}

	/// <summary>He searches no longer. Who was called, and does not search, does not want to come.</summary>
	/// <returns>False when he was not searching any more.</returns>
	public bool Cancel(uint player)
	{
		if (Stop(player))
			return true;

		if (CallsFor(player).FirstOrDefault() is { } caller)
		{
			Company.Part(player, caller.Player);
			TellAlone(caller);
		}
		return false;
	}

	bool IsSuspicious(uint player) => world.Matches.Honesty.IsSuspicious(world.Players[player]);

	/// <summary>These two are not put before each other unless both ask for it: it would spoil a match for one of them, or be worth nothing.</summary>
	bool IsUnwanted(uint one, uint other) =>
		Company.AreApart(one, other) || Company.IsAlone(one) || Company.IsAlone(other) || MatchesToday(one, other) >= samePair;

	/// <summary>Once, and again when he has come back over a new link.</summary>
	void Call(Search search, uint other)
	{
		if (!world.Online.TryGetValue(other, out var session) || session == search.Called || !calls.Allows(search.Player))
			return;

		(search.Called, search.Call) = (session, ++lastCall);
		Tell(search, session);
	}

	void Tell(Search caller, Session called) => called.Send(new ChallengeMsg { Room = world.Players[caller.Player].Nickname });

	/// <summary>Until the other one cannot come any more, or the time is over.</summary>
	void Await(Search search, uint other, double seconds)
	{
		Call(search, other);
		search.Alarm = world.Agenda.In(Look, () =>
		{
			if (seconds > Look && Company.MayAsk(search.Player, other) && world.Matches.Of(other) == null)
				Await(search, other, seconds - Look);
			else
				TellAlone(search);
		});
	}

	/// <summary>Whom he wants to play again does not come. What he does then is up to him. He may just have asked for somebody else, so it says who is meant.</summary>
	void TellAlone(Search search)
	{
		Stop(search.Player);
		var name = search is { Wish.Room.Length: 0, Friend: { } friend } ? world.Players[friend].Nickname : search.Wish.Room;
		world.Tell(search.Player, new ChallengeCanceledMsg { Reason = name, IsOppOffline = true });
	}

	/// <param name="isLast">else a robot comes</param>
	bool TryPeople(Search search, bool isLast = false)
	{
		var fans = world.Players[search.Player].Fans;
		if (searches.Values.Where(other => other != search && Fit(search, other, isLast))
			.MinBy(other => (other.Player != search.Friend, other.Stadium != search.Stadium, Math.Abs(world.Players[other.Player].Fans - fans))) is not { } opponent)
			return false;

		Meet(search, opponent);
		return true;
	}

	/// <summary>Two who want each other meet where both may play, though one has come further since. All others stay where they want to play.</summary>
	static StadiumItem Lower(Search one, Search other) => one.Stadium.Id < other.Stadium.Id ? one.Stadium : other.Stadium;

	bool Fit(Search one, Search other, bool isLast)
	{
		if (one.RobotsOnly || other.RobotsOnly || one.Refused == other.Player || other.Refused == one.Player)
			return false;

		var stadium = Lower(one, other);
		return Accepts(one, other) && Accepts(other, one)
			&& (Wants(one, other) && Wants(other, one) || !IsUnwanted(one.Player, other.Player) && (isLast || !Company.HaveParted(one.Player, other.Player)));

		bool Accepts(Search search, Search other) => Wants(search, other) || search.Friend == null && search.Stadium == stadium;

		// Who just plays is glad of each of his company.
		bool Wants(Search search, Search other) => search.Friend == other.Player || search.Wish.Room.Length == 0 && Company.AreTogether(search.Player, other.Player);
	}

	/// <summary>Two accounts that feed each other gain nothing: from so many matches of a day on, nothing is at stake between them.</summary>
	void Meet(Search one, Search other)
	{
		var counts = MatchesToday(one.Player, other.Player) < samePair;
		NotePair(one.Player, other.Player);
		NotePair(other.Player, one.Player);
		Company.Forgive(one.Player, other.Player);

		var stadium = Lower(one, other);
		foreach (var search in new[] { one, other })
		{
			Stop(search.Player);
			if (search.Stadium != stadium)
				world.Tell(search.Player, new HandleStadiumsMsg { StadiumId = stadium.Id });
		}
		world.Matches.Begin(MatchTerms.At(stadium) with { Counts = counts }, Side(one, stadium, counts), Side(other, stadium, counts));
	}

	int MatchesToday(uint player, uint opponent)
	{
		var record = world.Players[player].Matches;
		return record.PairsDay == world.Day ? record.Pairs.GetValueOrDefault(opponent) : 0;
	}

	void NotePair(uint player, uint opponent)
	{
		var count = MatchesToday(player, opponent) + 1;
		var record = world.Players[player].Matches;
		if (record.PairsDay != world.Day)
			record.Pairs.Clear();
		record.PairsDay = world.Day;
		record.Pairs[opponent] = count;
	}

	void MeetRobot(Search search)
	{
		if (TryPeople(search, isLast: true))
			return;

		Stop(search.Player);
		var terms = MatchTerms.At(search.Stadium);
		world.Matches.Begin(terms, Side(search, terms.Stadium), new(world, world.Robots.Opponent(world.Players[search.Player], terms.Stadium), atStake: true));
	}

	Side Side(Search search, StadiumItem stadium, bool counts = true) => new(world, world.Profiles.Fill(world.Players[search.Player], Matches.OpponentMask),
		atStake: counts && world.Matches.CanStake(world.Players[search.Player], stadium));
}
