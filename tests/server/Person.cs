using Zt4Proto;

namespace Tests;

/// <summary>
/// A simulated player who plays, declines invitations, visits the store, plays the career, disconnects and returns. They only know what the
/// client shows, and are as patient as real players.
/// </summary>
sealed class Person(PlayerSimulation town, SimulatedClient guest, Random random)
{
	/// <summary>Where the player is between matches. Players who are elsewhere have left the game open.</summary>
	enum Place { Hub, Store, Career, Lesson, Elsewhere, Away }

	/// <summary>What the player does next.</summary>
	enum Plan { Play, Again, Challenge, Pause, Store, Career, Away, Telephone, WalkAway }

	Place place;
	Plan plan;
	double next, answersAt, impatientAt, leavesAt, breaksAt, goneSince;

	/// <summary>The inviter whom the player has noticed, and the last opponent. Empty for none and for robots.</summary>
	string seen = "", last = "";

	/// <summary>Whether the player will decline the next invitation.</summary>
	bool declines;

	bool wasPlaying, hasBegun, hasOneGoal;

	/// <summary>Whether the player was in the first lesson before they disconnected. They continue it when they return.</summary>
	bool isLearning;

	/// <summary>How long invitations have been on the screen since the player last did something, in seconds.</summary>
	double ignored;

	/// <summary>Whether the player notices invitations while looking at the store, where the game shows them, too.</summary>
	bool looksUp;

	/// <summary>How often this player has already asked an opponent who doesn't want to play.</summary>
	int requests;

	public SimulatedClient Guest => guest;

	public string Name => guest.Name;

	/// <summary>A friend with whom the player arranges matches, as if they were on the phone.</summary>
	public Person? Friend { get; set; }

	/// <summary>The player's latest search.</summary>
	public OpponentSearch? Press { get; private set; }

	/// <summary>Whether the latest search is still running.</summary>
	public bool Waits { get; private set; }

	/// <summary>
	/// Since when the player can see invitations, in seconds since the start of the simulation. Negative infinity during a match against a
	/// robot, because other players could wait for its end.
	/// </summary>
	public double SeesInvitationsSince { get; private set; }

	/// <summary>
	/// Until when the server may keep strangers away, because the player has left matches early. The pause doubles each time.
	/// </summary>
	public double AloneUntil { get; private set; }

	double isolationTime = 120;

	/// <summary>Whether this player is in the hub and would accept an invitation from the other one.</summary>
	public bool WouldPlay(Person other) => !other.IsPushy && guest.IsFree && place == Place.Hub && !declines
		&& (guest.Inviter.Length == 0 || guest.Inviter == other.Name)
		&& (plan != Plan.Again || last.Length == 0 || last == other.Name || other == Friend);

	/// <summary>
	/// Whether this player can expect to meet their friend. Not if the friend is offline, in career mode, ignoring invitations or waiting
	/// for someone else, or if many players are online and the friend's match won't end soon.
	/// </summary>
	bool CanFriendCome => Friend is { Guest.IsOnline: true } friend && friend.ignored < 1.5 * MatchRule.FriendTimeout && friend.place != Place.Career
		&& !(friend.Waits && !friend.Press!.Welcomes(this)) && (town.Count < 10 || friend.Guest.Match is not { IsAboutToEnd: false });

	/// <summary>Whether this player keeps inviting opponents who have declined. Others mostly decline such invitations.</summary>
	public bool IsPushy { get; init; }

	/// <summary>
	/// Whether this player could soon join another player's search. Players who had already ignored invitations for two minutes before the
	/// search count as absent.
	/// </summary>
	public bool CouldJoin(Person other) => ignored < 2 * MatchRule.FriendTimeout + Now - other.Press!.At && place switch
	{
		Place.Lesson => false,
		Place.Career => Observer.AreFriends(this, other),
		Place.Away => Now < goneSince + MatchRule.ReconnectTimeout,
		_ => guest.Match is not { } match || match.IsAboutToEnd || Observer.AreFriends(this, other),
	};

	double Now => town.Now;

	Observer Observer => town.Observer;

	bool Chance(double share) => random.NextDouble() < share;

	double Between(double least, double most) => least + random.NextDouble() * (most - least);

	void Log(string what) => Observer.Log(this, what);

	/// <summary>Makes the player press "Play" after some seconds and do nothing else. They don't notice invitations before that.</summary>
	public void StartAfter(double after) => (hasOneGoal, place, next) = (true, Place.Store, Now + after);

	/// <summary>Keeps the player in the hub for a random time.</summary>
	public void StayInHub(double least, double most) => StayInHub(Plan.Play, least, most);

	void StayInHub(Plan plan, double least, double most) =>
		(place, this.plan, next, declines) = (Place.Hub, hasOneGoal ? Plan.Play : plan, Now + Between(least, most), !hasOneGoal && Chance(0.1));

	/// <summary>The player starts in the first lesson.</summary>
	public void StartInLesson()
	{
		GoTo(Place.Lesson, "is in the first lesson", 120, 360);
		guest.Send(new TutorialMsg { TutorialInfo = "0:7" });
	}

	void GoTo(Place where, string told, double least, double most)
	{
		Log(told);
		(place, next) = (where, Now + Between(least, most));
	}

	/// <summary>Disconnects the player, who returns after a random time.</summary>
	public void Disconnect(string why, double least, double most)
	{
		isLearning = place == Place.Lesson;
		GoTo(Place.Away, why, least, most);
		goneSince = Now;
		guest.Disconnect();
		Waits = false;
	}

	public void Update()
	{
		var calls = guest.Inviters.Count;
		guest.Update();
		foreach (var caller in guest.Inviters.Skip(calls))
			Observer.NoteInvitation(this, caller);
		ignored += guest.Inviter.Length > 0 ? PlayerSimulation.Tick : 0;
		if (!guest.IsOnline)
			ComeBack();
		else if (guest.Match is { } match)
			Play(match);
		else if (wasPlaying)
			ChooseNextPlan();
		else if (Waits)
			Wait(Press!);
		else
			ActInHub();
	}

	void ComeBack()
	{
		if (Now < next)
			return;

		Log("is online again");
		guest.Reconnect();
		(SeesInvitationsSince, ignored) = (Now, 0);
		if (isLearning)
			StartInLesson();
		else
			StayInHub(1, 20);
	}

	void Play(Server.Match match)
	{
		if (!wasPlaying)
		{
			Observer.Meet(this, match);
			var other = match.Other(match.Side(guest.Id));
			(last, wasPlaying, Waits, seen, place, ignored, requests) =
				(other.IsRobot ? "" : other.Profile.Nickname, true, false, "", Place.Hub, 0, 0);
			SeesInvitationsSince = match.IsBetweenPeople ? double.PositiveInfinity : double.NegativeInfinity;
			leavesAt = !hasOneGoal && match.IsBetweenPeople && Chance(0.05) ? Now + Between(2, 8) : double.PositiveInfinity;
			breaksAt = !hasOneGoal && Chance(0.02) ? Now + Between(5, 80) : double.PositiveInfinity;
		}
		hasBegun = match.HasBegun;
		if (Now > leavesAt)
		{
			Log("leaves before the first shot");
			guest.LeaveMatch();
			leavesAt = double.PositiveInfinity;
			NoteEarlyLeave();
		}
		else if (Now > breaksAt)
		{
			breaksAt = double.PositiveInfinity;
			Disconnect("loses the connection", 3, 40);
			// The server can't tell a lost connection from a player who has left on purpose.
			if (match is { IsBetweenPeople: true, HasBegun: false } && next > Now + MatchRule.ReconnectTimeout)
				NoteEarlyLeave();
		}
	}

	void NoteEarlyLeave() => (AloneUntil, isolationTime) = (Now + isolationTime, 2 * isolationTime);

	/// <summary>Decides what the player does after a match.</summary>
	void ChooseNextPlan()
	{
		(wasPlaying, SeesInvitationsSince) = (false, Math.Min(SeesInvitationsSince, Now));
		Log("is back from the match");
		StayInHub(random.NextDouble() switch
		{
			< 0.47 => Plan.Again,
			< 0.5 => Plan.Challenge,
			< 0.75 => Plan.Pause,
			< 0.87 => Plan.Store,
			< 0.94 => Plan.Career,
			< 0.97 => Plan.Away,
			< 0.98 => Plan.Telephone,
			_ => Plan.WalkAway,
		}, 5, 12);
		Observer.EndMatch(this, isFree: hasBegun && !declines && (plan == Plan.Pause || plan == Plan.Again && last.Length == 0));
	}

	/// <summary>Lets the player act between matches.</summary>
	void ActInHub()
	{
		if ((place == Place.Hub || place == Place.Store && looksUp) && Answer() || Now < next)
			return;

		if (place != Place.Hub)
		{
			Log("is back in the hub");
			if (place == Place.Lesson)
				guest.Send(new TutorialMsg { TutorialInfo = "0:27" });
			guest.OpenHub();
			(SeesInvitationsSince, ignored) = (Now, 0);
			StayInHub(hasOneGoal ? 0 : 1, hasOneGoal ? 0 : 10);
			return;
		}
		switch (plan)
		{
			case Plan.Play: Seek(SearchKind.Play); break;
			// "Play again" leads to the same person, or to another robot.
			case Plan.Again: Seek(last.Length > 0 ? SearchKind.Again : SearchKind.Play, last); break;
			case Plan.Challenge: AcceptChallenge(); break;
			case Plan.Pause: StayInHub(3, 30); break;
			case Plan.Store:
				looksUp = Chance(0.5);
				GoTo(Place.Store, "looks at the store", 15, 90);
				break;
			case Plan.Telephone: GoTo(Place.Elsewhere, "is on the phone", 120, 600); break;
			case Plan.WalkAway: GoTo(Place.Elsewhere, "leaves the game open and walks away", 300, 1200); break;
			case Plan.Away: Disconnect("closes the game", 10, 300); break;
			case Plan.Career:
				guest.PlayCareer();
				GoTo(Place.Career, "plays the career", 60, 240);
				break;
		}
	}

	/// <summary>Accepts a challenge that a stranger has posted in the world chat.</summary>
	void AcceptChallenge()
	{
		if (town.People.FirstOrDefault(other =>
			other != this && other != Friend && other.place == Place.Hub && other.WouldPlay(this)) is { } stranger)
		{
			Log($"accepts a challenge from {stranger.Name}");
			town.Server.StartFriendlyMatch(stranger.Guest.Send, guest.Send);
		}
		else
			StayInHub(1, 5);
	}

	/// <summary>Accepts or declines an invitation some seconds after it has appeared.</summary>
	/// <returns>Whether the player has accepted or declined an invitation</returns>
	bool Answer()
	{
		if (guest.Inviter != seen)
			(seen, answersAt) = (guest.Inviter, Now + Between(1.5, 8));
		if (seen.Length == 0 || Now < answersAt)
			return false;

		if (declines || town.FindPerson(seen) is { IsPushy: true } && Chance(0.8))
		{
			Log($"declines the invitation of {seen}");
			Observer.NoteRefusal(this, seen);
			Observer.NoteDeclined(this, seen);
			guest.Cancel();
			(declines, next, ignored) = (false, Math.Max(next, Now + Between(5, 30)), 0);
		}
		else if (town.FindPerson(seen) is not { } caller || caller == Friend || WouldPlay(caller) || place == Place.Store && !caller.IsPushy)
			Seek(SearchKind.Answer, seen);
		else
			return false;
		return true;
	}

	void Seek(SearchKind key, string other = "")
	{
		if (Waits)
			Observer.NoteEndOfSearch(Press!);
		Log(key switch
		{
			SearchKind.SomebodyElse => $"wants someone else than {other}",
			SearchKind.Answer => $"accepts the invitation of {other}",
			SearchKind.Again => $"wants to play {other} again",
			_ => "presses \"Play\"",
		});
		Press = new(this, Now, key, other, guest.Inviter)
		{
			FriendCouldCome = CanFriendCome,
			IsAmongFew = town.Count < 10,
			IsAlone = town.Count == 1,
		};
		(Waits, declines, plan, impatientAt, ignored) = (true, false, Plan.Play, Now + Between(20, 80), 0);
		Observer.NoteSearch(Press);
		ChallengeMsg searchRequest = new()
		{
			Room = other,
			ChallengeType = key == SearchKind.SomebodyElse ? ChallengeType.ChallengeNormal : ChallengeType.ChallengeNone,
		};
		if (guest.Searches)
			guest.ChangeSearch(searchRequest);
		else
			guest.Play(searchRequest);
		// The friend agrees to play and presses "Play" a little later.
		if (key == SearchKind.Play && Friend is { } friend && friend.Guest.IsFree && friend.place == Place.Hub && friend.plan != Plan.Again)
			(friend.plan, friend.next) = (Plan.Play, Now + Between(0, Observer.LongestFriendDelay));
	}

	void Wait(OpponentSearch press)
	{
		Observer.MeasureHopelessWait(press);
		if (press.Awaited != guest.Awaited || press.StillPlays != guest.StillPlays)
		{
			(press.Awaited, press.StillPlays) = (guest.Awaited, guest.StillPlays);
			press.HasChoice |= guest.Awaited.Length > 0;
			if (guest.Awaited.Length > 0)
				Log(guest.StillPlays ? $"reads that {guest.Awaited} is still playing" : $"reads \"Waiting for {guest.Awaited}\"");
			Observer.NoteExplanation(press);
		}
		if (!guest.Searches)
		{
			Log($"reads that {guest.Absent} isn't coming");
			Observer.NoteAbsence(press);
			Waits = false;
			if (IsPushy && requests++ < 12)
			{
				last = guest.Absent;
				StayInHub(Plan.Again, 1, 3);
			}
			// The client offers to find someone else.
			else if (!hasOneGoal && Chance(0.6))
				Seek(SearchKind.SomebodyElse, guest.Absent);
			else
				StayInHub(2, 5);
		}
		else if (Friend is { } friend && guest.Inviter == friend.Name && press.Wish != friend.Name && press.Awaited != friend.Name)
			Answer();
		else if (Now > impatientAt && !hasOneGoal)
		{
			if (guest.Awaited.Length > 0 && Chance(0.8))
				Seek(SearchKind.SomebodyElse, guest.Awaited);
			else
			{
				Log("cancels the search");
				Observer.NoteEndOfSearch(press);
				guest.Cancel();
				(Waits, SeesInvitationsSince) = (false, Now);
				StayInHub(5, 60);
			}
		}
	}
}
