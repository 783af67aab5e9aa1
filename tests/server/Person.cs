using Zt4Proto;

namespace Tests;

/// <summary>
/// A simulated player who plays, declines invitations, visits the store, plays the career, disconnects and returns. They only know what the
/// client shows, and are as patient as real players.
/// </summary>
sealed class Person(PlayerSimulation simulation, SimulatedClient client, Random random)
{
	/// <summary>Where the player is between matches. Idle players have left the game open.</summary>
	enum Place { Hub, Store, Career, Tutorial, Idle, Offline }

	/// <summary>What the player does next.</summary>
	enum Plan { Play, Rematch, Challenge, Pause, Store, Career, CloseGame, Telephone, WalkAway }

	Place place;
	Plan plan;
	double nextActionTime, answerTime, impatientAt, leaveTime, disconnectTime, offlineSince;

	/// <summary>The inviter whom the player has noticed, and the last opponent. Empty for none and for robots.</summary>
	string seenInviter = "", lastOpponent = "";

	/// <summary>Whether the player will decline the next invitation.</summary>
	bool willDecline;

	bool wasPlaying, hasMatchBegun, onlyWantsToPlay;

	/// <summary>Whether the player was in the tutorial before they disconnected. They continue it when they return.</summary>
	bool wasInTutorial;

	/// <summary>How long invitations have been on the screen since the player last did something, in seconds.</summary>
	double ignoredInvitationTime;

	/// <summary>Whether the player notices invitations while looking at the store, where the game shows them, too.</summary>
	bool noticesInvitationsInStore;

	/// <summary>How often this player has already asked an opponent who doesn't want to play.</summary>
	int repeatedRequests;

	public SimulatedClient Client => client;

	public string Name => client.Name;

	/// <summary>A friend with whom the player arranges matches, as if they were on the phone.</summary>
	public Person? Friend { get; set; }

	/// <summary>The player's latest search.</summary>
	public OpponentSearch? Search { get; private set; }

	/// <summary>Whether the latest search is still running.</summary>
	public bool IsSearching { get; private set; }

	/// <summary>
	/// Since when the player can see invitations, in seconds since the start of the simulation. Negative infinity during a match against a
	/// robot, because other players could wait for its end.
	/// </summary>
	public double SeesInvitationsSince { get; private set; }

	/// <summary>
	/// Until when the server may keep strangers away, because the player has left matches early. The pause doubles each time.
	/// </summary>
	public double IsolatedUntil { get; private set; }

	double isolationTime = 120;

	/// <summary>Whether this player is in the hub and would accept an invitation from the other one.</summary>
	public bool WouldPlay(Person other) => !other.IsPushy && client.IsFree && place == Place.Hub && !willDecline
		&& (client.Inviter.Length == 0 || client.Inviter == other.Name)
		&& (plan != Plan.Rematch || lastOpponent.Length == 0 || lastOpponent == other.Name || other == Friend);

	/// <summary>
	/// Whether this player can expect to meet their friend. Not if the friend is offline, in career mode, ignoring invitations or waiting
	/// for someone else, or if many players are online and the friend's match won't end soon.
	/// </summary>
	bool CanFriendCome => Friend is { Client.IsOnline: true } friend && friend.place != Place.Career
		&& friend.ignoredInvitationTime < 1.5 * MatchRule.FriendTimeout && !(friend.IsSearching && !friend.Search!.Accepts(this))
		&& (simulation.OnlineCount < 10 || friend.Client.Match is not { IsAboutToEnd: false });

	/// <summary>Whether this player keeps inviting opponents who have declined. Others mostly decline such invitations.</summary>
	public bool IsPushy { get; init; }

	/// <summary>
	/// Whether this player could soon join another player's search. Players who had already ignored invitations for two minutes before the
	/// search count as absent.
	/// </summary>
	public bool CouldJoin(Person other) => ignoredInvitationTime < 2 * MatchRule.FriendTimeout + Now - other.Search!.StartTime
		&& place switch
		{
			Place.Tutorial => false,
			Place.Career => Observer.AreFriends(this, other),
			Place.Offline => Now < offlineSince + MatchRule.ReconnectTimeout,
			_ => client.Match is not { } match || match.IsAboutToEnd || Observer.AreFriends(this, other),
		};

	double Now => simulation.Now;

	Observer Observer => simulation.Observer;

	bool Chance(double probability) => random.NextDouble() < probability;

	double RandomBetween(double min, double max) => min + random.NextDouble() * (max - min);

	void Log(string text) => Observer.Log(this, text);

	/// <summary>Makes the player press "Play" after some seconds and do nothing else. They don't notice invitations before that.</summary>
	public void StartAfter(double delay) => (onlyWantsToPlay, place, nextActionTime) = (true, Place.Store, Now + delay);

	/// <summary>Keeps the player in the hub for a random time.</summary>
	public void StayInHub(double min, double max) => StayInHub(Plan.Play, min, max);

	void StayInHub(Plan plan, double min, double max) =>
		(place, this.plan, nextActionTime, willDecline) =
			(Place.Hub, onlyWantsToPlay ? Plan.Play : plan, Now + RandomBetween(min, max), !onlyWantsToPlay && Chance(0.1));

	/// <summary>The player starts in the tutorial.</summary>
	public void StartInTutorial()
	{
		GoTo(Place.Tutorial, "is in the tutorial", 120, 360);
		client.Send(new TutorialMsg { TutorialInfo = "0:7" });
	}

	void GoTo(Place newPlace, string logText, double min, double max)
	{
		Log(logText);
		(place, nextActionTime) = (newPlace, Now + RandomBetween(min, max));
	}

	/// <summary>Disconnects the player, who returns after a random time.</summary>
	public void Disconnect(string reason, double min, double max)
	{
		wasInTutorial = place == Place.Tutorial;
		GoTo(Place.Offline, reason, min, max);
		offlineSince = Now;
		client.Disconnect();
		IsSearching = false;
	}

	public void Update()
	{
		var inviterCount = client.Inviters.Count;
		client.Update();
		foreach (var inviter in client.Inviters.Skip(inviterCount))
			Observer.NoteInvitation(this, inviter);
		ignoredInvitationTime += client.Inviter.Length > 0 ? PlayerSimulation.StepTime : 0;
		if (!client.IsOnline)
			ReturnWhenDue();
		else if (client.Match is { } match)
			UpdateMatch(match);
		else if (wasPlaying)
			ChooseNextPlan();
		else if (IsSearching)
			UpdateSearch(Search!);
		else
			ActInHub();
	}

	void ReturnWhenDue()
	{
		if (Now < nextActionTime)
			return;

		Log("is online again");
		client.Reconnect();
		(SeesInvitationsSince, ignoredInvitationTime) = (Now, 0);
		if (wasInTutorial)
			StartInTutorial();
		else
			StayInHub(1, 20);
	}

	void UpdateMatch(Server.Match match)
	{
		if (!wasPlaying)
		{
			Observer.NoteMatch(this, match);
			var other = match.Other(match.Side(client.Id));
			(lastOpponent, wasPlaying, IsSearching, seenInviter, place, ignoredInvitationTime, repeatedRequests) =
				(other.IsRobot ? "" : other.Profile.Nickname, true, false, "", Place.Hub, 0, 0);
			SeesInvitationsSince = match.IsBetweenPeople ? double.PositiveInfinity : double.NegativeInfinity;
			leaveTime = !onlyWantsToPlay && match.IsBetweenPeople && Chance(0.05) ? Now + RandomBetween(2, 8) : double.PositiveInfinity;
			disconnectTime = !onlyWantsToPlay && Chance(0.02) ? Now + RandomBetween(5, 80) : double.PositiveInfinity;
		}
		hasMatchBegun = match.HasBegun;
		if (Now > leaveTime)
		{
			Log("leaves before the first shot");
			client.LeaveMatch();
			leaveTime = double.PositiveInfinity;
			NoteEarlyLeave();
		}
		else if (Now > disconnectTime)
		{
			disconnectTime = double.PositiveInfinity;
			Disconnect("loses the connection", 3, 40);
			// The server can't tell a lost connection from a player who has left on purpose.
			if (match is { IsBetweenPeople: true, HasBegun: false } && nextActionTime > Now + MatchRule.ReconnectTimeout)
				NoteEarlyLeave();
		}
	}

	void NoteEarlyLeave() => (IsolatedUntil, isolationTime) = (Now + isolationTime, 2 * isolationTime);

	/// <summary>Decides what the player does after a match.</summary>
	void ChooseNextPlan()
	{
		(wasPlaying, SeesInvitationsSince) = (false, Math.Min(SeesInvitationsSince, Now));
		Log("is back from the match");
		StayInHub(random.NextDouble() switch
		{
			< 0.47 => Plan.Rematch,
			< 0.5 => Plan.Challenge,
			< 0.75 => Plan.Pause,
			< 0.87 => Plan.Store,
			< 0.94 => Plan.Career,
			< 0.97 => Plan.CloseGame,
			< 0.98 => Plan.Telephone,
			_ => Plan.WalkAway,
		}, 5, 12);
		Observer.NoteEndOfMatch(this, isFree: hasMatchBegun && !willDecline
			&& (plan == Plan.Pause || plan == Plan.Rematch && lastOpponent.Length == 0));
	}

	/// <summary>Lets the player act between matches.</summary>
	void ActInHub()
	{
		if ((place == Place.Hub || place == Place.Store && noticesInvitationsInStore) && AnswerInvitation() || Now < nextActionTime)
			return;

		if (place != Place.Hub)
		{
			Log("is back in the hub");
			if (place == Place.Tutorial)
				client.Send(new TutorialMsg { TutorialInfo = "0:27" });
			client.OpenHub();
			(SeesInvitationsSince, ignoredInvitationTime) = (Now, 0);
			StayInHub(onlyWantsToPlay ? 0 : 1, onlyWantsToPlay ? 0 : 10);
			return;
		}
		switch (plan)
		{
			case Plan.Play: StartSearch(SearchKind.Play); break;
			// "Play again" leads to the same person, or to another robot.
			case Plan.Rematch: StartSearch(lastOpponent.Length > 0 ? SearchKind.Rematch : SearchKind.Play, lastOpponent); break;
			case Plan.Challenge: AcceptChallenge(); break;
			case Plan.Pause: StayInHub(3, 30); break;
			case Plan.Store:
				noticesInvitationsInStore = Chance(0.5);
				GoTo(Place.Store, "looks at the store", 15, 90);
				break;
			case Plan.Telephone: GoTo(Place.Idle, "is on the phone", 120, 600); break;
			case Plan.WalkAway: GoTo(Place.Idle, "leaves the game open and walks away", 300, 1200); break;
			case Plan.CloseGame: Disconnect("closes the game", 10, 300); break;
			case Plan.Career:
				client.PlayCareer();
				GoTo(Place.Career, "plays the career", 60, 240);
				break;
		}
	}

	/// <summary>Accepts a challenge that a stranger has posted in the world chat.</summary>
	void AcceptChallenge()
	{
		if (simulation.People.FirstOrDefault(other =>
			other != this && other != Friend && other.place == Place.Hub && other.WouldPlay(this)) is { } stranger)
		{
			Log($"accepts a challenge from {stranger.Name}");
			simulation.Server.StartFriendlyMatch(stranger.Client.Send, client.Send);
		}
		else
			StayInHub(1, 5);
	}

	/// <summary>Accepts or declines an invitation some seconds after it has appeared.</summary>
	/// <returns>Whether the player has accepted or declined an invitation</returns>
	bool AnswerInvitation()
	{
		if (client.Inviter != seenInviter)
			(seenInviter, answerTime) = (client.Inviter, Now + RandomBetween(1.5, 8));
		if (seenInviter.Length == 0 || Now < answerTime)
			return false;

		if (willDecline || simulation.FindPerson(seenInviter) is { IsPushy: true } && Chance(0.8))
		{
			Log($"declines the invitation of {seenInviter}");
			Observer.NoteRefusal(this, seenInviter);
			Observer.NoteDeclinedInvitation(this, seenInviter);
			client.Cancel();
			(willDecline, nextActionTime, ignoredInvitationTime) = (false, Math.Max(nextActionTime, Now + RandomBetween(5, 30)), 0);
		}
		else if (simulation.FindPerson(seenInviter) is not { } inviter || inviter == Friend || WouldPlay(inviter)
			|| place == Place.Store && !inviter.IsPushy)
			StartSearch(SearchKind.AcceptInvitation, seenInviter);
		else
			return false;
		return true;
	}

	void StartSearch(SearchKind kind, string opponent = "")
	{
		if (IsSearching)
			Observer.NoteEndOfSearch(Search!);
		Log(kind switch
		{
			SearchKind.OtherOpponent => $"wants someone else than {opponent}",
			SearchKind.AcceptInvitation => $"accepts the invitation of {opponent}",
			SearchKind.Rematch => $"wants to play {opponent} again",
			_ => "presses \"Play\"",
		});
		Search = new(this, Now, kind, opponent, client.Inviter)
		{
			FriendCouldJoin = CanFriendCome,
			AreFewPlayersOnline = simulation.OnlineCount < 10,
			IsOnlyPlayerOnline = simulation.OnlineCount == 1,
		};
		(IsSearching, willDecline, plan, impatientAt, ignoredInvitationTime) = (true, false, Plan.Play, Now + RandomBetween(20, 80), 0);
		Observer.NoteSearch(Search);
		ChallengeMsg searchRequest = new()
		{
			Room = opponent,
			ChallengeType = kind == SearchKind.OtherOpponent ? ChallengeType.ChallengeNormal : ChallengeType.ChallengeNone,
		};
		if (client.IsSearching)
			client.ChangeSearch(searchRequest);
		else
			client.ClickPlay(searchRequest);
		// The friend agrees to play and presses "Play" a little later.
		if (kind == SearchKind.Play && Friend is { } friend && friend.Client.IsFree && friend.place == Place.Hub
			&& friend.plan != Plan.Rematch)
			(friend.plan, friend.nextActionTime) = (Plan.Play, Now + RandomBetween(0, Observer.LongestFriendDelay));
	}

	void UpdateSearch(OpponentSearch search)
	{
		Observer.MeasureHopelessWait(search);
		if (search.AwaitedOpponent != client.AwaitedOpponent || search.IsOpponentPlaying != client.IsOpponentPlaying)
		{
			(search.AwaitedOpponent, search.IsOpponentPlaying) = (client.AwaitedOpponent, client.IsOpponentPlaying);
			search.OffersOtherOpponent |= client.AwaitedOpponent.Length > 0;
			if (client.AwaitedOpponent.Length > 0)
				Log(client.IsOpponentPlaying
					? $"reads that {client.AwaitedOpponent} is still playing"
					: $"reads \"Waiting for {client.AwaitedOpponent}\"");
			Observer.NoteExplanation(search);
		}
		if (!client.IsSearching)
		{
			Log($"reads that {client.AbsentOpponent} isn't coming");
			Observer.NoteAbsence(search);
			IsSearching = false;
			if (IsPushy && repeatedRequests++ < 12)
			{
				lastOpponent = client.AbsentOpponent;
				StayInHub(Plan.Rematch, 1, 3);
			}
			// The client offers to find someone else.
			else if (!onlyWantsToPlay && Chance(0.6))
				StartSearch(SearchKind.OtherOpponent, client.AbsentOpponent);
			else
				StayInHub(2, 5);
		}
		else if (Friend is { } friend && client.Inviter == friend.Name && search.NamedOpponent != friend.Name
			&& search.AwaitedOpponent != friend.Name)
			AnswerInvitation();
		else if (Now > impatientAt && !onlyWantsToPlay)
		{
			if (client.AwaitedOpponent.Length > 0 && Chance(0.8))
				StartSearch(SearchKind.OtherOpponent, client.AwaitedOpponent);
			else
			{
				Log("cancels the search");
				Observer.NoteEndOfSearch(search);
				client.Cancel();
				(IsSearching, SeesInvitationsSince) = (false, Now);
				StayInHub(5, 60);
			}
		}
	}
}
