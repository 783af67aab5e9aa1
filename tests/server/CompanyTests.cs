/*
 * Drives a test server through two registered clients, Ana and Bob, and checks whom a press on
 * Play, a call or an invitation brings together. A test first makes a relation between them
 * (strangers, met by chance, friends), sends messages through Play or directly, lets the server's
 * time run, and then reads the outcome from the messages a client has received or from the
 * server's world. The server and the two client fields are shared by the helpers. Order matters:
 * Play drops what its client has received so far, so a test has to look at earlier messages before
 * it calls Play for that client again.
 */
using Zt4Proto;

namespace Tests;

/// <summary>Who wants to meet, meets.</summary>
public sealed class CompanyTests : IDisposable
{
	/// <summary>
	/// xUnit builds a new instance of the class for each test case, so no case sees the players or
	/// friendships of another.
	/// </summary>
	readonly ServerUnderTest server = new();
	/// <summary>
	/// Not readonly: a test that logs somebody in again puts the new client here, and Wait and the
	/// other helpers then speak through the new link.
	/// </summary>
	ServerClient ana, bob;

	public CompanyTests() => (ana, bob) = (server.Register("Ana"), server.Register("Bob"));

	public void Dispose() => server.Dispose();

	/// <param name="friend">whom he wants to play again</param>
	/// <param name="not">for whom he does not want to wait any more</param>
	void Play(ServerClient client, uint stadium = 1, string friend = "", string not = "")
	{
		// Whatever is read from this client afterwards has come because of this press or later.
		client.Forget();
		client.Send(new HandleStadiumsMsg { StadiumId = stadium });
		// The two names are simply joined, so a caller gives at most one of them. Play(bob, not:
		// "Ana") sends Room "Ana" with ChallengeNormal, Play(ana, friend: "Bob") sends Room "Bob"
		// with ChallengeNone, and a plain Play sends an empty Room with ChallengeNone.
		client.Send(new ChallengeMsg { Room = friend + not, ChallengeType = not.Length > 0 ? ChallengeType.ChallengeNormal : ChallengeType.ChallengeNone });
		server.Step();
	}

	/// <summary>
	/// Looked up at each use, so that it belongs to the world the server has at that moment.
	/// </summary>
	Server.Acquaintances Acquaintances => server.Host.World.Matches.Acquaintances;

	/// <summary>Time passes, and everybody gives signs of life.</summary>
	void Wait(double seconds)
	{
		// Time goes in pieces of at most five seconds, with a heartbeat from both before each:
		// Wait(51) makes ten pieces of 5 and one of 1, Wait(0) does nothing. Cem and the guests
		// send none here.
		for (; seconds > 0; seconds -= 5)
		{
			ana.Send(new HeartBeat());
			bob.Send(new HeartBeat());
			server.Wait(Math.Min(5, seconds));
		}
	}

	/// <summary>Ana meets Bob and wins, or Bob gives up after the first shot, or before it.</summary>
	void PlayOneMatch(int shots = int.MaxValue) => PlayOneMatch(ana, bob, shots);

	/// <summary>
	/// The parameters hide the fields of the same names: in PlayOneMatch(bob, cem) it is Bob who
	/// plays the part of "ana" and wins. Left at int.MaxValue, shots lets the match run to its end.
	/// </summary>
	void PlayOneMatch(ServerClient ana, ServerClient bob, int shots = int.MaxValue)
	{
		var (one, other) = (NameOf(ana), NameOf(bob));
		// Who has met the other asks for him by name, strangers press Play without one. It is
		// looked up for each side on its own, just before that side presses.
		Play(ana, friend: Acquaintances.HaveMet(ana.Id, bob.Id) ? other : "");
		Play(bob, friend: Acquaintances.HaveMet(bob.Id, ana.Id) ? one : "");
		Assert.Equal(other, OpponentOf(ana));
		ana.Send(new PlayerIntroFinishedMsg());
		bob.Send(new PlayerIntroFinishedMsg());
		server.Step();
		for (var shot = 0; shot < shots && !ana.Has<YouWinMsg>(); shot++)
		{
			// Has to be read before both forget their messages below, because StartShootingMsg is
			// what tells whose turn it is.
			var (shooter, keeper) = ana.Has<StartShootingMsg>() ? (ana, bob) : (bob, ana);
			ana.Forget();
			bob.Forget();
			shooter.Send(DuelTests.Shot);
			server.Wait(2);
			// With shots: 1 this leaves while the ball has been shot but neither side has told how
			// it ended.
			if (shot + 1 == shots)
				break;
			// Both sides tell the same story: a goal when Ana shoots, none when Bob does. So she
			// is ahead as the rounds go on, until YouWinMsg ends the loop.
			keeper.Send(new KeepingResultMsg { IsGoal = shooter == ana });
			shooter.Send(new ShootingResultMsg { IsGoal = shooter == ana });
			server.Step();
			ana.Send(new SkipRoundResultAnimation());
			bob.Send(new SkipRoundResultAnimation());
			server.Step();
		}
		// With shots: 0 the loop has not run at all, and Bob goes before the first ball.
		if (shots < int.MaxValue)
			GiveUp(bob);
	}

	/// <summary>One of them has taken up the other one's challenge.</summary>
	void Befriend(ServerClient one, ServerClient other) => server.Change(one, _ => Acquaintances.Meet(one.Id, other.Id, asFriends: true));

	/// <summary>
	/// Leaving is done by choosing a stadium, the same message with which Play begins. So a Play in
	/// the middle of a match gives that match up as well.
	/// </summary>
	void GiveUp(ServerClient client)
	{
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
	}

	string NameOf(ServerClient client) => server.Host.World.Players[client.Id].Nickname;

	/// <summary>
	/// Asks the server's world, not the messages, and has three answers: "nobody" without a match,
	/// the nickname of a person, and "a robot" for the rest.
	/// </summary>
	string OpponentOf(ServerClient client) =>
		server.Host.World.Matches.Of(client.Id) is { } match ? match.Other(match.Side(client.Id)) is { IsRobot: false } person ? person.Card.Nickname : "a robot" : "nobody";

	[Fact]
	public void A_free_person_comes_before_any_robot_however_unlike()
	{
		// Bob gets 200,000 fans and 900 matches, Ana stays as new as she registered. If likeness
		// decided, these two would not be put together.
		server.Change(bob, static player => (player.Fans, player.Matches.Played) = (200_000, 900));
		Play(ana);
		// After 3.5 seconds Ana must still be without a robot, or Bob would come too late.
		server.Wait(3.5);
		Play(bob);

		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Who_wants_to_play_again_meets_that_person_or_nobody()
	{
		PlayOneMatch();
		var cem = server.Register("Cem");
		// Bob has not pressed anything, yet Ana is shown his card and he gets a call with her
		// name.
		Play(ana, friend: "Bob");
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		Play(cem);
		// In the same 50 seconds Cem is given a robot and not Ana, although both are looking: she
		// has asked for Bob and stays reserved for him.
		Wait(50);
		Assert.Equal(("nobody", "a robot"), (OpponentOf(ana), OpponentOf(cem)));
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));

		// His game ends, and he starts it again.
		GiveUp(bob);
		Play(ana, friend: "Bob");
		// Bob's link breaks while Ana's call to him is open. After the new login he must hear of
		// it again, although the first call went to the old link.
		bob.Pipe.Dispose();
		Wait(10);
		bob = server.LoginAgain(bob);
		server.Wait(1);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		// Together with the 10 and 1 seconds before, 62 have passed since Ana named Bob. Now her
		// call is withdrawn on both sides, and she is left with nobody instead of a robot.
		Wait(51);
		Assert.True(ana.Take<ChallengeCanceledMsg>().IsOppOffline);
		bob.Take<CancelChallengeMsg>();
		Assert.Equal("nobody", OpponentOf(ana));
	}

	/// <summary>He waits for the end of her match, and then a minute. Who plays the career is left in peace.</summary>
	[Fact]
	public void Play_waits_for_a_friend()
	{
		Befriend(ana, bob);
		var cem = server.Register("Cem");
		// Bob does not want to wait for Ana, so four seconds are enough to put him into a match
		// with a robot before she presses Play.
		Play(bob, not: "Ana");
		Wait(4);
		Play(ana);
		// The ping level on the card tells whether the friend can come: Epl0 while he still plays,
		// Epl5 further down once his match is over.
		Assert.Equal(E_PING_LEVEL.Epl0, ana.Take<PushPlayerDataMsg>().Data.PingLevel);
		Play(cem);
		Wait(100);
		Assert.Equal(("a robot", "nobody", "a robot"), (OpponentOf(bob), OpponentOf(ana), OpponentOf(cem)));

		// Ensures that the call read below is one that reached him after his match.
		bob.Forget();
		GiveUp(bob);
		// After 100 seconds of waiting for the end of his match, her time starts anew: 55 seconds
		// later she has not been turned away.
		Wait(55);
		Assert.Equal(("Ana", E_PING_LEVEL.Epl5), (bob.Take<ChallengeMsg>().Room, ana.Take<PushPlayerDataMsg>().Data.PingLevel));
		// From here Bob is in the career. Ana is told within two seconds that he will not come,
		// and when she presses Play again she gets a robot and he no call.
		bob.Send(new PveStartGameMsg());
		Wait(2);
		Assert.True(ana.Take<ChallengeCanceledMsg>().IsOppOffline);
		GiveUp(cem);
		bob.Forget();
		Play(ana);
		Wait(26);
		Assert.Equal(("a robot", false), (OpponentOf(ana), bob.Has<ChallengeMsg>()));
	}


	[Fact]
	public void While_one_friend_plays_another_one_may_come()
	{
		var cem = server.Register("Cem");
		Befriend(ana, cem);
		Play(bob, not: "Ana");
		Wait(4);
		// They become friends only now that Bob is in his match, so that Ana finds one friend busy
		// and the other free.
		Befriend(ana, bob);
		Play(ana);
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		// Ana sees Bob's card, as she waits for him, but the free friend is called too and gets
		// her by answering.
		Assert.Equal("Ana", cem.Take<ChallengeMsg>().Room);
		Play(cem, friend: "Ana");
		Assert.Equal("Cem", OpponentOf(ana));
	}


	[Fact]
	public void Friendship_outlives_the_server()
	{
		Befriend(ana, bob);
		server.Restart();
		var (again, other) = (server.LoginAgain(ana), server.LoginAgain(bob));
		Play(again);
		// Not the helper Wait: that would send heartbeats through the clients from before the
		// restart, which the two fields still hold.
		server.Wait(7);
		Assert.Equal("Ana", other.Take<ChallengeMsg>().Room);
		Assert.Equal("nobody", OpponentOf(again));
		Play(other);
		Assert.Equal("Bob", OpponentOf(again));
	}

	/// <summary>
	/// Each row repeats one kind of rebuff or absence some times and says whether the friendship is
	/// still there. Refusals and broken matches must not end it, only time may.
	/// </summary>
	[Theory]
	[InlineData("says no", 3, true)]
	[InlineData("wants somebody else", 3, true)]
	[InlineData("gives up", 2, true)]
	[InlineData("leaves before the first ball", 3, true)]
	[InlineData("goes to bed", 1, true)]
	[InlineData("goes to bed", 3, false)]
	public void Friendship_ends_a_day_after_the_last_match_and_not_before(string does, int times, bool lasts)
	{
		Befriend(ana, bob);
		for (var time = 0; time < times; time++)
			switch (does)
			{
				case "says no":
					Play(ana);
					bob.Send(new CancelChallengeMsg());
					server.Step();
					Assert.True(ana.Take<ChallengeCanceledMsg>().IsOppOffline);
					Wait(30);
					break;
				case "wants somebody else":
					Play(ana);
					// The second press names Bob as unwanted, which takes back the call of the
					// first. Hence the CancelChallengeMsg that he must find.
					Play(ana, not: "Bob");
					bob.Take<CancelChallengeMsg>();
					ana.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
					Wait(30);
					break;
				case "gives up" or "leaves before the first ball":
					PlayOneMatch(shots: does == "gives up" ? 1 : 0);
					break;
				case "goes to bed":
					// Ten hours a time: once makes 10 and is within a day, three times make 30 and
					// are beyond it.
					server.Clock.Advance(10 * 3600);
					bob = server.LoginAgain(bob);
					ana.Send(new HeartBeat());
					break;
			}

		Assert.Equal(lasts, Acquaintances.AreFriends(ana.Id, bob.Id));
		// This holds for the ended friendship too: they have still met, so a call reaches Bob and
		// brings them together.
		bob.Forget();
		Play(ana);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>To play somebody once is no right to ring him all the time.</summary>
	[Fact]
	public void Who_calls_again_and_again_is_heard_only_so_often()
	{
		PlayOneMatch();
		ana.Forget();
		var heard = 0;
		for (var second = 0; second < 60; second++)
		{
			Play(bob, friend: "Ana");
			ana.Send(new CancelChallengeMsg());
			Wait(1);
			heard += ana.TakeAll().OfType<ChallengeMsg>().Count();
		}

		// Sixty calls in sixty seconds, and 4 to 6 get through, that is one in 10 to 15 seconds.
		// The range leaves room for where the first one falls.
		Assert.InRange(heard, 4, 6);
	}


	/// <summary>On the telephone they never press at the same moment.</summary>
	[Theory]
	[InlineData(0, true)]
	[InlineData(8, false)]
	public void Where_few_are_online_who_is_free_hears_that_somebody_looks_for_an_opponent(int others, bool hears)
	{
		for (; others > 0; others--)
			server.Register($"Guest{others}");
		bob.Send(new TutorialMsg { TutorialInfo = "0:27" });
		Play(ana);
		Wait(11);
		// With just the two of them Bob is called and Ana goes on waiting. With eight guests more,
		// she has a robot within the 11 seconds and he hears nothing.
		Assert.Equal((hears, hears ? "nobody" : "a robot"), (bob.Has<ChallengeMsg>(), OpponentOf(ana)));
		if (!hears)
			return;

		// "is var call" matches whatever it is given. It only gives the message a name, so that
		// both its fields can be compared in one expression.
		Assert.Equal(("Ana", ChallengeType.ChallengeNormal), (bob.Take<ChallengeMsg>() is var call ? call.Room : "", call.ChallengeType));
		// He does not want to, and then he does.
		bob.Send(new CancelChallengeMsg());
		// His refusal must not end her search, or his change of mind would find nobody.
		Wait(0.5);
		Assert.Equal("nobody", OpponentOf(ana));
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>Two strangers have only met by chance, though both have pressed "Play again".</summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Only_a_challenge_makes_friends(bool isChallenge)
	{
		// One friendly match is enough to make friends, while two ordinary ones, the second by
		// name on both sides, are not.
		if (isChallenge)
			server.PlayFriendly(ana.Send, bob.Send);
		else
		{
			PlayOneMatch();
			PlayOneMatch();
		}

		Assert.Equal(isChallenge, Acquaintances.AreFriends(ana.Id, bob.Id));
	}


	/// <summary>He has heard the call while few were there.</summary>
	[Fact]
	public void Who_answers_is_welcome_though_many_have_come_meanwhile()
	{
		bob.Send(new TutorialMsg { TutorialInfo = "0:27" });
		Play(ana);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		// They come after the call. Had they been there before it, Bob might not have been called
		// at all, and what counts here is that his answer keeps its worth.
		for (var others = 8; others > 0; others--)
			server.Register($"Guest{others}");
		Play(bob, friend: "Ana");
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>Two have begun together, and each has a lesson and some pages before the first match.</summary>
	[Fact]
	public void In_his_very_first_match_one_waits_for_who_is_new_too()
	{
		Play(ana);
		// Neither has played yet. For 45 seconds Ana is kept for Bob, whose card she sees, and is
		// not given to a robot.
		Wait(45);
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}


	/// <summary>She reads for whom, and can go on at once. Who does not answer then has something else to do.</summary>
	[Theory]
	[InlineData(0, "nobody")]
	[InlineData(8, "a robot")]
	public void Only_where_few_are_online_one_waits_for_the_end_of_a_match_of_a_stranger(int others, string opponent)
	{
		for (; others > 0; others--)
			server.Register($"Guest{others}");
		Play(bob, not: "Ana");
		Wait(7);
		Play(ana);
		Wait(60);
		Assert.Equal(("a robot", opponent), (OpponentOf(bob), OpponentOf(ana)));
		if (opponent != "nobody")
			return;

		Assert.Equal(("Bob", E_PING_LEVEL.Epl0), (ana.Take<PushPlayerDataMsg>().Data is var card ? card.Nickname : "", card.PingLevel));
		// From the end of Bob's match she waits a while for his answer: after 20 seconds she is
		// still without an opponent, after 30 she plays a robot.
		GiveUp(bob);
		Wait(20);
		Assert.Equal("nobody", OpponentOf(ana));
		Wait(10);
		Assert.Equal("a robot", OpponentOf(ana));
	}


	[Fact]
	public void Nobody_hears_of_strangers_all_the_time()
	{
		bob.Send(new TutorialMsg { TutorialInfo = "0:27" });
		// The array matters: a lazy query would register the guests anew whenever it was run
		// through.
		var others = Enumerable.Range(1, 7).Select(number => server.Register($"Guest{number}")).ToArray();
		var heard = 0;
		for (var second = 0; second < 60; second++)
		{
			var other = others[second % others.Length];
			Play(other);
			heard += bob.TakeAll().OfType<ChallengeMsg>().Count();
			// Each guest stops looking before the next one begins, so what Bob hears in a second
			// comes from one caller. Seven take turns, which shows that the limit is on Bob's side
			// and not on a single caller's.
			other.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
			Wait(1);
		}

		Assert.InRange(heard, 4, 8);
	}

	/// <summary>She hears somebody else again and again, because he presses "Play" all the time.</summary>
	[Fact]
	public void A_friend_comes_before_whom_one_only_happens_to_meet()
	{
		var cem = server.Register("Cem");
		ana.Send(new TutorialMsg { TutorialInfo = "0:27" });
		Befriend(ana, bob);
		Play(cem);
		Assert.Equal("Cem", ana.Take<ChallengeMsg>().Room);
		Play(bob);
		Assert.Equal("Bob", ana.Take<ChallengeMsg>().Room);
		// Cem and Bob are both looking, and Cem has been for longer. Ana names nobody, and
		// friendship decides.
		Play(ana);
		Assert.Equal("Bob", OpponentOf(ana));
	}


	/// <summary>Her friend still plays.</summary>
	/// <summary>Who is only there hears him, but whoever presses Play too comes at once.</summary>
	[Theory]
	[InlineData(true, 0)]
	[InlineData(true, 10)]
	[InlineData(false, 0)]
	[InlineData(false, 10)]
	public void Who_looks_for_an_opponent_comes_before_whom_one_only_happens_to_know(bool isFirst, int seconds)
	{
		var cem = server.Register("Cem");
		PlayOneMatch(ana, cem);
		Assert.True(Acquaintances.HaveMet(ana.Id, cem.Id));

		// The four rows cover either order, at once and ten seconds apart. Cem is online and known
		// to Ana but has not pressed Play, so he must not hold her back from Bob.
		Play(isFirst ? ana : bob);
		Wait(seconds);
		Play(isFirst ? bob : ana);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Nobody_takes_the_place_of_a_friend()
	{
		var cem = server.Register("Cem");
		Befriend(ana, bob);
		Play(bob, not: "Ana");
		Wait(4);
		Play(cem);
		// Cem is already looking, yet Ana is not given to him: she waits for Bob, who is still
		// busy with his robot.
		Play(ana);
		Assert.Equal(("a robot", "nobody"), (OpponentOf(bob), OpponentOf(ana)));

		GiveUp(bob);
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}


	[Fact]
	public void Friends_who_challenge_each_other_at_the_same_moment_meet()
	{
		Befriend(ana, bob);
		// Both post an open invitation, and neither answers the other's. As friends they must be
		// matched all the same: the later post is taken as an answer to the earlier one.
		foreach (var client in new[] { ana, bob })
		{
			client.Send(new LeagueGroupMsg());
			client.Send(new InviteFightMsg { RoundCount = 1 });
			server.Step();
		}
		var question = ana.TakeAll().OfType<InviteFightMsg>().Last();
		// The copy keeps the other fields of the question, so the server knows which invitation
		// Ana confirms.
		ana.Send(new InviteFightMsg(question) { InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterConfirmed } });
		server.Step();
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Who_answers_a_call_pays_no_more_than_he_has_chosen()
	{
		foreach (var client in new[] { ana, bob })
		{
			client.Send(new TutorialMsg { TutorialInfo = "0:27" });
			// Both could afford stadium 2, so it is Bob's choice alone, stadium 1 by default in
			// Play, that lowers the terms. Ana, who called from stadium 2, is told of it.
			server.Change(client, static player => (player.Stadium, player.Coins) = (2, 5000));
		}
		Play(ana, stadium: 2);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		Play(bob, friend: "Ana");
		Assert.Equal(1u, server.Host.World.Matches.Of(ana.Id)!.Terms.Stadium.Id);
		Assert.Equal(1u, ana.Take<HandleStadiumsMsg>().StadiumId);
	}


	/// <summary>Whoever of them has played somebody else since: the call counts. A third one who calls too is not forgotten.</summary>
	[Fact]
	public void Who_answers_a_call_meets_the_caller()
	{
		var cem = server.Register("Cem");
		PlayOneMatch();
		// Now Bob's last opponent is Cem, no longer Ana. Her call has to win against that.
		PlayOneMatch(bob, cem);
		Play(ana, friend: "Bob");
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		Play(cem, friend: "Bob");
		Assert.Equal("Cem", bob.Take<ChallengeMsg>().Room);
		cem.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
		// Cem's call had covered Ana's. Once he takes it back, hers must be shown to Bob again.
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);

		Play(cem);
		// Bob names nobody and Cem is looking as well, but Ana's call is still open and comes
		// first.
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	/// <summary>What she has posted waits for whoever comes. It is no answer to him, and he may ask others.</summary>
	[Theory]
	[InlineData("has changed his mind")]
	[InlineData("has only met her by chance")]
	public void An_open_challenge_keeps_nobody_from_posting_his_own(string who)
	{
		// Between friends a second post would count as an answer to the first. These two cases are
		// the exceptions: one has already taken up hers and withdrawn, the other is no friend.
		Acquaintances.Meet(ana.Id, bob.Id, asFriends: who == "has changed his mind");
		ana.Send(new InviteFightMsg { RoundCount = 1 });
		server.Step();
		var hers = bob.Take<InviteFightMsg>();
		if (who == "has changed his mind")
			foreach (var phase in new[] { InviteFightPhase.RequestFight, InviteFightPhase.InviterGiveUp })
			{
				bob.Send(new InviteFightMsg { MessageId = hers.MessageId, InviteFightGameState = new() { FightPhase = phase } });
				server.Step();
			}
		bob.Send(new InviteFightMsg { RoundCount = 3 });
		server.Step();

		Assert.Contains(server.Host.World.Invites.Open(club: 0), invite => invite.InviterId == bob.Id);
	}

	/// <summary>His friend comes in the moment in which he has had enough of waiting.</summary>
	[Fact]
	public void Who_changes_his_mind_when_his_match_is_just_there_plays_it()
	{
		PlayOneMatch();
		Play(ana, friend: "Bob");
		Play(bob, friend: "Ana");
		// Sent by hand, not with Play: its stadium message would give up the match that has just
		// begun. The late wish for somebody else must neither part them nor cost Ana a defeat.
		ana.Send(new ChallengeMsg { Room = "Bob", ChallengeType = ChallengeType.ChallengeNormal });
		server.Step();

		Assert.Equal("Bob", OpponentOf(ana));
		Assert.False(ana.Has<YouLoseMsg>());
	}

	/// <summary>One after another he takes up, and leaves once it begins: each of them costs its author one of a few. Once may happen to anybody.</summary>
	[Theory]
	[InlineData(0)]
	[InlineData(1)]
	public void Who_leaves_a_second_friendly_match_can_take_up_no_other_for_a_while(int shots)
	{
		// Bob leaves two friendly matches of two authors. The first is forgiven, the second closes
		// the way to Dan's, and after 61 seconds Eva's is open to him again.
		foreach (var author in new[] { ana, server.Register("Cem") })
		{
			TakeUp(author);
			Assert.Equal(NameOf(author), OpponentOf(bob));
			foreach (var client in new[] { author, bob })
				client.Send(new PlayerIntroFinishedMsg());
			server.Step();
			if (shots > 0)
				(author.Has<StartShootingMsg>() ? author : bob).Send(DuelTests.Shot);
			GiveUp(bob);
			Wait(1);
		}

		TakeUp(server.Register("Dan"));
		Assert.Equal("nobody", OpponentOf(bob));
		Wait(61);
		TakeUp(server.Register("Eva"));
		Assert.Equal("Eva", OpponentOf(bob));

		void TakeUp(ServerClient author) => server.PlayFriendly(author.Send, bob.Send);
	}

	[Fact]
	public void Who_leaves_again_before_the_first_ball_meets_no_strangers_for_a_while_and_longer_each_time()
	{
		var cem = server.Register("Cem");
		// In the first round Bob has left once and still meets Cem. In the second and third he has
		// left again and meets nobody until 60, then 120 seconds have passed. Ana keeps getting
		// him meanwhile, because PlayOneMatch asks for him by name.
		foreach (var pause in new[] { 0, 60, 120 })
		{
			PlayOneMatch(shots: 0);
			Play(cem);
			Play(bob);
			Assert.Equal(pause == 0 ? "Bob" : "nobody", OpponentOf(cem));
			if (pause == 0)
				GiveUp(cem);
			// Both searches must end here, or they would run on into the next round.
			cem.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
			bob.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);

			Wait(pause);
		}
		Play(cem);
		Play(bob);
		Assert.Equal("Bob", OpponentOf(cem));
	}

	/// <summary>She may forgive him, but he does not come back to her by naming her.</summary>
	[Theory]
	[InlineData(true, "Bob")]
	[InlineData(false, "nobody")]
	public void Who_has_run_away_is_there_for_who_asks_for_him(bool asks, string opponent)
	{
		PlayOneMatch(shots: 0);
		PlayOneMatch(shots: 0);
		Assert.True(Acquaintances.IsAlone(bob.Id));

		// Either Ana names Bob and he then presses a plain Play, or he names her and she does. The
		// one who was left has to do the naming.
		Play(asks ? ana : bob, friend: asks ? "Bob" : "Ana");
		Play(asks ? bob : ana);
		Assert.Equal(opponent, OpponentOf(ana));
	}

	/// <summary>He has waited for her, and goes.</summary>
	[Fact]
	public void Who_goes_because_the_link_of_the_other_one_is_broken_has_not_run_away()
	{
		for (var match = 0; match < 3; match++)
		{
			Play(ana);
			Play(bob);
			Assert.Equal("Bob", OpponentOf(ana));
			// Her link is cut before Bob goes, which is the whole difference to running away.
			// Three times, since leaving twice is already enough to be left alone.
			ana.Pipe.Dispose();
			server.Step();
			GiveUp(bob);
			ana = server.LoginAgain(ana);
		}

		Assert.False(Acquaintances.IsAlone(bob.Id));
	}

	/// <summary>Whoever has come further meets his friends, and where few are online anybody, where both may play; but no stranger among many.</summary>
	[Theory]
	[InlineData(false, 0, "Ana")]
	[InlineData(false, 8, "nobody")]
	[InlineData(true, 8, "Ana")]
	public void A_new_stadium_does_not_part_them(bool areFriends, int others, string opponent)
	{
		if (areFriends)
			Befriend(ana, bob);
		for (; others > 0; others--)
			server.Register($"Guest{others}");
		server.Change(ana, static player => (player.Stadium, player.Coins) = (2, 5000));
		Play(ana, stadium: 2);
		Play(bob);
		Assert.Equal(opponent, OpponentOf(bob));
		// They meet in the lower of the two stadiums, and Ana, who chose 2, is told that it is 1.
		if (opponent == "Ana")
			Assert.Equal((1u, 1u), (ana.Take<HandleStadiumsMsg>().StadiumId, server.Host.World.Matches.Of(ana.Id)!.Terms.Stadium.Id));
	}

	/// <summary>Who could wait with his answer would see first how the balls go.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_higher_stake_is_agreed_on_before_the_next_ball(bool inTime)
	{
		foreach (var client in new[] { ana, bob })
		{
			server.Change(client, static player => (player.Stadium, player.Coins) = (2, 5000));
			Play(client, stadium: 2);
		}
		ana.Send(new PlayerIntroFinishedMsg());
		bob.Send(new PlayerIntroFinishedMsg());
		server.Step();
		// Read once the match has begun, so that a later drop can come only from the raise.
		var coins = server.Host.World.Players[bob.Id].Coins;
		ana.Send(new RaiseMoneyMsg());
		bob.Take<RaiseMoneyMsg>();
		if (!inTime)
		{
			(ana.Has<StartShootingMsg>() ? ana : bob).Send(DuelTests.Shot);
			// The shot alone refuses the raise for both. Taking both refusals also clears the way
			// for the check below, where a second result would mean that Bob's late yes had
			// counted.
			Assert.False(ana.Take<RaiseResultMsg>().Succeeded || bob.Take<RaiseResultMsg>().Succeeded);
		}
		bob.Send(new RaiseResultMsg { Succeeded = true });
		server.Step();

		Assert.Equal(inTime, ana.Has<RaiseResultMsg>());
		Assert.Equal(inTime, server.Host.World.Players[bob.Id].Coins < coins);
	}

	[Theory]
	[InlineData(int.MaxValue, 1)]
	[InlineData(1, 0)]
	public void A_match_that_was_given_up_brings_nobody_nearer_to_the_next_level(int shots, int matches)
	{
		PlayOneMatch(shots);
		// Ana wins in both rows. What differs is whether the match is counted for her level.
		ana.Take<YouWinMsg>();

		Assert.Equal((1, matches), (server.Host.World.Players[ana.Id].Level, server.Host.World.Players[ana.Id].LevelMatches));
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_rematch_begins_when_both_have_asked_and_costs_no_invitation(bool knows)
	{
		PlayOneMatch();
		var cem = server.Register("Cem");
		cem.Forget();
		bob.Forget();
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		if (knows)
			Assert.Equal(ana.Id, bob.Take<InviteFightMsg>().InviterId);
		// One wish alone starts nothing, and as it names Bob it must not be offered to Cem as an
		// open invitation would be.
		Assert.False(ana.Has<StartInviteMatch>() || cem.Has<InviteFightMsg>());
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });

		ana.Take<StartInviteMatch>();
		bob.Take<StartInviteMatch>();
		Assert.Equal(0, server.Host.World.Players[ana.Id].Invites + server.Host.World.Players[bob.Id].Invites);
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Who_presses_Play_for_whom_wants_a_rematch_plays_it(bool first)
	{
		Befriend(ana, bob);
		// Bob's plain Play comes once before and once after Ana's wish. Either order has to lead
		// into the rematch.
		if (first)
			Play(bob);
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		server.Step();
		if (!first)
			Play(bob);

		Assert.Equal(("Bob", "Ana"), (OpponentOf(ana), OpponentOf(bob)));
	}

	/// <summary>Who plays for a prize is not led into a friendly match, nor taken out of his own by somebody who wants one.</summary>
	[Fact]
	public void Nobody_plays_a_friendly_match_unasked()
	{
		PlayOneMatch();
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		server.Step();
		// Unlike friends, these two have only met by chance, so Ana's Play is not taken as a yes
		// to Bob's wish.
		Play(ana);
		Assert.Equal("nobody", OpponentOf(ana));

		var cem = server.Register("Cem");
		Play(cem);
		Assert.Equal("Cem", OpponentOf(ana));
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		// Now both have asked, which would otherwise start the rematch. But Ana is playing Cem,
		// and that match stays.
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		server.Step();
		Assert.Equal(("Cem", "nobody"), (OpponentOf(ana), OpponentOf(bob)));
	}
}
