namespace Tests;

/// <summary>Records whom the simulated players meet and how long they wait, and detects what a fair player would complain about.</summary>
sealed class Observer(PlayerSimulation simulation)
{
	/// <summary>How much later the second of two friends may press "Play" after they have agreed on a match, in seconds.</summary>
	public const int LongestFriendDelay = 40;

	/// <summary>
	/// How long a search may take with few players online, and how late during the search an invited player can still answer in time, in
	/// seconds.
	/// </summary>
	public const int MaxSearchTime = 26, TimeToBeNoticed = 12;

	const int TenMinutes = 599;

	/// <summary>How long the server needs to notice a player who has returned to the hub, in seconds.</summary>
	const int ReturnDelay = 1;

	/// <summary>How long no one waits for a friend who has declined, in seconds.</summary>
	const int RefusalPause = 60;

	/// <summary>How long a fair player would wait for the end of someone's match against a robot, in seconds.</summary>
	const int MaxRobotMatchWait = 30;

	readonly List<(double At, Person Person, string Text)> events = [];
	readonly HashSet<(Person, Person)> friends = [];
	readonly List<(double At, Person One, string Other)> refusals = [];

	/// <summary>Friendly matches by pair of players, and rematches that were played while few players were online.</summary>
	readonly Dictionary<(Person, Person), List<Server.Match>> chosenMatches = [];

	/// <summary>
	/// How often players have declined the same inviter with less than ten minutes in between, and when they last did. This no longer
	/// counts once they want to play the inviter.
	/// </summary>
	readonly Dictionary<(Person Invited, string Inviter), (int Times, double At)> declineCounts = [];

	/// <summary>Searches of players whose friend is searching too, so the two should meet.</summary>
	readonly List<(OpponentSearch Search, Person Friend)> expectedMeetings = [];

	/// <summary>Players who got a robot while another player was in a match, and how long they could have waited for that player.</summary>
	readonly List<(double At, double Until, Person Person, Person Other)> robotsToCheck = [];

	/// <summary>When the server last restarted, which ends all searches, in seconds since the start of the simulation.</summary>
	double lastRestart;

	readonly Dictionary<Person, List<double>> invitationTimes = [];
	readonly Dictionary<(Person, Person), int> strangerMatches = [];
	readonly Dictionary<Person, int> robotsInRow = [];

	/// <summary>An event that must not happen, with the two players involved.</summary>
	public sealed record Fault(double At, string What, Person One, Person Other);

	/// <summary>All searches, and how long they took until the match started or the player gave up, in seconds.</summary>
	public List<(OpponentSearch Search, double Seconds)> Waits { get; } = [];

	/// <summary>Matches against robots although another player was free, or soon would be. Only counted with few players online.</summary>
	public List<Fault> AvoidableRobots { get; } = [];

	/// <summary>Pairs of friends who both searched for an opponent but didn't meet.</summary>
	public List<Fault> MissedFriends { get; } = [];

	/// <summary>Accepted invitations that led to no match, although the inviter was still searching.</summary>
	public List<Fault> LostAnswers { get; } = [];

	/// <summary>
	/// Invitations that a player received within ten minutes of declining the same inviter twice. Friends may still ask for each other.
	/// </summary>
	public List<Fault> RepeatedInvitations { get; } = [];

	public IEnumerable<Person> People => simulation.People;

	public int Matches { get; private set; }

	public int RobotMatches { get; private set; }

	/// <summary>The highest number of invitations that a player has received within a minute.</summary>
	public int MostInvitations =>
		invitationTimes.Values.Select(static times => times.Max(from => times.Count(at => at >= from && at < from + 60)))
			.DefaultIfEmpty().Max();

	/// <summary>The highest number of matches between two strangers who met by chance.</summary>
	public int MostMatchesOfStrangers => strangerMatches.Values.DefaultIfEmpty().Max();

	/// <summary>The highest number of robots in a row that a player got while two friends were playing each other.</summary>
	public int MostRobots { get; private set; }

	public void Log(Person person, string text) => events.Add((simulation.Now, person, text));

	/// <summary>Returns what the players did before and after the event.</summary>
	public string Describe(Fault fault)
	{
		Person[] people = simulation.People.Count > 3 ? [fault.One, fault.Other] : [.. simulation.People];
		return $"{Time(fault.At)} {fault.What}:\n{Describe(fault.At - 200, fault.At + 60, people)}";
	}

	public string Describe(double from, double to, params Person[] people) =>
		string.Join('\n', events.Where(line => line.At >= from && line.At <= to && people.Contains(line.Person))
			.Select(static line => $"    {Time(line.At)} {line.Person.Name} {line.Text}"));

	static string Time(double at) => TimeSpan.FromSeconds(at).ToString(@"h\:mm\:ss\.f");

	static (Person, Person) Pair(Person one, Person other) => one.Client.Id < other.Client.Id ? (one, other) : (other, one);

	public void MakeFriends(Person one, Person other) => friends.Add(Pair(one, other));

	/// <summary>Whether two players are friends from the start, or have played two friendly matches or complete rematches.</summary>
	public bool AreFriends(Person one, Person other) => friends.Contains(Pair(one, other))
		|| chosenMatches.TryGetValue(Pair(one, other), out var matches)
			&& matches.Count(static match => match.Terms.IsFriendly || match.Terms.IsDecided(match.Home, match.Away)) > 1;

	/// <summary>Forgets waiting players and declined invitations, because the server forgets them when it restarts.</summary>
	public void Reset()
	{
		lastRestart = simulation.Now;
		declineCounts.Clear();
		expectedMeetings.Clear();
		robotsToCheck.Clear();
	}

	public void NoteInvitation(Person person, string inviterName)
	{
		if (!invitationTimes.TryGetValue(person, out var times))
			invitationTimes[person] = times = [];
		times.Add(simulation.Now);
		Log(person, $"is invited by {inviterName}");
		var inviter = simulation.FindPerson(inviterName);
		var (areFriends, isPersonal) = (inviter != null && AreFriends(person, inviter), inviter?.Search?.NamedOpponent == person.Name);
		if (areFriends || isPersonal)
			declineCounts.Remove((inviter!, person.Name));
		if (HasDeclinedTwice(person, inviterName) && !(areFriends && isPersonal))
			RepeatedInvitations.Add(new(simulation.Now, $"{person.Name} has declined twice and is invited by {inviterName} again",
				person, inviter!));
	}

	bool HasDeclinedTwice(Person invited, string inviter) => HasDeclined(invited, inviter, TenMinutes, 2);

	bool HasDeclined(Person invited, string inviter, double within, int times) =>
		declineCounts.TryGetValue((invited, inviter), out var last) && last.Times >= times && last.At > simulation.Now - within;

	public void NoteDeclinedInvitation(Person invited, string inviter) =>
		declineCounts[(invited, inviter)] =
			(HasDeclined(invited, inviter, TenMinutes, 1) ? declineCounts[(invited, inviter)].Times + 1 : 1, simulation.Now);

	/// <summary>Measures how long a player waits although no one could join them.</summary>
	public void MeasureHopelessWait(OpponentSearch search)
	{
		if (simulation.People.Any(other => other != search.Person && other.CouldJoin(search.Person) && !Refuses(other)))
			search.LastJoinableTime = simulation.Now;
		search.HopelessWait = Math.Max(search.HopelessWait, simulation.Now - search.LastJoinableTime);

		bool Refuses(Person other) => search.Kind == SearchKind.Play
			? HasDeclined(other, search.Person.Name, RefusalPause, 1)
			: HasDeclinedTwice(other, search.Person.Name) && !AreFriends(other, search.Person);
	}

	public void NoteRefusal(Person one, string other) => refusals.Add((simulation.Now, one, other));

	/// <summary>Whether one of the two players has declined the other since the given time, or twice within ten minutes.</summary>
	bool HaveRefused(Person one, Person other, double since) => HasDeclinedTwice(one, other.Name) || HasDeclinedTwice(other, one.Name)
		|| refusals.Exists(refusal => refusal.At >= since
			&& (refusal.One == one && refusal.Other == other.Name || refusal.One == other && refusal.Other == one.Name));

	public void NoteSearch(OpponentSearch search)
	{
		var person = search.Person;
		if (search.Kind == SearchKind.OtherOpponent)
			NoteRefusal(person, search.NamedOpponent);
		if (person.Friend is not { Search: { FriendCouldJoin: true } friendSearch } friend
			|| !search.LeadsTo(friend) || !friendSearch.LeadsTo(person)
			|| search.StartTime - friendSearch.StartTime > LongestFriendDelay || friendSearch.StartTime < lastRestart
			|| HaveRefused(person, friend, friendSearch.StartTime - RefusalPause))
			return;

		if (friend.IsSearching)
			expectedMeetings.Add((search, friend));
		else if (friend.Client.Match != null && !friendSearch.FoundFriend)
			MissedFriends.Add(new(simulation.Now,
				$"{person.Name} presses \"Play\" {search.StartTime - friendSearch.StartTime:0} s after {friend.Name}, "
					+ "who is already playing someone else",
				person, friend));
	}

	/// <summary>Notes that the screen names the awaited opponent. With many players online, only a friend is worth a longer wait.</summary>
	public void NoteExplanation(OpponentSearch search) =>
		search.IsExplained |= simulation.Now - search.StartTime < TimeToBeNoticed
			&& (search.AreFewPlayersOnline && search.IsOpponentPlaying
				|| simulation.FindPerson(search.AwaitedOpponent) is { } other && AreFriends(search.Person, other));

	public void NoteEndOfSearch(OpponentSearch search)
	{
		Waits.Add((search, simulation.Now - search.StartTime));
		expectedMeetings.RemoveAll(meeting => meeting.Search.Person == search.Person || meeting.Friend == search.Person);
	}

	public void NoteAbsence(OpponentSearch search)
	{
		NoteEndOfSearch(search);
		if (search.Kind == SearchKind.AcceptInvitation
			&& simulation.FindPerson(search.NamedOpponent) is { IsSearching: true, Client.Match: null } inviter
			&& !HaveRefused(search.Person, inviter, search.StartTime))
			LostAnswers.Add(new(simulation.Now,
				$"{search.Person.Name} accepts the invitation of {search.NamedOpponent}, who is still searching, but gets no match",
				search.Person, inviter));
	}

	/// <summary>Notes that a player's match has started.</summary>
	public void NoteMatch(Person person, Server.Match match)
	{
		var side = match.Other(match.Side(person.Client.Id));
		var other = side.IsRobot ? null : simulation.FindPerson(side.Profile.Nickname);
		Log(person, side.IsRobot ? "plays a robot" : $"plays {side.Profile.Nickname}");
		Matches++;
		if (other != null && (match.Terms.IsFriendly || match.Terms.IsRematch || AreFriends(person, other)))
			declineCounts.Remove((person, other.Name));
		if (other != null && Pair(person, other).Item1 == person && (match.Terms.IsFriendly || IsRematch(person, other)))
		{
			if (!chosenMatches.TryGetValue((person, other), out var matches))
				chosenMatches[(person, other)] = matches = [];
			matches.Add(match);
		}
		if (person is { IsSearching: true, Search: { } search })
		{
			Waits.Add((search, simulation.Now - search.StartTime));
			// Choosing another opponent also counts as declining a friend who is waiting.
			if (other != null && search.NamedOpponent == other.Name && person.Friend is { IsSearching: true } friend && friend != other)
				NoteRefusal(person, friend.Name);
			search.FoundFriend = other != null && AreFriends(person, other) || side.Profile.Nickname == search.Inviter;
			CheckExpectedMeetings(search, other);
			if (side.IsRobot)
				CheckRobot(search);
			else if (other != null && search.Kind == SearchKind.Play && other.Search?.Kind == SearchKind.Play
				&& Pair(person, other) is var pair && pair.Item1 == person && !AreFriends(person, other))
				strangerMatches[pair] = strangerMatches.GetValueOrDefault(pair) + 1;
		}
		if (!side.IsRobot)
			robotsInRow[person] = 0;
		else
		{
			RobotMatches++;
			if (simulation.People.Any(one => one.Friend is { } friend && one != person && friend != person
				&& one.Client.Match is { } friendMatch && friendMatch == friend.Client.Match))
				MostRobots = Math.Max(MostRobots, robotsInRow[person] = robotsInRow.GetValueOrDefault(person) + 1);
		}
	}

	/// <summary>Whether the player who searched first had asked for this opponent. Always false if many players are online.</summary>
	bool IsRematch(Person one, Person other)
	{
		var (first, second) = other.Search?.StartTime < one.Search?.StartTime ? (other, one) : (one, other);
		return simulation.OnlineCount < 10 && first.Search is { Kind: not SearchKind.OtherOpponent } search
			&& search.NamedOpponent == second.Name;
	}

	void CheckExpectedMeetings(OpponentSearch search, Person? other)
	{
		foreach (var meeting in expectedMeetings
			.Where(meeting => meeting.Search.Person == search.Person || meeting.Friend == search.Person).ToArray())
		{
			expectedMeetings.Remove(meeting);
			var friend = meeting.Friend == search.Person ? meeting.Search.Person : meeting.Friend;
			if (friend != other && !search.FoundFriend && !HaveRefused(search.Person, friend, meeting.Search.StartTime - LongestFriendDelay))
				MissedFriends.Add(new(simulation.Now, $"{search.Person.Name} and {friend.Name} have both pressed \"Play\" but don't meet",
					search.Person, friend));
		}
	}

	/// <summary>Checks whether a player got a robot although another player could have come.</summary>
	void CheckRobot(OpponentSearch search)
	{
		if (search.Kind == SearchKind.OtherOpponent || !search.AreFewPlayersOnline || search.IsOnlyPlayerOnline || simulation.OnlineCount >= 10)
			return;

		var person = search.Person;
		// A player isn't free if someone else is already waiting for them.
		foreach (var other in simulation.People.Where(other => other != person && !HaveRefused(person, other, search.StartTime - RefusalPause)
			&& !simulation.Clients.Any(otherClient => otherClient != person.Client && otherClient.AwaitedOpponent == other.Name)
			&& (person.Friend == other || Math.Max(person.IsolatedUntil, other.IsolatedUntil) < search.StartTime + TimeToBeNoticed)))
			if (other.Client.Match is { } match)
				// Two players may go on playing each other all evening, so don't expect anyone to wait for them for long.
				robotsToCheck.Add((simulation.Now, match.IsBetweenPeople ? search.StartTime + TimeToBeNoticed : simulation.Now + MaxRobotMatchWait,
					person, other));
			else if (other.IsSearching
				? other.Search!.StartTime < simulation.Now && WouldPlay(other.Search, person)
				: other.SeesInvitationsSince <= Math.Min(search.StartTime + TimeToBeNoticed, simulation.Now - ReturnDelay)
					&& other.WouldPlay(person))
				AvoidableRobots.Add(new(simulation.Now, $"{person.Name} gets a robot although {other.Name} is free", person, other));
	}

	/// <summary>Whether a searching player would accept this opponent. A player who is waiting for a friend wouldn't.</summary>
	bool WouldPlay(OpponentSearch search, Person other) =>
		search.Accepts(other) && !(simulation.FindPerson(search.AwaitedOpponent) is { } friend && AreFriends(search.Person, friend));

	/// <param name="isFree">
	/// Whether the player is now free for any opponent. False after a match without a shot, because others couldn't predict its end
	/// </param>
	public void NoteEndOfMatch(Person person, bool isFree)
	{
		robotsToCheck.RemoveAll(robot => robot.Until < simulation.Now);
		foreach (var robot in robotsToCheck.Where(robot => robot.Other == person && isFree))
			AvoidableRobots.Add(new(robot.At,
				$"{robot.Person.Name} gets a robot, and {person.Name} is free {simulation.Now - robot.At:0} s later",
				robot.Person, person));
		robotsToCheck.RemoveAll(robot => robot.Other == person);
	}
}
