using Zt4Proto;

namespace Server;

/// <summary>
/// Finds an opponent. Who has company waits for it, also while it plays; for friends alone, else whoever searches meanwhile may come in. All
/// others meet whoever searches at the same stadium, and a robot when nobody comes. Where few are online those who are free hear of him.
/// </summary>
sealed class Matchmaker(World world)
{
	/// <summary>Seconds after which a waiting player hears that the other one cannot come any more.</summary>
	const double Look = 1;

	/// <summary>Milliseconds that whoever hears of him has to answer before a robot comes, and for which that can draw out the search.</summary>
	const long TimeToAnswer = 10_000, LongestSearch = 25_000;

	readonly double[] patience = world.Settings.Numbers("match", "search_seconds");
	readonly double[] patienceForPeople = world.Settings.Numbers("match", "search_people");
	readonly double[] patienceAmongFew = world.Settings.Numbers("match", "search_few");
	readonly int samePair = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Search> searches = [];

	/// <summary>Who searches again and again calls others only so often.</summary>
	readonly Paced<uint> calls = new(world, new(AtOnce: 4, Seconds: 30));

	/// <summary>Nobody hears of strangers all the time, however many there are. Who is left out hears a little later.</summary>
	readonly Paced<uint> strangers = new(world, new(AtOnce: 4, Seconds: 15));
	int lastCall;

	/// <param name="Wish">as his game has told it</param>
	/// <param name="Friend">whom he waits for</param>
	/// <param name="Refused">whom he does not want this time</param>
	/// <param name="Since">on the server's even clock</param>
	sealed record Search(uint Player, ChallengeMsg Wish, StadiumItem Stadium, uint? Friend, uint? Refused, bool RobotsOnly, long Since)
	{
		public Agenda.Alarm? Alarm { get; set; }

		/// <summary>Who have heard that they could join him, and over which link; over none who does not want to.</summary>
		public Dictionary<uint, Session?> Called { get; } = [];

		/// <summary>He has not called others too often before.</summary>
		public bool MayCall { get; set; }

		/// <summary>Whoever is called by several sees his friends first, and of those the last one.</summary>
		public int Call { get; set; }

		/// <summary>Whom he has asked for by name.</summary>
		public uint? Named => Wish.Room.Length > 0 ? Friend : null;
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
		uint? friend = null, refused = null;
		if (wish.ChallengeType != ChallengeType.ChallengeNormal)
		{
			friend = wish.Room.Length > 0 ? Find(player, wish.Room) : Company.Around(player).Select(static other => (uint?)other).FirstOrDefault();
			if (wish.Room.Length > 0 && friend == null)
			{
				TellAlone(player, wish.Room);
				return;
			}
		}
		// Who plays somebody else meanwhile, or did not come, was not refused.
		else if (running?.Friend is { } unwanted && world.Matches.IsFree(unwanted))
		{
			refused = unwanted;
			Company.Refuse(player, unwanted);
		}

		if (friend is { } asking && world.Invites.MeetAgain(session.Player, asking))
			return;

		// Who answers somebody that would play anybody comes to his stadium.
		if (friend is { } caller && searches.TryGetValue(caller, out var call) && IsOpen(call) && MayEnter(session.Player, call.Stadium) && !Company.AreTogether(player, caller))
			stadium = call.Stadium;
		var robotsOnly = IsSuspicious(player);
		Search search = new(player, wish, stadium, robotsOnly || friend is { } other && IsSuspicious(other) ? null : friend, refused, robotsOnly, world.Milliseconds);
		searches[player] = search;
		if (TryPeople(search))
			return;

		if (search.Friend is { } awaited)
			Await(search, awaited, world.Matches.Of(awaited));
		else
		{
			if (wish.ChallengeType == ChallengeType.ChallengeNone && Company.InCareer(player) is { } absent)
				ShowFriend(player, absent, isOnline: false, E_PING_LEVEL.Epl0);
			// Among few even who plays just now may be done in a moment.
			var others = world.Online.Keys.Where(id => id != player && id != refused && !IsSuspicious(id));
			var range = IsOpen(search) && others.Any() ? patienceAmongFew : !world.Matches.AreFew || others.Any(world.Matches.IsFree) ? patienceForPeople : patience;
			LookAround(search, range[0] + world.Random.NextDouble() * (range[1] - range[0]));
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

	/// <summary>The one that he sees comes first.</summary>
	IEnumerable<Search> CallsFor(uint player) => searches.Values.Where(s => s.Called.GetValueOrDefault(player) != null)
		.OrderByDescending(s => Company.AreFriends(player, s.Player)).ThenByDescending(static s => s.Call);

	/// <summary>He waits for this one.</summary>
	public bool Seeks(uint player, uint other) => searches.TryGetValue(player, out var search) && search.Friend == other;

	/// <summary>He looks for an opponent, and would play this one.</summary>
	public bool Welcomes(uint player, uint other) => searches.TryGetValue(player, out var search) && (search.Friend == other || !WaitsForFriend(search));

	/// <summary>Somebody waits for him.</summary>
	public bool IsAwaited(uint player) => CallsFor(player).Any();

	/// <returns>False when he was not searching any more.</returns>
	public bool Stop(uint player)
	{
		if (!searches.Remove(player, out var search))
			return false;

		search.Alarm?.Cancel();
		foreach (var (called, session) in search.Called)
			if (session != null)
				ShowCall(called);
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
			caller.Called[player] = null;
			Company.Refuse(player, caller.Player);
			if (caller.Friend == player)
				TellAlone(caller);
			else
				ShowCall(player);
		}
		return false;
	}

	bool IsSuspicious(uint player) => world.Matches.Honesty.IsSuspicious(world.Players[player]);

	static bool MayEnter(Player player, StadiumItem stadium) => player.Stadium >= stadium.Id && player.Coins >= stadium.EntryFees;

	/// <summary>He wants this one and nobody else. Whom he has only happened to meet he would not even miss.</summary>
	bool WaitsForFriend(Search search) => search.Friend is { } friend && (search.Named != null || Company.AreFriends(search.Player, friend));

	/// <summary>Others hear that he would play anybody.</summary>
	bool IsOpen(Search search) => !search.RobotsOnly && !WaitsForFriend(search) && world.Matches.AreFew && !Company.IsAlone(search.Player);

	/// <summary>He is free to join him. He may be looking for an opponent himself, at another stadium.</summary>
	bool Hears(Session listener, Search search) => listener.PlayerId is var id && id != search.Player && id != search.Refused && !(searches.TryGetValue(id, out var own) && WaitsForFriend(own))
		&& listener.HasProfile && Tutorial.CanPlay(listener.Player) && world.Matches.IsFree(id) && world.Matches.MayCome(id)
		&& MayEnter(listener.Player, search.Stadium) && !IsSuspicious(id) && !Company.HasLeft(id, search.Player) && !Company.HasHadEnough(id, search.Player);

	/// <summary>Once, and again when he has come back over a new link.</summary>
	void Call(Search search, Session session)
	{
		var other = session.PlayerId;
		if (search.Called.TryGetValue(other, out var before) && (before == null || before == session))
			return;
		search.MayCall = search.MayCall || calls.Allows(search.Player);
		if (!search.MayCall || search.Friend != other && !Company.AreTogether(search.Player, other) && !strangers.Allows(other))
			return;

		search.Called[other] = session;
		search.Call = ++lastCall;
		ShowCall(other);
	}

	/// <summary>Tells a player who calls him now, or that nobody does any more.</summary>
	void ShowCall(uint player) => world.Tell(player, CallsFor(player).FirstOrDefault() is not { } caller ? new CancelChallengeMsg() : new ChallengeMsg
	{
		Room = world.Players[caller.Player].Nickname,
		ChallengeType = caller.Friend == player ? ChallengeType.ChallengeNone : ChallengeType.ChallengeNormal,
	});

	/// <param name="isOnline">he waits for him; else he reads why not</param>
	void ShowFriend(uint player, uint friend, bool isOnline, E_PING_LEVEL ping)
	{
		var card = world.Profiles.Fill(world.Players[friend], Matches.OpponentMask);
		(card.IsOnline, card.PingLevel) = (isOnline, ping);
		world.Tell(player, new PushPlayerDataMsg { Data = card, PushMask = Matches.OpponentMask });
	}

	/// <summary>A minute for who is free; for who plays, from the end of that match on.</summary>
	/// <param name="match">that he plays</param>
	void Await(Search search, uint other, Match? match)
	{
		// His link is no matter here; but as long as he plays nothing can come from him.
		ShowFriend(search.Player, other, isOnline: true, match == null ? E_PING_LEVEL.Epl5 : E_PING_LEVEL.Epl0);
		LookFor(match == null ? MatchRule.LongestWait : double.PositiveInfinity);

		void LookFor(double seconds)
		{
			var now = world.Matches.Of(other);
			if (match != null && now == null)
				Await(search, other, null);
			else if (now != match || seconds <= 0 || !Company.MayAsk(search.Player, other) || world.Matches.InCareer.Contains(other))
			{
				// Whom he only happens to know he does not wait for again and again.
				if (seconds <= 0 && !WaitsForFriend(search))
					Company.Refuse(search.Player, other);
				TellAlone(search);
			}
			else
			{
				// While that one plays, others of his company may be free.
				foreach (var called in match == null ? [other] : search.Named == null ? Company.Around(search.Player).Where(world.Matches.IsFree).ToArray() : [])
					if (world.Online.TryGetValue(called, out var session))
						Call(search, session);
				CallAround(search);
				search.Alarm = world.Agenda.In(Look, () => LookFor(seconds - Look));
			}
		}
	}

	/// <summary>Whom he wants to play does not come. What he does then is up to him. He may just have asked for somebody else, so it says who is meant.</summary>
	void TellAlone(Search search)
	{
		Stop(search.Player);
		TellAlone(search.Player, world.Players[search.Friend!.Value].Nickname);
	}

	void TellAlone(uint player, string friend) => world.Tell(player, new ChallengeCanceledMsg { Reason = friend, IsOppOffline = true });

	/// <summary>Until somebody comes, or it takes too long.</summary>
	void LookAround(Search search, double seconds)
	{
		if (CallAround(search))
			seconds = Math.Max(seconds, Math.Min(TimeToAnswer, search.Since + LongestSearch - world.Milliseconds) / 1000.0);
		search.Alarm = seconds > Look ? world.Agenda.In(Look, () => LookAround(search, seconds - Look)) : world.Agenda.In(seconds, () => MeetRobot(search));
	}

	/// <returns>True when somebody hears it for the first time.</returns>
	bool CallAround(Search search)
	{
		var heard = search.Called.Count;
		if (IsOpen(search))
			foreach (var listener in world.Online.Values.Where(listener => Hears(listener, search)).ToArray())
				Call(search, listener);
		return search.Called.Count > heard;
	}

	bool TryPeople(Search search)
	{
		var fans = world.Players[search.Player].Fans;
		if (searches.Values.Where(other => other != search && Fit(search, other))
			.MinBy(other => (other.Player != search.Friend, other.Friend != search.Player, other.Stadium != search.Stadium, Math.Abs(world.Players[other.Player].Fans - fans))) is not { } opponent)
			return false;

		Meet(search, opponent);
		return true;
	}

	/// <summary>Two who want each other meet where both may play, though one has come further since. All others stay where they want to play.</summary>
	static StadiumItem Lower(Search one, Search other) => one.Stadium.Id < other.Stadium.Id ? one.Stadium : other.Stadium;

	bool Fit(Search one, Search other)
	{
		if (one.RobotsOnly || other.RobotsOnly || one.Refused == other.Player || other.Refused == one.Player)
			return false;

		var stadium = Lower(one, other);
		return Accepts(one, other) && Accepts(other, one);

		// Who just plays is glad of each of his company, but only another friend takes the place of one for whom he waits.
		bool Accepts(Search search, Search other) => search.Friend == other.Player || (WaitsForFriend(search)
			? search.Named == null && Company.AreFriends(search.Player, other.Player)
			: (search.Stadium == stadium && !Company.IsAlone(other.Player) && !Company.HasLeft(other.Player, search.Player) || Company.AreTogether(search.Player, other.Player))
				&& !(search.Friend != null && Company.AvoidEachOther(search.Player, other.Player)));
	}

	/// <summary>Two accounts that feed each other gain nothing: from so many matches of a day on, nothing is at stake between them.</summary>
	void Meet(Search one, Search other)
	{
		var counts = MatchesToday(one.Player, other.Player) < samePair;
		NotePair(one.Player, other.Player);
		NotePair(other.Player, one.Player);
		// The other one was there first and has called him, so who asks for that one by name has answered, or both want to play again.
		Company.Meet(one.Player, other.Player, hasAsked: one.Named == other.Player && (other.Friend == one.Player || other.Called.GetValueOrDefault(one.Player) != null),
			isAsked: other.Named == one.Player);

		var stadium = Lower(one, other);
		foreach (var search in new[] { one, other })
		{
			Stop(search.Player);
			if (world.Online[search.Player].Stadium != stadium.Id)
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
		Stop(search.Player);
		var terms = MatchTerms.At(search.Stadium);
		world.Matches.Begin(terms, Side(search, terms.Stadium), new(world, world.Robots.Opponent(world.Players[search.Player], terms.Stadium), atStake: true));
	}

	Side Side(Search search, StadiumItem stadium, bool counts = true) => new(world, world.Profiles.Fill(world.Players[search.Player], Matches.OpponentMask),
		atStake: counts && world.Matches.CanStake(world.Players[search.Player], stadium));
}
