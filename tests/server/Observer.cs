namespace Tests;

/// <summary>Records whom the simulated players meet and how long they wait, and detects what a fair player would complain about.</summary>
sealed class Observer(PlayerSimulation town)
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
	const int JustBack = 1;

	/// <summary>How long no one waits for a friend who has declined, in seconds.</summary>
	const int RefusalPause = 60;

	/// <summary>How long a fair player would wait for the end of someone's match against a robot, in seconds.</summary>
	const int SoonFree = 30;

	readonly List<(double At, Person Who, string What)> story = [];
	readonly HashSet<(Person, Person)> friends = [];
	readonly List<(double At, Person One, string Other)> refusals = [];

	/// <summary>Friendly matches by pair of players, and rematches that were played while few players were online.</summary>
	readonly Dictionary<(Person, Person), List<Server.Match>> chosenMatches = [];

	/// <summary>
	/// How often players have declined the same inviter with less than ten minutes in between, and when they last did. This no longer
	/// counts once they want to play the inviter.
	/// </summary>
	readonly Dictionary<(Person Invited, string Inviter), (int Times, double At)> declines = [];

	/// <summary>Searches of players whose friend is searching too, so the two should meet.</summary>
	readonly List<(OpponentSearch Press, Person Friend)> expectedMeetings = [];

	/// <summary>Players who got a robot while another player was in a match, and how long they could have waited for that player.</summary>
	readonly List<(double At, double Until, Person Person, Person Other)> robots = [];

	/// <summary>When the server last restarted, which ends all searches, in seconds since the start of the simulation.</summary>
	double lastRestart;

	readonly Dictionary<Person, List<double>> invitationTimes = [];
	readonly Dictionary<(Person, Person), int> strangers = [];
	readonly Dictionary<Person, int> robotsInRow = [];

	/// <summary>An event that must not happen, with the two players involved.</summary>
	public sealed record Fault(double At, string What, Person One, Person Other);

	/// <summary>All searches, and how long they took until the match started or the player gave up, in seconds.</summary>
	public List<(OpponentSearch Press, double Seconds)> Waits { get; } = [];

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

	public IEnumerable<Person> People => town.People;

	public int Matches { get; private set; }

	public int RobotMatches { get; private set; }

	/// <summary>The highest number of invitations that a player has received within a minute.</summary>
	public int MostInvitations =>
		invitationTimes.Values.Select(static heard => heard.Max(from => heard.Count(at => at >= from && at < from + 60)))
			.DefaultIfEmpty().Max();

	/// <summary>The highest number of matches between two strangers who met by chance.</summary>
	public int MostMatchesOfStrangers => strangers.Values.DefaultIfEmpty().Max();

	/// <summary>The highest number of robots in a row that a player got while two friends were playing each other.</summary>
	public int MostRobots { get; private set; }

	public void Log(Person who, string what) => story.Add((town.Now, who, what));

	/// <summary>Returns what the players did before and after the event.</summary>
	public string Describe(Fault fault)
	{
		Person[] who = town.People.Count > 3 ? [fault.One, fault.Other] : [.. town.People];
		return $"{Time(fault.At)} {fault.What}:\n{Describe(fault.At - 200, fault.At + 60, who)}";
	}

	public string Describe(double from, double to, params Person[] who) =>
		string.Join('\n', story.Where(line => line.At >= from && line.At <= to && who.Contains(line.Who))
			.Select(static line => $"    {Time(line.At)} {line.Who.Name} {line.What}"));

	static string Time(double at) => TimeSpan.FromSeconds(at).ToString(@"h\:mm\:ss\.f");

	static (Person, Person) Pair(Person one, Person other) => one.Guest.Id < other.Guest.Id ? (one, other) : (other, one);

	public void MakeFriends(Person one, Person other) => friends.Add(Pair(one, other));

	/// <summary>Whether two players are friends from the start, or have played two friendly matches or complete rematches.</summary>
	public bool AreFriends(Person one, Person other) => friends.Contains(Pair(one, other))
		|| chosenMatches.TryGetValue(Pair(one, other), out var matches)
			&& matches.Count(static match => match.Terms.Friendly || match.Terms.IsDecided(match.Home, match.Away)) > 1;

	/// <summary>Forgets waiting players and declined invitations, because the server forgets them when it restarts.</summary>
	public void Reset()
	{
		lastRestart = town.Now;
		declines.Clear();
		expectedMeetings.Clear();
		robots.Clear();
	}

	public void NoteInvitation(Person who, string caller)
	{
		if (!invitationTimes.TryGetValue(who, out var heard))
			invitationTimes[who] = heard = [];
		heard.Add(town.Now);
		Log(who, $"is invited by {caller}");
		var inviter = town.FindPerson(caller);
		var (areFriends, isPersonal) = (inviter != null && AreFriends(who, inviter), inviter?.Press?.Wish == who.Name);
		if (areFriends || isPersonal)
			declines.Remove((inviter!, who.Name));
		if (HasDeclinedTwice(who, caller) && !(areFriends && isPersonal))
			RepeatedInvitations.Add(new(town.Now, $"{who.Name} has declined twice and is invited by {caller} again", who, inviter!));
	}

	bool HasDeclinedTwice(Person invited, string inviter) => HasDeclined(invited, inviter, TenMinutes, 2);

	bool HasDeclined(Person invited, string inviter, double within, int times) =>
		declines.TryGetValue((invited, inviter), out var last) && last.Times >= times && last.At > town.Now - within;

	public void NoteDeclined(Person invited, string inviter) =>
		declines[(invited, inviter)] = (HasDeclined(invited, inviter, TenMinutes, 1) ? declines[(invited, inviter)].Times + 1 : 1, town.Now);

	/// <summary>Measures how long a player waits although no one could join them.</summary>
	public void MeasureHopelessWait(OpponentSearch press)
	{
		if (town.People.Any(other => other != press.Person && other.CouldJoin(press.Person) && !Refuses(other)))
			press.LastHope = town.Now;
		press.HopelessWait = Math.Max(press.HopelessWait, town.Now - press.LastHope);

		bool Refuses(Person other) => press.SearchKind == SearchKind.Play
			? HasDeclined(other, press.Person.Name, RefusalPause, 1)
			: HasDeclinedTwice(other, press.Person.Name) && !AreFriends(other, press.Person);
	}

	public void NoteRefusal(Person one, string other) => refusals.Add((town.Now, one, other));

	/// <summary>Whether one of the two players has declined the other since the given time, or twice within ten minutes.</summary>
	bool HaveRefused(Person one, Person other, double since) => HasDeclinedTwice(one, other.Name) || HasDeclinedTwice(other, one.Name) ||
		refusals.Exists(no => no.At >= since && (no.One == one && no.Other == other.Name || no.One == other && no.Other == one.Name));

	public void NoteSearch(OpponentSearch press)
	{
		var person = press.Person;
		if (press.SearchKind == SearchKind.SomebodyElse)
			NoteRefusal(person, press.Wish);
		if (person.Friend is not { Press: { FriendCouldCome: true } theirs } friend || !press.LeadsTo(friend) || !theirs.LeadsTo(person)
			|| press.At - theirs.At > LongestFriendDelay || theirs.At < lastRestart || HaveRefused(person, friend, theirs.At - RefusalPause))
			return;

		if (friend.Waits)
			expectedMeetings.Add((press, friend));
		else if (friend.Guest.Match != null && !theirs.FoundFriend)
			MissedFriends.Add(new(town.Now,
				$"{person.Name} presses \"Play\" {press.At - theirs.At:0} s after {friend.Name}, who is already playing someone else",
				person, friend));
	}

	/// <summary>Notes that the screen names the awaited opponent. With many players online, only a friend is worth a longer wait.</summary>
	public void NoteExplanation(OpponentSearch press) =>
		press.IsExplained |= town.Now - press.At < TimeToBeNoticed
			&& (press.IsAmongFew && press.StillPlays || town.FindPerson(press.Awaited) is { } other && AreFriends(press.Person, other));

	public void NoteEndOfSearch(OpponentSearch press)
	{
		Waits.Add((press, town.Now - press.At));
		expectedMeetings.RemoveAll(date => date.Press.Person == press.Person || date.Friend == press.Person);
	}

	public void NoteAbsence(OpponentSearch press)
	{
		NoteEndOfSearch(press);
		if (press.SearchKind == SearchKind.Answer && town.FindPerson(press.Wish) is { Waits: true, Guest.Match: null } caller
			&& !HaveRefused(press.Person, caller, press.At))
			LostAnswers.Add(new(town.Now,
				$"{press.Person.Name} accepts the invitation of {press.Wish}, who is still searching, but gets no match", press.Person, caller));
	}

	/// <summary>Notes that a player's match has started.</summary>
	public void Meet(Person person, Server.Match match)
	{
		var side = match.Other(match.Side(person.Guest.Id));
		var other = side.IsRobot ? null : town.FindPerson(side.Profile.Nickname);
		Log(person, side.IsRobot ? "plays a robot" : $"plays {side.Profile.Nickname}");
		Matches++;
		if (other != null && (match.Terms.Friendly || match.Terms.IsRematch || AreFriends(person, other)))
			declines.Remove((person, other.Name));
		if (other != null && Pair(person, other).Item1 == person && (match.Terms.Friendly || IsRematch(person, other)))
		{
			if (!chosenMatches.TryGetValue((person, other), out var matches))
				chosenMatches[(person, other)] = matches = [];
			matches.Add(match);
		}
		if (person is { Waits: true, Press: { } press })
		{
			Waits.Add((press, town.Now - press.At));
			// Choosing another opponent also counts as declining a friend who is waiting.
			if (other != null && press.Wish == other.Name && person.Friend is { Waits: true } friend && friend != other)
				NoteRefusal(person, friend.Name);
			press.FoundFriend = other != null && AreFriends(person, other) || side.Profile.Nickname == press.Caller;
			KeepDates(press, other);
			if (side.IsRobot)
				CheckRobot(press);
			else if (other != null && press.SearchKind == SearchKind.Play && other.Press?.SearchKind == SearchKind.Play
				&& Pair(person, other) is var pair && pair.Item1 == person
				&& !AreFriends(person, other))
				strangers[pair] = strangers.GetValueOrDefault(pair) + 1;
		}
		if (!side.IsRobot)
			robotsInRow[person] = 0;
		else
		{
			RobotMatches++;
			if (town.People.Any(one => one.Friend is { } friend && one != person && friend != person && one.Guest.Match is { } theirs
				&& theirs == friend.Guest.Match))
				MostRobots = Math.Max(MostRobots, robotsInRow[person] = robotsInRow.GetValueOrDefault(person) + 1);
		}
	}

	/// <summary>Whether the player who searched first had asked for this opponent. Always false if many players are online.</summary>
	bool IsRematch(Person one, Person other)
	{
		var (first, second) = other.Press?.At < one.Press?.At ? (other, one) : (one, other);
		return town.Count < 10 && first.Press is { SearchKind: not SearchKind.SomebodyElse } press && press.Wish == second.Name;
	}

	void KeepDates(OpponentSearch press, Person? other)
	{
		foreach (var date in expectedMeetings.Where(date => date.Press.Person == press.Person || date.Friend == press.Person).ToArray())
		{
			expectedMeetings.Remove(date);
			var friend = date.Friend == press.Person ? date.Press.Person : date.Friend;
			if (friend != other && !press.FoundFriend && !HaveRefused(press.Person, friend, date.Press.At - LongestFriendDelay))
				MissedFriends.Add(new(town.Now, $"{press.Person.Name} and {friend.Name} have both pressed \"Play\" but don't meet",
					press.Person, friend));
		}
	}

	/// <summary>Checks whether a player got a robot although another player could have come.</summary>
	void CheckRobot(OpponentSearch press)
	{
		if (press.SearchKind == SearchKind.SomebodyElse || !press.IsAmongFew || press.IsAlone || town.Count >= 10)
			return;

		var person = press.Person;
		// A player isn't free if someone else is already waiting for them.
		foreach (var other in town.People.Where(other => other != person && !HaveRefused(person, other, press.At - RefusalPause)
			&& !town.Guests.Any(third => third != person.Guest && third.Awaited == other.Name)
			&& (person.Friend == other || Math.Max(person.AloneUntil, other.AloneUntil) < press.At + TimeToBeNoticed)))
			if (other.Guest.Match is { } match)
				// Two players may go on playing each other all evening, so don't expect anyone to wait for them for long.
				robots.Add((town.Now, match.IsBetweenPeople ? press.At + TimeToBeNoticed : town.Now + SoonFree, person, other));
			else if (other.Waits
				? other.Press!.At < town.Now && WouldPlay(other.Press, person)
				: other.SeesInvitationsSince <= Math.Min(press.At + TimeToBeNoticed, town.Now - JustBack) && other.WouldPlay(person))
				AvoidableRobots.Add(new(town.Now, $"{person.Name} gets a robot although {other.Name} is free", person, other));
	}

	/// <summary>Whether a searching player would accept this opponent. A player who is waiting for a friend wouldn't.</summary>
	bool WouldPlay(OpponentSearch press, Person other) =>
		press.Welcomes(other) && !(town.FindPerson(press.Awaited) is { } friend && AreFriends(press.Person, friend));

	/// <param name="isFree">
	/// Whether the player is now free for any opponent. False after a match without a shot, because others couldn't predict its end
	/// </param>
	public void EndMatch(Person person, bool isFree)
	{
		robots.RemoveAll(robot => robot.Until < town.Now);
		foreach (var robot in robots.Where(robot => robot.Other == person && isFree))
			AvoidableRobots.Add(new(robot.At,
				$"{robot.Person.Name} gets a robot, and {person.Name} is free {town.Now - robot.At:0} s later", robot.Person, person));
		robots.RemoveAll(robot => robot.Other == person);
	}
}
