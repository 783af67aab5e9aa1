/*
 * Checks how the server pairs players: whom it invites, how long it waits, when a robot steps in,
 * and how friendship or leaving early changes that. Ana and Bob are registered before each test,
 * and more players join where needed. ClickPlay starts a search, Wait lets time pass, and
 * OpponentOf reads the outcome from the server's matches as a name, "a robot" or "nobody". Past
 * encounters come from PlayOneMatch, which really plays, or from MakeFriends, which enters them
 * directly. Most waits lie just before or just after a limit, so changing a time limit in the
 * server affects the numbers here.
 */
using Zt4Proto;

namespace Tests;

/// <summary>Tests whom players meet, how long they wait, and who can invite whom.</summary>
public sealed class MatchmakingTests : IDisposable
{
	readonly ServerUnderTest server = new();
	/// <summary>
	/// Not readonly, because tests replace them after a new login. Wait and PlayOneMatch then use
	/// the current connection.
	/// </summary>
	ServerClient ana, bob;

	public MatchmakingTests() => (ana, bob) = (Register("Ana"), Register("Bob"));

	public void Dispose() => server.Dispose();

	/// <summary>Registers a player who has finished the tutorial.</summary>
	ServerClient Register(string name)
	{
		var client = server.Register(name);
		// Without this progress the player would count as still being in the first lesson, and
		// nobody would wait for them.
		client.Send(new TutorialMsg { TutorialInfo = "0:27" });
		// Older clients don't request missed rewards.
		client.Send(new GainRewardMsg());
		return client;
	}

	void RegisterOthers(int count)
	{
		// The names run from the given count down to Guest1. Wait sends no heartbeats for these
		// players.
		for (; count > 0; count--)
			Register($"Guest{count}");
	}

	/// <summary>Presses "Play".</summary>
	/// <param name="opponent">The only opponent the player wants</param>
	/// <param name="unwanted">The opponent they don't want to wait for any longer</param>
	void ClickPlay(ServerClient client, uint stadium = 1, string opponent = "", string unwanted = "")
	{
		// Messages from before the search would otherwise be taken for its results.
		client.DiscardMessages();
		client.Send(new HandleStadiumsMsg { StadiumId = stadium });
		// Room carries the name in both cases, and ChallengeType tells whether that player is
		// wanted or to be avoided. Hence at most one of the two names may be given.
		client.Send(new ChallengeMsg
		{
			Room = opponent + unwanted,
			ChallengeType = unwanted.Length > 0 ? ChallengeType.ChallengeNormal : ChallengeType.ChallengeNone,
		});
		// One step is enough to pair two players who are both searching, so tests can check the
		// opponent right after the call.
		server.Step();
	}

	Server.Acquaintances Acquaintances => server.Host.World.Matches.Acquaintances;

	/// <summary>Lets time pass while both connections stay alive.</summary>
	void Wait(double seconds)
	{
		// The server drops a client that is silent for about half a minute, so heartbeats are sent
		// at least every five seconds. Wait(58), for example, makes eleven steps of five seconds
		// and one of three.
		for (; seconds > 0; seconds -= 5)
		{
			ana.Send(new HeartBeat());
			bob.Send(new HeartBeat());
			server.Wait(Math.Min(5, seconds));
		}
	}

	/// <summary>Ana plays Bob and wins, or Bob leaves after some shots.</summary>
	void PlayOneMatch(int shots = int.MaxValue, bool bobLeaves = true) => PlayOneMatch(ana, bob, shots, bobLeaves);

	void PlayOneMatch(ServerClient ana, ServerClient bob, int shots = int.MaxValue, bool bobLeaves = true)
	{
		var (anaName, bobName) = (NameOf(ana), NameOf(bob));
		// Players who have met name each other, which makes the match a choice. The first match
		// comes from an ordinary search and counts as chance.
		ClickPlay(ana, opponent: Acquaintances.HaveMet(ana.Id, bob.Id) ? bobName : "");
		ClickPlay(bob, opponent: Acquaintances.HaveMet(bob.Id, ana.Id) ? anaName : "");
		Assert.Equal(bobName, OpponentOf(ana));
		ana.Send(new PlayerIntroFinishedMsg());
		bob.Send(new PlayerIntroFinishedMsg());
		server.Step();
		// Without a limit the loop ends when Ana has won. With shots: 0 nobody shoots at all.
		for (var shot = 0; shot < shots && !ana.Has<YouWinMsg>(); shot++)
		{
			// The roles must be read before the messages are discarded, because StartShootingMsg
			// is what tells them apart.
			var (shooter, keeper) = ana.Has<StartShootingMsg>() ? (ana, bob) : (bob, ana);
			ana.DiscardMessages();
			bob.DiscardMessages();
			shooter.Send(TwoPlayerMatchTests.Shot);
			server.Wait(2);
			// The last permitted shot stays without a result, so the match is still running when
			// Bob leaves or the method returns.
			if (shot + 1 == shots)
				break;
			// Both report the same: a goal if Ana shoots, a miss if Bob does. That way Ana wins as
			// early as possible.
			keeper.Send(new KeepingResultMsg { IsGoal = shooter == ana });
			shooter.Send(new ShootingResultMsg { IsGoal = shooter == ana });
			server.Step();
			ana.Send(new SkipRoundResultAnimation());
			bob.Send(new SkipRoundResultAnimation());
			server.Step();
		}
		if (shots < int.MaxValue && bobLeaves)
			GiveUp(bob);
	}

	/// <summary>The two have chosen twice to play each other.</summary>
	void MakeFriends(ServerClient one, ServerClient other) => server.Change(one, _ =>
	{
		// Chosen matches make friends from the second one on, so the same match is recorded twice.
		Acquaintances.RecordMatch(one.Id, other.Id, byChoice: true);
		Acquaintances.RecordMatch(one.Id, other.Id, byChoice: true);
	});

	void GiveUp(ServerClient client)
	{
		// Choosing a stadium is something a client does outside a match, so the server takes it as
		// leaving the current one.
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
	}

	string NameOf(ServerClient client) => server.Host.World.Players[client.Id].Nickname;

	/// <summary>
	/// Without a match the answer is "nobody", which also covers a search that is still running.
	/// </summary>
	string OpponentOf(ServerClient client) =>
		server.Host.World.Matches.Of(client.Id) is { } match
			? match.Other(match.Side(client.Id)) is { IsRobot: false } person ? person.Profile.Nickname : "a robot"
			: "nobody";

	[Fact]
	public void Matchmaking_prefers_a_much_stronger_player_to_a_robot()
	{
		server.Change(bob, static player => (player.Fans, player.Matches.Played) = (200_000, 900));
		ClickPlay(ana);
		// Longer than the three seconds after which a robot would come if nobody were available.
		// Bob is in the hub, so Ana's search is still open when he presses "Play".
		server.Wait(3.5);
		ClickPlay(bob);

		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>Bob is the only other player online.</summary>
	[Theory]
	[InlineData("is in the first lesson")]
	[InlineData("plays the career")]
	[InlineData("has just declined")]
	[InlineData("has left the game open")]
	[InlineData("has begun a match")]
	public void A_robot_becomes_the_opponent_after_three_seconds_if_no_player_is_available(string situation)
	{
		// Each case makes Bob unavailable in its own way and leaves Ana without a match or search
		// of her own.
		switch (situation)
		{
			case "is in the first lesson":
				bob.Send(new TutorialMsg { TutorialInfo = "0:7" });
				break;
			case "plays the career":
				bob.Send(new PveStartGameMsg());
				break;
			case "has just declined":
				ClickPlay(ana);
				bob.Take<ChallengeMsg>();
				bob.Send(new CancelChallengeMsg());
				Wait(1);
				// Ends the search in which Bob declined, so the check below begins with a new one.
				ana.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
				break;
			case "has left the game open":
				// An invited player has a minute to answer, so Ana waits 58 seconds in vain and
				// has a robot after 64. After two ignored invitations the third search no longer
				// waits for Bob.
				for (var time = 0; time < 2; time++)
				{
					ClickPlay(ana);
					Wait(58);
					Assert.Equal("nobody", OpponentOf(ana));
					Wait(6);
					Assert.Equal("a robot", OpponentOf(ana));
					GiveUp(ana);
				}
				break;
			case "has begun a match":
				// Bob asks not to meet Ana, so he gets a robot within four seconds and is busy.
				ClickPlay(bob, unwanted: "Ana");
				Wait(4);
				break;
		}
		ClickPlay(ana);
		// Nobody after 2.5 seconds and a robot after 3.5 place the limit at about three seconds.
		Wait(2.5);
		Assert.Equal("nobody", OpponentOf(ana));
		Wait(1);
		Assert.Equal("a robot", OpponentOf(ana));
		if (situation != "has left the game open")
			return;

		// Once Bob returns to the hub, searches wait for him again.
		GiveUp(ana);
		bob.Send(new LeagueGroupMsg());
		ClickPlay(ana);
		Wait(10);
		Assert.Equal("nobody", OpponentOf(ana));
	}

	/// <param name="secondsBetweenVisits">How long Bob stays in each menu before he returns to the hub, in seconds</param>
	[Theory]
	[InlineData(20)]
	[InlineData(100)]
	public void Matchmaking_stops_waiting_for_players_who_ignore_invitations_while_they_browse_the_menus(int secondsBetweenVisits)
	{
		// Runs on through all three searches, so Bob's visits keep their rhythm. The third search
		// covers seconds 130 to 134, in which he doesn't return with either interval.
		var second = 0;
		// The first two searches wait out the full minute for Bob. After that he is no longer
		// expected, and a robot must come within five seconds.
		foreach (var longestWait in new[] { 65, 65, 5 })
		{
			ClickPlay(ana);
			for (var end = second + longestWait; second < end; second++)
			{
				// A visit to the hub makes Bob look available, although he never answers.
				if (second % secondsBetweenVisits == 0)
					bob.Send(new LeagueGroupMsg());
				Wait(1);
			}
			Assert.Equal("a robot", OpponentOf(ana));
			GiveUp(ana);
		}
	}

	/// <summary>Bob has walked away after a friendly match.</summary>
	[Fact]
	public void Players_who_ignore_two_rematch_requests_get_no_more_until_they_return()
	{
		server.StartFriendlyMatch(ana.Send, bob.Send);
		GiveUp(ana);
		bob.Send(new LeagueGroupMsg());
		// The first two requests reach Bob, the third is held back. His return to the hub
		// afterwards makes him reachable again.
		foreach (var isAsked in new[] { true, true, false })
			Assert.Equal(isAsked, IsAsked());
		bob.Send(new LeagueGroupMsg());
		Assert.True(IsAsked());

		bool IsAsked()
		{
			bob.DiscardMessages();
			ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
			// A little more than a minute, so that the request has gone unanswered before the next
			// one is sent.
			Wait(61);
			return bob.Has<InviteFightMsg>();
		}
	}

	[Fact]
	public void The_play_again_button_never_starts_a_match_against_a_different_opponent()
	{
		PlayOneMatch();
		var cem = Register("Cem");
		// Naming Bob restricts the search to him. Although Cem is searching too, Ana keeps
		// waiting, and Cem gets a robot.
		ClickPlay(ana, opponent: "Bob");
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		ClickPlay(cem);
		Wait(50);
		Assert.Equal(("nobody", "a robot"), (OpponentOf(ana), OpponentOf(cem)));
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));

		// Bob's client closes and starts again.
		GiveUp(bob);
		ClickPlay(ana, opponent: "Bob");
		bob.Pipe.Dispose();
		// Bob is away for ten seconds, which must not end Ana's search. After his login he is
		// invited again.
		Wait(10);
		bob = server.LoginAgain(bob);
		server.Wait(1);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		// The minute counts from Bob's return and not from Ana's click: 66 seconds after the click
		// she still waits, and 62 seconds after his login the search has ended.
		Wait(55);
		Assert.Equal("nobody", OpponentOf(ana));
		Wait(6);
		// The search for a particular opponent ends with a message that he is offline, not with a
		// robot.
		Assert.True(ana.Take<ChallengeCanceledMsg>().IsOppOffline);
		bob.Take<CancelChallengeMsg>();
		Assert.Equal("nobody", OpponentOf(ana));
	}

	[Fact]
	public void Matchmaking_waits_for_a_friend_to_finish_another_match_and_accept_the_invitation()
	{
		MakeFriends(ana, bob);
		var cem = Register("Cem");
		// Bob has to be in a match before Ana searches. Avoiding her leaves him with a robot, and
		// seven seconds are ample for that.
		ClickPlay(bob, unwanted: "Ana");
		Wait(7);
		ClickPlay(ana);
		// While Bob is busy, the ping level is Epl0. It becomes Epl5 when he is free and has been
		// invited.
		Assert.Equal(E_PING_LEVEL.Epl0, ana.Take<PushPlayerDataMsg>().Data.PingLevel);
		ClickPlay(cem);
		// Cem searches at the same time but isn't offered to Ana, who is waiting for her friend.
		Wait(100);
		Assert.Equal(("a robot", "nobody", "a robot"), (OpponentOf(bob), OpponentOf(ana), OpponentOf(cem)));

		bob.DiscardMessages();
		GiveUp(bob);
		// Bob's minute begins when he leaves his match, so after 55 seconds he can still accept.
		Wait(55);
		Assert.Equal(("Ana", E_PING_LEVEL.Epl5), (bob.Take<ChallengeMsg>().Room, ana.Take<PushPlayerDataMsg>().Data.PingLevel));
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Matchmaking_still_waits_for_a_friend_who_loses_the_connection_in_a_match()
	{
		MakeFriends(ana, bob);
		ClickPlay(bob, unwanted: "Ana");
		Wait(7);
		ClickPlay(ana);
		bob.Pipe.Dispose();
		// Bob is offline for 15 seconds in the middle of his match. Ana's search has to outlast
		// this and invite him after his login.
		Wait(15);
		bob = server.LoginAgain(bob);
		Wait(1);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>The connection of a computer that goes to sleep stays open.</summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Matchmaking_does_not_wait_for_a_friend_whose_computer_is_asleep(bool duringSearch)
	{
		MakeFriends(ana, bob);
		if (duringSearch)
			ClickPlay(ana);
		// Wait would send heartbeats for Bob as well, so time passes here with Ana's alone. After
		// 31 silent seconds Bob counts as absent although his connection is still open.
		for (var second = 0; second < 31; second++)
		{
			ana.Send(new HeartBeat());
			server.Wait(1);
		}
		if (!duringSearch)
			ClickPlay(ana);
		// Both orders lead to a robot: a running search gives Bob up, and a new one doesn't begin
		// to wait for him.
		server.Wait(4);
		Assert.Equal("a robot", OpponentOf(ana));
	}

	/// <summary>Players can pause a match against a robot, for example by switching to another window.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Matchmaking_stops_waiting_for_a_player_who_has_paused_their_match(bool areFriends)
	{
		if (areFriends)
			MakeFriends(ana, bob);
		ClickPlay(bob, unwanted: "Ana");
		Wait(7);
		// Matchmaking only waits for a stranger if their match is about to end.
		var match = server.Host.World.Matches.Of(bob.Id)!;
		// At 3:0 the match is all but over, which makes Ana wait even for a stranger.
		match.Home.ShotResults.AddRange([true, true, true]);
		match.Away.ShotResults.AddRange([false, false, false]);
		ClickPlay(ana);
		// Bob sends nothing but heartbeats, so his match stands still. Ana waits at first, but
		// within 140 seconds she gets a robot, friend or not.
		Wait(20);
		Assert.Equal(("a robot", "nobody"), (OpponentOf(bob), OpponentOf(ana)));
		Wait(120);
		Assert.Equal(("a robot", "a robot"), (OpponentOf(bob), OpponentOf(ana)));
	}

	/// <summary>The client shows the invitation only between levels, so another player may take the friend's place.</summary>
	[Theory]
	[InlineData("Bob")]
	[InlineData("Cem")]
	[InlineData("nobody")]
	public void A_friend_who_is_playing_career_mode_has_two_minutes_to_accept_a_match_invitation(string opponent)
	{
		MakeFriends(ana, bob);
		bob.Send(new PveStartGameMsg());
		ClickPlay(ana);
		// The pattern binds the profile so that one message gives both values. Ana's screen must
		// show Bob as not ready yet.
		Assert.Equal((false, E_PING_LEVEL.Epl0),
			(ana.Take<PushPlayerDataMsg>().Data is var profile && profile.IsOnline, profile.PingLevel));
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		// Just under the two minutes that a player in career mode gets. The last row goes on to
		// 125 seconds and finds the search ended, with Bob's name as the reason.
		Wait(115);
		Assert.Equal("nobody", OpponentOf(ana));

		if (opponent == "nobody")
		{
			Wait(10);
			Assert.Equal("Bob", ana.Take<ChallengeCanceledMsg>().Reason);
		}
		else
			ClickPlay(opponent == "Bob" ? bob : Register("Cem"));
		Assert.Equal(opponent, OpponentOf(ana));
	}

	[Fact]
	public void Asking_for_another_opponent_does_not_wait_longer_for_friends_than_for_strangers()
	{
		RegisterOthers(8);
		MakeFriends(ana, bob);
		// Nine others besides Ana are online and she rejects one of them, so she wants somebody
		// quickly. Eight seconds must be enough to get a robot, even with a friend in the hub.
		ClickPlay(ana, unwanted: "Guest1");
		Wait(8);
		Assert.Equal("a robot", OpponentOf(ana));
	}

	[Fact]
	public void If_one_friend_is_busy_another_friend_can_accept_the_match_invitation()
	{
		var cem = Register("Cem");
		MakeFriends(ana, cem);
		ClickPlay(bob, unwanted: "Ana");
		Wait(7);
		MakeFriends(ana, bob);
		// Bob's search may have invited Cem as well, and that invitation must not be mistaken for
		// Ana's.
		cem.DiscardMessages();
		ClickPlay(ana);
		// The screen names Bob, who is busy, while the invitation goes to Cem, who is free.
		// Whoever accepts first becomes the opponent.
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		Assert.Equal("Ana", cem.Take<ChallengeMsg>().Room);
		ClickPlay(cem, opponent: "Ana");
		Assert.Equal("Cem", OpponentOf(ana));
	}

	/// <summary>Older clients can't ask the player whether to invite the friend again.</summary>
	[Fact]
	public void With_an_older_client_a_robot_replaces_a_friend_who_declines()
	{
		MakeFriends(ana, bob);
		// Register sent GainRewardMsg on the previous connection. The new one hasn't sent it,
		// which marks the client as an older one.
		ana = server.LoginAgain(ana);
		ClickPlay(ana);
		bob.Send(new CancelChallengeMsg());
		Wait(5);
		Assert.Equal("a robot", OpponentOf(ana));
	}

	[Fact]
	public void Matchmaking_remembers_friends_after_a_server_restart()
	{
		MakeFriends(ana, bob);
		server.Restart();
		var (reconnectedAna, reconnectedBob) = (server.LoginAgain(ana), server.LoginAgain(bob));
		ClickPlay(reconnectedAna);
		// Longer than a robot would take for strangers who aren't expected, so the open search
		// shows that the friendship was loaded.
		server.Wait(7);
		Assert.Equal("Ana", reconnectedBob.Take<ChallengeMsg>().Room);
		Assert.Equal("nobody", OpponentOf(reconnectedAna));
		ClickPlay(reconnectedBob);
		Assert.Equal("Bob", OpponentOf(reconnectedAna));
	}

	[Theory]
	[InlineData("declines", 1, true)]
	[InlineData("wants somebody else", 3, true)]
	[InlineData("gives up", 2, true)]
	[InlineData("leaves before the first shot", 3, true)]
	[InlineData("goes to bed", 1, true)]
	[InlineData("goes to bed", 3, false)]
	public void Matchmaking_treats_players_as_friends_until_a_day_after_their_last_match_against_each_other(
		string situation, int times, bool areStillFriends)
	{
		MakeFriends(ana, bob);
		for (var time = 0; time < times; time++)
			switch (situation)
			{
				case "declines":
					ClickPlay(ana);
					bob.Send(new CancelChallengeMsg());
					Wait(5);
					// When a friend declines, the search ends and names him, so that the player
					// can decide what to do. No robot takes his place.
					Assert.Equal("Bob", ana.Take<ChallengeCanceledMsg>().Reason);
					Wait(60);
					break;
				case "wants somebody else":
					ClickPlay(ana);
					// The second search rejects Bob, so the invitation on his screen has to be
					// withdrawn.
					ClickPlay(ana, unwanted: "Bob");
					bob.Take<CancelChallengeMsg>();
					ana.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
					Wait(30);
					break;
				case "gives up" or "leaves before the first shot":
					PlayOneMatch(shots: situation == "gives up" ? 1 : 0);
					break;
				case "goes to bed":
					// One round leaves ten hours since the last match, and three make thirty,
					// which is more than the day a friendship lasts.
					server.Clock.Advance(10 * 3600);
					bob = server.LoginAgain(bob);
					bob.Send(new LeagueGroupMsg());
					ana.Send(new HeartBeat());
					break;
			}

		Assert.Equal(areStillFriends, Acquaintances.AreFriends(ana.Id, bob.Id));
		// Even when the friendship has ended, Bob can be invited and accept like any other player
		// in the hub.
		bob.DiscardMessages();
		ClickPlay(ana);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>A player who has played someone once must not be able to pester them.</summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_player_who_declines_two_invitations_is_not_invited_again_for_ten_minutes(bool isFriendlyMatch)
	{
		PlayOneMatch();
		// Bob tries every ten seconds, 54 times in nine minutes, but only two invitations get
		// through. The next two minutes pass the ten-minute limit, so at least one more must
		// arrive.
		Assert.Equal(2, InviteFor(seconds: 9 * 60));
		Assert.InRange(InviteFor(seconds: 2 * 60), 1, 2);

		int InviteFor(int seconds)
		{
			var invitationCount = 0;
			for (; seconds > 0; seconds -= 10)
			{
				ana.DiscardMessages();
				if (isFriendlyMatch)
					bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
				else
					ClickPlay(bob, opponent: "Ana");
				server.Step();
				// A search and a rematch request arrive as different messages, and each has its
				// own way of declining. Both count towards the same number.
				foreach (var message in ana.TakeAll())
					if (message is ChallengeMsg or InviteFightMsg { InviteFightGameState.FightPhase: InviteFightPhase.Invite })
					{
						invitationCount++;
						ana.Send(message is InviteFightMsg rematch
							? new InviteFightMsg
							{
								MessageId = rematch.MessageId,
								InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterGiveUp },
							}
							: new CancelChallengeMsg());
					}
				Wait(10);
			}
			return invitationCount;
		}
	}

	[Theory]
	[InlineData("plays her")]
	[InlineData("invites her")]
	public void A_friend_who_has_declined_twice_can_be_invited_again_as_soon_as_they_want_to_play(string friendAction)
	{
		MakeFriends(ana, bob);
		for (var time = 0; time < 2; time++)
		{
			// Two declined invitations are what normally stops further ones for ten minutes.
			ClickPlay(ana, opponent: "Bob");
			bob.Take<ChallengeMsg>();
			bob.Send(new CancelChallengeMsg());
			Wait(1);
		}
		// Bob's search sends Ana an invitation. That alone, or the match that follows if she
		// accepts, shows that he wants to play again.
		ClickPlay(bob);
		if (friendAction == "plays her")
			ClickPlay(ana);
		else
			ana.Take<ChallengeMsg>();
		// Ends a match if there is one. The cancellation that follows ends his search in the other
		// case.
		GiveUp(bob);
		bob.Send(new CancelChallengeMsg());
		Wait(1);

		bob.DiscardMessages();
		ClickPlay(ana, opponent: "Bob");
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
	}

	/// <summary>A player who starts one search after another can't send an invitation each time.</summary>
	[Fact]
	public void A_player_can_only_send_a_few_invitations_per_minute()
	{
		PlayOneMatch();
		ana.DiscardMessages();
		var invitationCount = 0;
		// Starts and cancels a search each second, sixty in total, of which about five may lead to
		// an invitation.
		for (var second = 0; second < 60; second++)
		{
			ClickPlay(bob, opponent: "Ana");
			bob.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
			Wait(1);
			invitationCount += ana.TakeAll().OfType<ChallengeMsg>().Count();
		}

		Assert.InRange(invitationCount, 4, 6);
	}

	/// <summary>The more players are online, the less time the invited ones have to answer.</summary>
	[Theory]
	[InlineData(0, "nobody")]
	[InlineData(7, "nobody")]
	[InlineData(8, "a robot")]
	public void Players_in_the_hub_are_invited_when_someone_searches_for_an_opponent(int otherPlayerCount, string expectedOpponent)
	{
		// Ana and Bob are online too, so the rows stand for 2, 9 and 10 players. With ten, the
		// wait ends between five and ten seconds.
		RegisterOthers(otherPlayerCount);
		ClickPlay(ana);
		var invitation = bob.Take<ChallengeMsg>();
		Assert.Equal("Ana", invitation.Room);
		if (otherPlayerCount > 0)
			Assert.Equal(ChallengeType.ChallengeNormal, invitation.ChallengeType);
		Wait(5);
		Assert.Equal("nobody", OpponentOf(ana));
		Wait(5);
		Assert.Equal(expectedOpponent, OpponentOf(ana));
	}

	[Fact]
	public void A_player_can_be_matched_with_an_opponent_whose_invitation_they_declined()
	{
		ClickPlay(ana);
		bob.Take<ChallengeMsg>();
		bob.Send(new CancelChallengeMsg());
		// The search goes on for a moment after the refusal, which gives Bob the chance to change
		// his mind.
		Wait(1);
		Assert.Equal("nobody", OpponentOf(ana));
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>
	/// On a busy server, pressing "Play again" doesn't make two players friends, because most players press it after every match.
	/// </summary>
	[Theory]
	[InlineData(1, 0, false)]
	[InlineData(0, 1, false)]
	[InlineData(0, 2, true)]
	[InlineData(1, 1, true)]
	[InlineData(2, 0, true)]
	[InlineData(2, 0, false, 8)]
	[InlineData(2, 0, false, 0, 3)]
	public void Two_players_become_friends_after_two_rematches_or_accepted_challenges(
		int rematches, int challenges, bool areFriends, int otherPlayerCount = 0, int shots = int.MaxValue)
	{
		RegisterOthers(otherPlayerCount);
		// The first match comes about by chance and doesn't count towards friendship, so the rows
		// count what follows it.
		PlayOneMatch();
		for (; rematches > 0; rematches--)
			PlayOneMatch(shots);
		for (; challenges > 0; challenges--)
		{
			server.StartFriendlyMatch(ana.Send, bob.Send);
			// With two challenges Bob leaves the first and Ana the second. If one of them left
			// both, further challenges would be blocked for that player.
			GiveUp(challenges == 1 ? ana : bob);
			Wait(5);
		}

		Assert.Equal(areFriends, Acquaintances.AreFriends(ana.Id, bob.Id));
	}

	/// <summary>Ana has just found another opponent, but her invitation is still on Bob's screen.</summary>
	[Fact]
	public void Accepting_an_outdated_invitation_starts_a_search_for_another_opponent()
	{
		var (cem, dan) = (Register("Cem"), Register("Dan"));
		ClickPlay(ana);
		ClickPlay(cem, opponent: "Ana");
		Assert.Equal("Cem", OpponentOf(ana));
		// Ana is already playing, so Bob's answer can't be met. Instead of failing, it must become
		// an ordinary search that Dan can join.
		ClickPlay(bob, opponent: "Ana");
		ClickPlay(dan);
		Assert.Equal("Dan", OpponentOf(bob));
	}

	[Fact]
	public void An_open_match_invitation_stays_valid_when_more_players_come_online()
	{
		ClickPlay(ana);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		// With ten players online, new invitations expire sooner, but the one already on Bob's
		// screen must still count.
		RegisterOthers(8);
		ClickPlay(bob, opponent: "Ana");
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>Two new players may have started together, and one of them needs longer to reach the first match.</summary>
	[Fact]
	public void With_two_players_online_the_invited_player_has_a_minute_to_accept_a_match()
	{
		ClickPlay(ana);
		// Still within the minute that an invited player has when hardly anyone is online.
		Wait(55);
		Assert.Equal(("Bob", E_PING_LEVEL.Epl5),
			(ana.Take<PushPlayerDataMsg>().Data is var profile ? profile.Nickname : "", profile.PingLevel));
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>The client shows "Bob isn't coming." if the server doesn't expect him any more.</summary>
	[Fact]
	public void The_screen_keeps_naming_an_invited_player_when_another_one_becomes_free()
	{
		var cem = Register("Cem");
		// Cem is busy with a robot when Ana searches, so Bob is the one she is told about.
		ClickPlay(cem, unwanted: "Ana");
		Wait(7);
		ClickPlay(ana);
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		GiveUp(cem);
		Wait(3);
		Assert.Equal("Ana", cem.Take<ChallengeMsg>().Room);
		// A message about a player who isn't online would make the client say that Bob isn't
		// coming. Inviting Cem as well must not cause one.
		Assert.DoesNotContain(ana.TakeAll().OfType<PushPlayerDataMsg>(), static message => !message.Data.IsOnline);
	}

	/// <summary>The screen names the awaited player and offers to find someone else.</summary>
	[Theory]
	[InlineData(3, "nobody")]
	[InlineData(8, "a robot")]
	public void Matchmaking_on_a_quiet_server_waits_for_players_who_are_finishing_a_match(int otherPlayerCount, string expectedOpponent)
	{
		// Three shots have been completed and the fourth is under way, so this match is close to
		// its end and worth waiting for.
		PlayOneMatch(shots: 4, bobLeaves: false);
		var cem = Register("Cem");
		// Cem is one of the other players, so the loop stops at one: 3 adds two guests. They are
		// registered without the tutorial progress that Register sends.
		for (; otherPlayerCount > 1; otherPlayerCount--)
			server.Register($"Guest{otherPlayerCount}");
		ClickPlay(cem);
		Wait(15);
		Assert.Equal(expectedOpponent, OpponentOf(cem));
		if (expectedOpponent != "nobody")
			return;

		Assert.Equal(E_PING_LEVEL.Epl0, cem.Take<PushPlayerDataMsg>().Data.PingLevel);
		// Bob leaves the match, so he and Ana are no longer busy. From then on Cem waits for an
		// answer between 20 and 30 seconds before a robot comes.
		GiveUp(bob);
		Wait(20);
		Assert.Equal("nobody", OpponentOf(cem));
		Wait(10);
		Assert.Equal("a robot", OpponentOf(cem));
	}

	[Fact]
	public void A_player_only_receives_a_few_invitations_from_strangers_per_minute()
	{
		var strangers = Enumerable.Range(1, 7).Select(number => Register($"Guest{number}")).ToArray();
		var invitationCount = 0;
		for (var second = 0; second < 60; second++)
		{
			// Seven players take turns, each searching every seventh second. What is measured is
			// therefore how much Bob may receive, not how much one player may send.
			var stranger = strangers[second % strangers.Length];
			ClickPlay(stranger);
			invitationCount += bob.TakeAll().OfType<ChallengeMsg>().Count();
			stranger.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
			Wait(1);
		}

		Assert.InRange(invitationCount, 4, 8);
	}

	[Fact]
	public void A_friends_invitation_replaces_the_invitation_of_a_stranger()
	{
		var cem = Register("Cem");
		MakeFriends(ana, bob);
		ClickPlay(cem);
		Assert.Equal("Cem", ana.Take<ChallengeMsg>().Room);
		ClickPlay(bob);
		Assert.Equal("Bob", ana.Take<ChallengeMsg>().Room);
		// Ana names nobody, so her click is the answer to the invitation shown last, although Cem
		// is searching as well.
		ClickPlay(ana);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Theory]
	[InlineData(true, 0)]
	[InlineData(true, 10)]
	[InlineData(false, 0)]
	[InlineData(false, 10)]
	public void Matchmaking_prefers_a_searching_stranger_to_a_past_opponent_who_is_not_searching(bool anaSearchesFirst, int seconds)
	{
		var cem = Register("Cem");
		// Ana and Cem have met, and Cem stays online without searching. That must not keep Ana
		// from Bob, whom she doesn't know.
		PlayOneMatch(ana, cem);
		Assert.True(Acquaintances.HaveMet(ana.Id, cem.Id));

		ClickPlay(anaSearchesFirst ? ana : bob);
		Wait(seconds);
		ClickPlay(anaSearchesFirst ? bob : ana);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void A_player_who_waits_for_a_friend_is_not_matched_with_strangers()
	{
		var cem = Register("Cem");
		MakeFriends(ana, bob);
		ClickPlay(bob, unwanted: "Ana");
		Wait(7);
		ClickPlay(cem);
		// Cem and Ana are now both searching, but Ana's place is kept for Bob until he has
		// finished with the robot.
		ClickPlay(ana);
		Assert.Equal(("a robot", "nobody"), (OpponentOf(bob), OpponentOf(ana)));

		GiveUp(bob);
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void A_player_who_returns_during_a_friendly_match_learns_that_the_opponent_has_given_up()
	{
		server.StartFriendlyMatch(ana.Send, bob.Send);
		ana.Send(new PlayerIntroFinishedMsg());
		bob.Send(new PlayerIntroFinishedMsg());
		server.Step();
		// The server picks the first shooter, so the test asks it who plays which role.
		var (shooter, keeper) = server.Host.World.Matches.Of(ana.Id)!.Shooter.Id == ana.Id ? (ana, bob) : (bob, ana);
		shooter.Send(TwoPlayerMatchTests.Shot);
		server.Step();
		// The connection breaks while the ball is in the air and before any result has been
		// reported.
		shooter.Pipe.Dispose();
		server.Step();

		var reconnected = server.LoginAgain(shooter);
		reconnected.Send(new PlayerIntroFinishedMsg());
		server.Step();
		// The keeper leaves after the other player is back, so the returning client must hear of
		// it on its new connection.
		keeper.Send(new HandleStadiumsMsg { StadiumId = 1 });

		reconnected.Take<OppCancelGame>();
	}

	[Fact]
	public void Friends_who_challenge_each_other_at_the_same_time_are_matched()
	{
		MakeFriends(ana, bob);
		foreach (var client in new[] { ana, bob })
		{
			client.Send(new LeagueGroupMsg());
			// Without ResponseUserId this is an open challenge. Bob's is posted while Ana's is
			// still open, and the server should bring the two together.
			client.Send(new InviteFightMsg { RoundCount = 1 });
			server.Step();
		}
		// The latest message is the server's question whether Ana accepts Bob. Her answer is a
		// copy of it with another phase, so it keeps the id that links the two.
		var question = ana.TakeAll().OfType<InviteFightMsg>().Last();
		ana.Send(new InviteFightMsg(question) { InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterConfirmed } });
		server.Step();
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void An_accepted_invitation_starts_the_match_in_the_cheaper_of_the_two_selected_stadiums()
	{
		// Gives both players access to stadium 2 and the coins for it. Otherwise Ana's search
		// there would be refused.
		foreach (var client in new[] { ana, bob })
			server.Change(client, static player => (player.Stadium, player.Coins) = (2, 5000));
		ClickPlay(ana, stadium: 2);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		ClickPlay(bob, opponent: "Ana");
		Assert.Equal(1u, server.Host.World.Matches.Of(ana.Id)!.Terms.Stadium.Id);
		// Ana had chosen stadium 2, so her client has to be told that the match takes place in
		// stadium 1.
		Assert.Equal(1u, ana.Take<HandleStadiumsMsg>().StadiumId);
	}

	/// <summary>If the invitation on the screen ends, the previous one appears again.</summary>
	[Fact]
	public void Clicking_the_play_button_accepts_the_invitation_that_is_currently_shown()
	{
		var cem = Register("Cem");
		// Bob must have met both Ana and Cem, so that both can ask for him by name.
		PlayOneMatch();
		PlayOneMatch(bob, cem);
		ClickPlay(ana, opponent: "Bob");
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		ClickPlay(cem, opponent: "Bob");
		Assert.Equal("Cem", bob.Take<ChallengeMsg>().Room);
		cem.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);

		// Cem is searching again, but without naming Bob. Bob's click must still go to Ana, whose
		// invitation is on his screen.
		ClickPlay(cem);
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Theory]
	[InlineData("has changed his mind")]
	[InlineData("has only met her by chance")]
	public void A_player_can_post_a_challenge_while_another_players_challenge_is_open(string situation)
	{
		// One match, by choice or by chance, isn't enough for friendship, so the two challenges
		// aren't simply joined.
		Acquaintances.RecordMatch(ana.Id, bob.Id, byChoice: situation == "has changed his mind");
		ana.Send(new InviteFightMsg { RoundCount = 1 });
		server.Step();
		var anaChallenge = bob.Take<InviteFightMsg>();
		if (situation == "has changed his mind")
			foreach (var phase in new[] { InviteFightPhase.RequestFight, InviteFightPhase.InviterGiveUp })
			{
				// Bob first asks to accept Ana's challenge and then backs out, which must leave
				// him free to post his own.
				bob.Send(new InviteFightMsg { MessageId = anaChallenge.MessageId, InviteFightGameState = new() { FightPhase = phase } });
				server.Step();
			}
		bob.Send(new InviteFightMsg { RoundCount = 3 });
		server.Step();

		Assert.Contains(server.Host.World.Invites.LatestChallenges(club: 0), invite => invite.InviterId == bob.Id);
	}

	[Fact]
	public void Asking_for_another_opponent_after_the_match_has_started_does_not_end_the_match()
	{
		PlayOneMatch();
		ClickPlay(ana, opponent: "Bob");
		ClickPlay(bob, opponent: "Ana");
		// This can happen if the player presses the button just before the match appears. The
		// server has to ignore it instead of treating it as leaving.
		ana.Send(new ChallengeMsg { Room = "Bob", ChallengeType = ChallengeType.ChallengeNormal });
		server.Step();

		Assert.Equal("Bob", OpponentOf(ana));
		Assert.False(ana.Has<YouLoseMsg>());
	}

	/// <summary>
	/// Players can only post a few challenges, and a match that the opponent leaves uses one up. Leaving once has no consequences.
	/// </summary>
	[Theory]
	[InlineData(0)]
	[InlineData(1)]
	public void A_player_who_leaves_two_friendly_matches_cannot_accept_challenges_for_a_while(int shots)
	{
		// The author changes each time, so what adds up is Bob's leaving and not something between
		// two particular players.
		foreach (var author in new[] { ana, Register("Cem") })
		{
			AcceptChallenge(author);
			Assert.Equal(NameOf(author), OpponentOf(bob));
			foreach (var client in new[] { author, bob })
				client.Send(new PlayerIntroFinishedMsg());
			server.Step();
			// The shooter is whoever has been told to shoot. Leaving counts both before the first
			// shot and after it.
			if (shots > 0)
				(author.Has<StartShootingMsg>() ? author : bob).Send(TwoPlayerMatchTests.Shot);
			GiveUp(bob);
			Wait(1);
		}

		AcceptChallenge(Register("Dan"));
		Assert.Equal("nobody", OpponentOf(bob));
		// The block ends within about a minute. Eva is a new author, whose challenge hasn't been
		// refused before.
		Wait(61);
		AcceptChallenge(Register("Eva"));
		Assert.Equal("Eva", OpponentOf(bob));

		void AcceptChallenge(ServerClient author) => server.StartFriendlyMatch(author.Send, bob.Send);
	}

	[Fact]
	public void Players_who_repeatedly_leave_matches_early_are_not_matched_with_strangers_for_a_while()
	{
		var cem = Register("Cem");
		// Leaving once has no effect, so Cem still meets Bob. After the second and third time he
		// doesn't, and 120 seconds after the third time he does again.
		foreach (var pause in new[] { 0, 60, 120 })
		{
			PlayOneMatch(shots: 0);
			ClickPlay(cem);
			ClickPlay(bob);
			Assert.Equal(pause == 0 ? "Bob" : "nobody", OpponentOf(cem));
			if (pause == 0)
				GiveUp(cem);
			// Both searches must end here, or they would still be open in the next round.
			cem.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
			bob.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);

			Wait(pause);
		}
		ClickPlay(cem);
		ClickPlay(bob);
		Assert.Equal("Bob", OpponentOf(cem));
	}

	[Theory]
	[InlineData(true, "Bob")]
	[InlineData(false, "nobody")]
	public void A_player_who_often_leaves_matches_can_still_be_invited_directly(bool otherPlayerInvites, string expectedOpponent)
	{
		PlayOneMatch(shots: 0);
		PlayOneMatch(shots: 0);
		Assert.True(Acquaintances.IsLeaver(bob.Id));

		ClickPlay(otherPlayerInvites ? ana : bob, opponent: otherPlayerInvites ? "Bob" : "Ana");
		// An invitation that comes from Ana works even for a leaver. If Bob asks for her himself,
		// her ordinary search must not lead to him.
		ClickPlay(otherPlayerInvites ? bob : ana);
		Assert.Equal(expectedOpponent, OpponentOf(ana));
	}

	[Fact]
	public void Leaving_a_match_is_not_penalised_if_the_opponent_is_disconnected()
	{
		for (var match = 0; match < 3; match++)
		{
			ClickPlay(ana);
			ClickPlay(bob);
			Assert.Equal("Bob", OpponentOf(ana));
			// Ana is gone before Bob leaves, so he isn't to blame. Three rounds are more than the
			// two that would make him a leaver.
			ana.Pipe.Dispose();
			server.Step();
			GiveUp(bob);
			ana = server.LoginAgain(ana);
		}

		Assert.False(Acquaintances.IsLeaver(bob.Id));
	}

	/// <summary>Friends meet at the lower stadium immediately. On a busy server, strangers only do so to avoid a robot.</summary>
	[Theory]
	[InlineData(false, 0, "Ana")]
	[InlineData(false, 8, "nobody")]
	[InlineData(true, 8, "Ana")]
	public void Players_who_selected_different_stadiums_can_be_matched(bool areFriends, int otherPlayerCount, string expectedOpponent)
	{
		if (areFriends)
			MakeFriends(ana, bob);
		RegisterOthers(otherPlayerCount);
		// Ana needs access to stadium 2 and coins for it, while Bob searches in stadium 1. If they
		// are paired, Ana has to come down to his stadium.
		server.Change(ana, static player => (player.Stadium, player.Coins) = (2, 5000));
		ClickPlay(ana, stadium: 2);
		ClickPlay(bob);
		Assert.Equal(expectedOpponent, OpponentOf(bob));
		if (expectedOpponent == "Ana")
			Assert.Equal((1u, 1u), (ana.Take<HandleStadiumsMsg>().StadiumId, server.Host.World.Matches.Of(ana.Id)!.Terms.Stadium.Id));
	}

	/// <summary>A player who could answer later would first see how the next shot goes.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_proposal_to_raise_the_stake_expires_when_the_next_shot_starts(bool isAnsweredInTime)
	{
		foreach (var client in new[] { ana, bob })
		{
			server.Change(client, static player => (player.Stadium, player.Coins) = (2, 5000));
			ClickPlay(client, stadium: 2);
		}
		ana.Send(new PlayerIntroFinishedMsg());
		bob.Send(new PlayerIntroFinishedMsg());
		server.Step();
		// Read after the match has started, so a later drop can come only from the raised stake.
		var coins = server.Host.World.Players[bob.Id].Coins;
		ana.Send(new RaiseMoneyMsg());
		bob.Take<RaiseMoneyMsg>();
		if (!isAnsweredInTime)
		{
			(ana.Has<StartShootingMsg>() ? ana : bob).Send(TwoPlayerMatchTests.Shot);
			// Ana's result has to be a refusal, so the right side is evaluated too, and both
			// messages are taken. Any RaiseResultMsg found later is therefore a new one.
			Assert.False(ana.Take<RaiseResultMsg>().Succeeded || bob.Take<RaiseResultMsg>().Succeeded);
		}
		// In the late case the proposal has already expired. The answer must then reach nobody and
		// cost nothing.
		bob.Send(new RaiseResultMsg { Succeeded = true });
		server.Step();

		Assert.Equal(isAnsweredInTime, ana.Has<RaiseResultMsg>());
		Assert.Equal(isAnsweredInTime, server.Host.World.Players[bob.Id].Coins < coins);
	}

	[Theory]
	[InlineData(int.MaxValue, 1)]
	[InlineData(1, 0)]
	public void Abandoned_matches_do_not_count_towards_the_next_player_level(int shots, int expectedMatches)
	{
		// Ana wins in both rows, but in the second one because Bob leaves at the first shot. Such
		// a win doesn't count towards the next level.
		PlayOneMatch(shots);
		ana.Take<YouWinMsg>();

		Assert.Equal((1, expectedMatches), (server.Host.World.Players[ana.Id].Level, server.Host.World.Players[ana.Id].LevelMatches));
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_rematch_does_not_count_towards_the_limit_for_challenges(bool hasSeenRequest)
	{
		PlayOneMatch();
		var cem = Register("Cem");
		cem.DiscardMessages();
		bob.DiscardMessages();
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		if (hasSeenRequest)
			Assert.Equal(ana.Id, bob.Take<InviteFightMsg>().InviterId);
		// A request to a particular player must neither start a match by itself nor be shown to
		// others, as an open challenge would be.
		Assert.False(ana.Has<StartInviteMatch>() || cem.Has<InviteFightMsg>());
		// Bob sends the same request in the other direction, which counts as his acceptance
		// whether or not he has seen Ana's.
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });

		ana.Take<StartInviteMatch>();
		bob.Take<StartInviteMatch>();
		Assert.Equal(0, server.Host.World.Players[ana.Id].UsedInvites + server.Host.World.Players[bob.Id].UsedInvites);
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Clicking_the_play_button_accepts_a_friends_rematch_request(bool bobSearchesFirst)
	{
		MakeFriends(ana, bob);
		if (bobSearchesFirst)
			ClickPlay(bob);
		// The request has to meet Bob's wish to play in either order, whether his search is
		// already running or begins later.
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		server.Step();
		if (!bobSearchesFirst)
			ClickPlay(bob);

		Assert.Equal(("Bob", "Ana"), (OpponentOf(ana), OpponentOf(bob)));
	}

	/// <summary>Neither a search nor a running match is interrupted by someone who wants a friendly rematch.</summary>
	[Fact]
	public void Clicking_the_play_button_does_not_accept_a_strangers_rematch_request()
	{
		PlayOneMatch();
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		server.Step();
		ClickPlay(ana);
		// They have met once, by chance, so they aren't friends. Ana's click must start a search
		// of her own and leave the request unanswered.
		Assert.Equal("nobody", OpponentOf(ana));

		var cem = Register("Cem");
		ClickPlay(cem);
		Assert.Equal("Cem", OpponentOf(ana));
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		// Both now ask for each other, which would normally start a match. Ana's running match
		// with Cem has to take precedence.
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		server.Step();
		Assert.Equal(("Cem", "nobody"), (OpponentOf(ana), OpponentOf(bob)));
	}
}
