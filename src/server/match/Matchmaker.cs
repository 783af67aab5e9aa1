using Zt4Proto;

namespace Server;

/// <summary>
/// Finds an opponent. Who wants to play again waits for the person whom he has just played, and meets nobody else. All others meet
/// whoever is free at the same stadium, and a robot only when nobody comes.
/// </summary>
sealed class Matchmaker(World world)
{
	/// <summary>Seconds after which a waiting player hears that the other one cannot come any more.</summary>
	const double Look = 1;

	readonly double[] patience = world.Settings.Numbers("match", "search_seconds");
	readonly double[] patienceForPeople = world.Settings.Numbers("match", "search_people");
	readonly double patienceForLast = world.Settings.Number("match", "search_last");
	readonly int samePair = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Search> searches = [];

	/// <summary>Who searches again and again calls the other one only so often.</summary>
	readonly Paced<uint> calls = new(world, new(AtOnce: 4, Seconds: 15));

	/// <param name="Friend">with whom he wants to play again, and with nobody else</param>
	sealed record Search(uint Player, StadiumItem Stadium, uint? Friend, bool RobotsOnly)
	{
		public Agenda.Alarm? Alarm { get; set; }

		/// <summary>Who has heard that he could join him.</summary>
		public Session? Called { get; set; }
	}

	/// <param name="again">he wants the person whom he has just played</param>
	public void Seek(Session session, int stadium, bool again)
	{
		var player = session.Player;
		if (searches.TryGetValue(player.Id, out var running))
		{
			if (running.Stadium.Id == stadium && running.Friend != null == again)
				return;
			// He has had enough of waiting.
			if (running.Friend != null && !again)
				world.Matches.Company.Part(player.Id);
			Stop(player.Id);
		}

		var last = world.Matches.Company.Of(player.Id);
		var robotsOnly = IsSuspicious(player.Id);
		if (last is { } other && (robotsOnly || IsSuspicious(other)))
			last = null;
		Search search = new(player.Id, world.Catalogues.Stadiums[stadium], again ? last : null, robotsOnly);
		if (again && last == null)
		{
			TellAlone(search);
			return;
		}
		searches[player.Id] = search;
		if (TryPeople(search))
			return;

		if (search.Friend is { } friend)
		{
			session.Send(new PushPlayerDataMsg { Data = world.Profiles.Fill(world.Players[friend], Matches.OpponentMask), PushMask = Matches.OpponentMask });
			Await(search, friend, MatchRule.LongestWait, TellAlone);
		}
		else if (last is { } free && world.Matches.IsFree(free) && !world.Online[free].IsSilent && !IsUnwanted(player.Id, free))
			Await(search, free, patienceForLast, MeetRobot);
		else
		{
			var range = world.Online.Keys.Any(id => id != player.Id && world.Matches.IsFree(id) && !IsSuspicious(id)) ? patienceForPeople : patience;
			search.Alarm = world.Agenda.In(range[0] + world.Random.NextDouble() * (range[1] - range[0]), () => MeetRobot(search));
		}
	}

	/// <returns>False when he was not searching any more.</returns>
	public bool Stop(uint player)
	{
		if (!searches.Remove(player, out var search))
			return false;

		search.Alarm?.Cancel();
		if (search.Called is { } called)
			world.Tell(called.PlayerId, new CancelChallengeMsg());
		return true;
	}

	/// <summary>He searches no longer. Who was called, and does not search, does not want to come.</summary>
	/// <returns>False when he was not searching any more.</returns>
	public bool Cancel(uint player)
	{
		if (Stop(player))
			return true;

		world.Matches.Company.Part(player);
		return false;
	}

	bool IsSuspicious(uint player) => world.Matches.Honesty.IsSuspicious(world.Players[player]);

	/// <summary>These two are not put before each other unless both ask for it: it would spoil a match for one of them, or be worth nothing.</summary>
	bool IsUnwanted(uint one, uint other) => world.Matches.Company is var company
		&& (company.AreApart(one, other) || company.IsAlone(one) || company.IsAlone(other) || MatchesToday(one, other) >= samePair);

	/// <summary>Once, and again when he has come back over a new link.</summary>
	void Call(Search search, uint other)
	{
		if (!world.Online.TryGetValue(other, out var session) || session == search.Called || !calls.Allows(search.Player))
			return;

		search.Called = session;
		session.Send(new ChallengeMsg { Room = world.Players[search.Player].Nickname });
	}

	/// <summary>Until the other one cannot come any more, or the time is over.</summary>
	void Await(Search search, uint other, double seconds, Action<Search> otherwise)
	{
		Call(search, other);
		search.Alarm = world.Agenda.In(Look, () =>
		{
			if (seconds > Look && world.Matches.Company.Of(search.Player) == other)
				Await(search, other, seconds - Look, otherwise);
			else
				otherwise(search);
		});
	}

	/// <summary>Whom he wants to play again does not come. What he does then is up to him.</summary>
	void TellAlone(Search search)
	{
		Stop(search.Player);
		world.Tell(search.Player, new ChallengeCanceledMsg { IsOppOffline = true });
	}

	bool TryPeople(Search search)
	{
		var fans = world.Players[search.Player].Fans;
		if (searches.Values.Where(other => other != search && Fit(search, other))
			.MinBy(other => (other.Stadium != search.Stadium, Math.Abs(world.Players[other.Player].Fans - fans))) is not { } opponent)
			return false;

		Meet(search, opponent);
		return true;
	}

	/// <summary>Two who have just played meet where both may play, though one has come further since. All others stay where they want to play.</summary>
	static StadiumItem Lower(Search one, Search other) => one.Stadium.Id < other.Stadium.Id ? one.Stadium : other.Stadium;

	bool Fit(Search one, Search other)
	{
		if (one.RobotsOnly || other.RobotsOnly)
			return false;

		var stadium = Lower(one, other);
		return Accepts(one, other.Player) && Accepts(other, one.Player) && (one.Friend != null && other.Friend != null || !IsUnwanted(one.Player, other.Player));

		bool Accepts(Search search, uint player) => search.Friend == player
			|| search.Friend == null && (search.Stadium == stadium || world.Matches.Company.Of(search.Player) == player);
	}

	/// <summary>Two accounts that feed each other gain nothing: from so many matches of a day on, nothing is at stake between them.</summary>
	void Meet(Search one, Search other)
	{
		var counts = MatchesToday(one.Player, other.Player) < samePair;
		NotePair(one.Player, other.Player);
		NotePair(other.Player, one.Player);
		world.Matches.Company.Forgive(one.Player, other.Player);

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
		if (TryPeople(search))
			return;

		Stop(search.Player);
		var terms = MatchTerms.At(search.Stadium);
		world.Matches.Begin(terms, Side(search, terms.Stadium), new(world, world.Robots.Opponent(world.Players[search.Player], terms.Stadium), atStake: true));
	}

	Side Side(Search search, StadiumItem stadium, bool counts = true) => new(world, world.Profiles.Fill(world.Players[search.Player], Matches.OpponentMask),
		atStake: counts && world.Matches.CanStake(world.Players[search.Player], stadium));
}
