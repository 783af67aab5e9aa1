using Zt4Proto;

namespace Server;

/// <summary>
/// Finds an opponent. Whoever looks for one too comes first, and friends before others; then friends who are there, for whom he waits. Where
/// few are online a person comes before a robot: who is free hears of him, and who plays is waited for until that match is over.
/// </summary>
sealed class Matchmaker(World world)
{
	/// <summary>Seconds after which it is seen anew who could come.</summary>
	const double Look = 1;

	readonly double[] patience = world.Settings.Numbers("match", "search_seconds");
	readonly double[] patienceForPeople = world.Settings.Numbers("match", "search_people");
	readonly double[] patienceAmongFew = world.Settings.Numbers("match", "search_few");
	readonly int samePair = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Search> searches = [];

	/// <summary>Who searches again and again calls others only so often.</summary>
	readonly RateLimiter<uint> calls = new(world, new(Burst: 4, Interval: 30));

	/// <summary>Nobody hears of strangers all the time, however many there are. Who is left out hears a little later.</summary>
	readonly RateLimiter<uint> strangers = new(world, new(Burst: 4, Interval: 15));
	int lastCall;

	/// <param name="Wish">as his game has told it</param>
	/// <param name="Refused">whom he does not want this time</param>
	sealed record Search(uint Player, ChallengeMsg Wish, StadiumItem Stadium, uint? Refused)
	{
		/// <summary>He would play anybody but one, at once.</summary>
		public bool WantsElse => Wish.ChallengeType != ChallengeType.ChallengeNone;

		/// <summary>Whom he waits for, and sees.</summary>
		public uint? Awaited { get; set; }

		/// <summary>He has asked for that one by name.</summary>
		public bool IsNamed => Awaited != null && Wish.Room.Length > 0;

		/// <summary>That one still plays it.</summary>
		public Match? Match { get; set; }

		/// <summary>When he has waited long enough, on the server's even clock.</summary>
		public long Until { get; set; }

		public Scheduler.Timer? Alarm { get; set; }

		/// <summary>Who have heard that they could join him, and over which link; over none who does not want to.</summary>
		public Dictionary<uint, Session?> Called { get; } = [];

		/// <summary>He has not called others too often before.</summary>
		public bool MayCall { get; set; }

		/// <summary>Whoever is called by several sees his friends first, and of those the last one.</summary>
		public int Call { get; set; }
	}

	Acquaintances Acquaintances => world.Matches.Acquaintances;

	/// <param name="wish">with a name he wants that person, whom he has met or who calls him, or anybody but that person</param>
	public void Seek(Session session, ChallengeMsg wish)
	{
		var player = session.PlayerId;
		var stadium = world.Catalogues.Stadiums[session.Stadium];
		if (searches.TryGetValue(player, out var running) && running.Stadium == stadium && running.Wish.Equals(wish))
			return;

		Stop(player);
		Search search = new(player, wish, stadium, wish.ChallengeType != ChallengeType.ChallengeNone ? running?.Awaited : null);
		search.Awaited = search.WantsElse ? null : wish.Room.Length > 0 ? Find(player, wish.Room) : Expected(search);
		if (search is { WantsElse: false, Awaited: null } && wish.Room.Length > 0)
		{
			TellAlone(player, wish.Room);
			return;
		}
		if (WaitsForFriend(search) && world.Invites.MeetAgain(session.Player, search.Awaited!.Value))
			return;
		if (search.Awaited is { } awaited && (IsSuspicious(player) || IsSuspicious(awaited)))
			search.Awaited = null;

		searches[player] = search;
		if (!TryPeople(search))
			Await(search);
	}

	/// <summary>Who bears this name among those who call him, and whom he has met. Where few are online he may have waited for anybody.</summary>
	uint? Find(uint player, string name)
	{
		var known = world.Online.Keys.Where(other => other != player && (world.Matches.AreFew || Acquaintances.HaveMet(player, other)));
		return First(CallsFor(player).Select(static s => s.Player).Concat(known).Where(other => world.Players[other].Nickname == name));
	}

	static uint? First(IEnumerable<uint> players) => players.Select(static player => (uint?)player).FirstOrDefault();

	/// <summary>
	/// Whom he can wait for: a friend who is there. Where few are online also who will be the first to end his match; before the first match of
	/// his life who is new too, since the two may have come together; and whom he knows, if nobody else is there. Nobody waits for who waits
	/// himself, nor for whom another one waits.
	/// </summary>
	uint? Expected(Search search)
	{
		var others = world.Matches.AreFew && !Acquaintances.IsAlone(search.Player) ? world.Online.Keys.Where(IsExpected).OrderByDescending(Progress) : Enumerable.Empty<uint>();
		return First(Acquaintances.Friends(search.Player).Concat(others).Where(other => world.Matches.MayCome(other) && !searches.ContainsKey(other) && !search.Called.ContainsKey(other)));

		bool IsExpected(uint other) => other != search.Player && (world.Matches.Of(other) != null || IsNew(search.Player) && IsNew(other) || IsOnlyCompany(search.Player, other))
			&& !IsSuspicious(other) && !searches.Values.Any(s => s.Awaited == other);
		bool IsNew(uint player) => world.Players[player].Matches.Played == 0;
		int Progress(uint other) => world.Matches.Of(other) is { } match ? match.Home.Shots + match.Away.Shots : 0;
	}

	/// <summary>They have played each other, and nobody else is there.</summary>
	bool IsOnlyCompany(uint one, uint other) => world.Online.Count == 2 && Acquaintances.HaveMet(one, other);

	/// <summary>The one that he sees comes first.</summary>
	IEnumerable<Search> CallsFor(uint player) => searches.Values.Where(s => s.Called.GetValueOrDefault(player) != null)
		.OrderByDescending(s => Acquaintances.AreFriends(player, s.Player)).ThenByDescending(static s => s.Call);

	/// <summary>He waits for this one.</summary>
	public bool Seeks(uint player, uint other) => searches.TryGetValue(player, out var search) && search.Awaited == other;

	/// <summary>He looks for an opponent, and would play this one.</summary>
	public bool Welcomes(uint player, uint other) => searches.TryGetValue(player, out var search) && Wants(search, other);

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

	/// <summary>He searches no longer. Who was called, and does not search, does not want to come this time.</summary>
	/// <returns>False when he was not searching any more.</returns>
	public bool Cancel(uint player)
	{
		if (Stop(player))
			return true;

		if (CallsFor(player).FirstOrDefault() is { } caller)
		{
			caller.Called[player] = null;
			ShowCall(player);
			if (caller.Awaited == player)
				Miss(caller, player);
		}
		return false;
	}

	bool IsSuspicious(uint player) => world.Matches.Disputes.IsSuspicious(world.Players[player]);

	/// <summary>He wants this one and nobody else. Who only happens to be free next keeps nobody out.</summary>
	bool WaitsForFriend(Search search) => search.Awaited is { } awaited && (search.IsNamed || Acquaintances.AreFriends(search.Player, awaited));

	/// <summary>He would play this one.</summary>
	bool Wants(Search search, uint other) => other != search.Player && other != search.Refused && !IsSuspicious(search.Player) && !IsSuspicious(other)
		&& (other == search.Awaited || !search.IsNamed && Acquaintances.AreFriends(search.Player, other) || !WaitsForFriend(search) && !Acquaintances.IsAlone(other) && (!Acquaintances.IsAlone(search.Player) || Seeks(other, search.Player)));

	/// <summary>Once, and again when he has come back over a new link.</summary>
	void Call(Search search, Session session)
	{
		var other = session.PlayerId;
		if (search.Called.TryGetValue(other, out var before) && (before == null || before == session))
			return;
		search.MayCall = search.MayCall || calls.TryAcquire(search.Player);
		if (!search.MayCall || search.Awaited != other && !Acquaintances.AreFriends(search.Player, other) && !strangers.TryAcquire(other))
			return;

		search.Called[other] = session;
		search.Call = ++lastCall;
		ShowCall(other);
	}

	/// <summary>Tells a player who calls him now, or that nobody does any more.</summary>
	void ShowCall(uint player) => world.Send(player, CallsFor(player).FirstOrDefault() is not { } caller ? new CancelChallengeMsg() : new ChallengeMsg
	{
		Room = world.Players[caller.Player].Nickname,
		ChallengeType = caller.Awaited == player && WaitsForFriend(caller) ? ChallengeType.ChallengeNone : ChallengeType.ChallengeNormal,
	});

	/// <param name="isOnline">he waits for him; else he reads why not</param>
	/// <param name="ping">the worst one for who is busy: nothing can come from him</param>
	void ShowAwaited(uint player, uint other, bool isOnline, E_PING_LEVEL ping)
	{
		var card = world.Profiles.Fill(world.Players[other], Matches.OpponentMask);
		(card.IsOnline, card.PingLevel) = (isOnline, ping);
		world.Send(player, new PushPlayerDataMsg { Data = card, PushMask = Matches.OpponentMask });
	}

	/// <summary>Who is awaited has a minute, if he plays from the end of that match on; a stranger then has less. All others have some seconds.</summary>
	void Await(Search search)
	{
		if (search.Awaited is { } awaited)
		{
			var isStranger = search.Match != null && !WaitsForFriend(search) && !IsOnlyCompany(search.Player, awaited);
			search.Match = world.Matches.Of(awaited);
			search.Until = search.Match != null ? long.MaxValue : world.Milliseconds + 1000 * (isStranger ? MatchRule.StrangerTimeout : MatchRule.FriendTimeout);
			ShowAwaited(search.Player, awaited, isOnline: true, search.Match != null ? E_PING_LEVEL.Epl0 : isStranger ? E_PING_LEVEL.Epl1 : E_PING_LEVEL.Epl5);
		}
		else
		{
			if (!search.WantsElse && First(Acquaintances.Friends(search.Player).Where(world.Matches.InCareer.Contains)) is { } absent)
				ShowAwaited(search.Player, absent, isOnline: false, E_PING_LEVEL.Epl0);
			var range = !world.Matches.AreFew ? patienceForPeople : search.WantsElse || world.Online.Count == 1 ? patience : patienceAmongFew;
			search.Until = world.Milliseconds + (long)(1000 * (range[0] + world.Random.NextDouble() * (range[1] - range[0])));
		}
		LookAround(search);
	}

	/// <summary>Until somebody comes, or it takes too long.</summary>
	void LookAround(Search search)
	{
		var match = search.Awaited is { } awaited ? world.Matches.Of(awaited) : null;
		if (match == null && search.Match != null)
			Await(search);
		else if (search.Awaited is { } absent && (match != search.Match || world.Matches.InCareer.Contains(absent) || search.Until <= world.Milliseconds))
			Miss(search, absent);
		else if (search.Until <= world.Milliseconds)
			GiveUp(search);
		else
		{
			CallAround(search);
			search.Alarm = world.Scheduler.After(Math.Min(Look, (search.Until - world.Milliseconds) / 1000.0), () => LookAround(search));
		}
	}

	/// <summary>Whom he waits for does something else, or does not answer. In the place of a friend nobody is awaited unasked.</summary>
	void Miss(Search search, uint absent)
	{
		search.Alarm?.Cancel();
		var isStranger = !WaitsForFriend(search);
		if (isStranger)
			(search.Awaited, search.Match) = (Expected(search), null);
		if (!isStranger || search.Awaited == null && search.Until <= world.Milliseconds)
		{
			GiveUp(search);
			return;
		}
		if (search.Awaited == null)
			ShowAwaited(search.Player, absent, isOnline: false, E_PING_LEVEL.Epl5);
		Await(search);
	}

	/// <summary>Nobody comes. Then a robot does, but not in the place of a friend.</summary>
	void GiveUp(Search search)
	{
		Stop(search.Player);
		if (WaitsForFriend(search))
			TellAlone(search.Player, world.Players[search.Awaited!.Value].Nickname);
		else
			MeetRobot(search);
	}

	/// <summary>What he does then is up to him. He may just have asked for somebody else, so it says who is meant.</summary>
	void TellAlone(uint player, string friend) => world.Send(player, new ChallengeCanceledMsg { Reason = friend, IsOppOffline = true });

	/// <summary>Where many are online only friends hear it. Who wants somebody else has no time for an answer.</summary>
	void CallAround(Search search)
	{
		if (search.WantsElse)
			return;

		IEnumerable<uint> others = search.IsNamed ? [search.Awaited!.Value] : world.Matches.AreFew ? world.Online.Keys : Acquaintances.Friends(search.Player);
		foreach (var other in others.ToArray())
			if (!world.Matches.IsFree(other))
				// When he is back his game has forgotten the call.
				search.Called.Remove(other);
			else if (world.Online[other] is { HasProfile: true } listener && world.Matches.MayCome(other) && Wants(search, other)
				&& (search.Awaited == other || Acquaintances.AreFriends(search.Player, other) || Tutorial.CanPlay(listener.Player)))
				Call(search, listener);
	}

	bool TryPeople(Search search)
	{
		var fans = world.Players[search.Player].Fans;
		if (searches.Values.Where(other => Fit(search, other))
			.MinBy(other => (other.Player != search.Awaited, !Acquaintances.AreFriends(search.Player, other.Player), other.Awaited != search.Player, other.Stadium != search.Stadium, Math.Abs(world.Players[other.Player].Fans - fans))) is not { } opponent)
			return false;

		Meet(search, opponent);
		return true;
	}

	/// <summary>Where many are online strangers stay at the stadium where they want to play.</summary>
	bool Fit(Search one, Search other) => Wants(one, other.Player) && Wants(other, one.Player)
		&& (one.Stadium == other.Stadium || world.Matches.AreFew || one.Awaited == other.Player || other.Awaited == one.Player || Acquaintances.AreFriends(one.Player, other.Player));

	/// <summary>Two who want to play at different stadiums meet where both may, though one has come further since.</summary>
	static StadiumItem Lower(Search one, Search other) => one.Stadium.Id < other.Stadium.Id ? one.Stadium : other.Stadium;

	/// <summary>Two accounts that feed each other gain nothing: from so many matches of a day on, nothing is at stake between them.</summary>
	void Meet(Search one, Search other)
	{
		var counts = MatchesToday(one.Player, other.Player) < samePair;
		NotePair(one.Player, other.Player);
		NotePair(other.Player, one.Player);
		var stadium = Lower(one, other);
		foreach (var search in new[] { one, other })
		{
			Stop(search.Player);
			if (world.Online[search.Player].Stadium != stadium.Id)
				world.Send(search.Player, new HandleStadiumsMsg { StadiumId = stadium.Id });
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
		var terms = MatchTerms.At(search.Stadium);
		world.Matches.Begin(terms, Side(search, terms.Stadium), new(world, world.Robots.CreateOpponent(world.Players[search.Player], terms.Stadium), atStake: true));
	}

	Side Side(Search search, StadiumItem stadium, bool counts = true) => new(world, world.Profiles.Fill(world.Players[search.Player], Matches.OpponentMask),
		atStake: counts && world.Matches.CanStake(world.Players[search.Player], stadium));
}
