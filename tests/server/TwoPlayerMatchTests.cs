/*
 * Plays matches between two simulated clients against a server that runs inside the test, and
 * checks what each client is told and what the server stores. The constructor registers two
 * players, has both challenge and names them home and away as the server assigned them. Most tests
 * then call StartFirstRound, after which home shoots and away keeps. From there a test sends
 * client messages, lets time pass with Step or Wait, and reads the replies with Take, Has or
 * ReceiveMessages. A Take whose result is ignored still serves as a check that the message
 * arrived. After a reconnect, the test must go on with the newly returned client, because the old
 * one's pipe is closed.
 */
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>Tests matches between two people.</summary>
public sealed partial class TwoPlayerMatchTests : IDisposable
{
	/// <summary>
	/// xUnit creates a new instance of this class for every test case, so server, players and match
	/// are never shared between cases.
	/// </summary>
	readonly ServerUnderTest server = new();
	readonly ServerClient home, away;

	public TwoPlayerMatchTests()
	{
		// The server decides who is home, so the tests refer to home and away and not to the order
		// of registration.
		var (one, other) = (server.Register("Ana"), server.Register("Bob"));
		foreach (var client in new[] { one, other })
		{
			// Drops the messages from registration, so that what a test reads later was caused by
			// the challenge or the match.
			client.DiscardMessages();
			client.Send(new HandleStadiumsMsg { StadiumId = 1 });
			client.Send(new ChallengeMsg());
			server.Step();
		}
		(home, away) = one.Take<StartGameMsg>().HomeType == HomeType.Home ? (one, other) : (other, one);
	}

	public void Dispose() => server.Dispose();

	/// <summary>
	/// Needs a match whose introduction is still running, as the constructor or a new challenge
	/// leaves it. One ready player is not enough: home must not be asked to shoot until away is
	/// ready too.
	/// </summary>
	void StartFirstRound()
	{
		home.Send(new PlayerIntroFinishedMsg());
		Assert.False(home.Has<StartShootingMsg>());
		away.Send(new PlayerIntroFinishedMsg());
		server.Step();
	}

	/// <summary>
	/// Builds a new message on every access, so a test can change its copy without affecting later
	/// shots. Frame 17 serves as a mark by which tests recognise this shot.
	/// </summary>
	public static SyncShootingCmdMsg Shot => new() { BallParams = new() { Speed = 2, Direction = { 1, 0, 0.2f } }, FrameId = 17 };

	[Fact]
	public void Shooter_and_keeper_receive_the_same_shot_position_and_wind()
	{
		Assert.Equal(away.Id, home.Take<PushPlayerDataMsg>().Data.Id);
		StartFirstRound();

		var (shooting, keeping) = (home.Take<StartShootingMsg>(), away.Take<StartKeepingMsg>());

		Assert.Equal((shooting.ShooterPos, shooting.MyWindDir), (keeping.ShooterPos, keeping.MyWindDir));
	}

	/// <summary>
	/// A ready player can leave without a penalty once the opponent has kept them waiting long
	/// enough. Twelve seconds are too short and the cancel request is ignored; after fifteen,
	/// cancelling or closing the window ends the match.
	/// </summary>
	[Theory]
	[InlineData("cancel button")]
	[InlineData("closed window")]
	public void Leaving_a_match_costs_nothing_if_the_opponent_never_gets_ready(string leavesBy)
	{
		home.Send(new PlayerIntroFinishedMsg());
		server.Wait(12);
		home.Send(new CancelChallengeMsg());
		server.Step();
		Assert.NotNull(server.Host.World.Matches.Of(home.Id));

		server.Wait(3);
		var homeClient = home;
		if (leavesBy == "cancel button")
			home.Send(new CancelChallengeMsg());
		else
		{
			// Closing the window is a lost connection followed by a new login, so the cancellation
			// has to reach the new client.
			home.Pipe.Dispose();
			server.Wait(1);
			homeClient = server.LoginAgain(home);
			homeClient.Send(new PlayerIntroFinishedMsg());
		}
		homeClient.Take<OppCancelGame>();

		Assert.Null(server.Host.World.Matches.Of(away.Id));
		Player readyPlayer = server.Host.World.Players[home.Id], latePlayer = server.Host.World.Players[away.Id];
		// Home, who was ready, keeps 15 energy and has no match counted. Away, who never got
		// ready, drops to 14 and has one match counted.
		Assert.Equal((15, 0, 14, 1), (readyPlayer.Energy, readyPlayer.Matches.Played, latePlayer.Energy, latePlayer.Matches.Played));
	}

	/// <summary>
	/// The second loss comes 16 seconds after home was ready, which is past the point where leaving
	/// may cancel the match. The match must survive because the returning client never reported
	/// that it was ready again.
	/// </summary>
	[Fact]
	public void Losing_the_connection_again_while_returning_does_not_end_the_introduction()
	{
		home.Send(new PlayerIntroFinishedMsg());
		server.Wait(10);
		home.Pipe.Dispose();
		server.Wait(3);
		var reconnected = server.LoginAgain(home);
		server.Wait(3);
		reconnected.Pipe.Dispose();
		server.Wait(1);

		Assert.NotNull(server.Host.World.Matches.Of(away.Id));
	}

	[Fact]
	public void Robots_repeat_recorded_shots_of_players_with_similar_attributes()
	{
		StartFirstRound();
		var spot = home.Take<StartShootingMsg>().ShooterPos;
		home.Send(Shot);
		server.Wait(3);
		away.Send(new KeepingResultMsg { IsGoal = true });
		home.Send(new ShootingResultMsg { IsGoal = true });
		server.Wait(1);
		// The side has to be fetched while the match is still running, see SideOf.
		var (recordings, shooter) = (server.Host.World.Matches.Recordings, SideOf(home.Id));
		// The robot copies the shooter's attributes because recordings are chosen by similarity to
		// the robot.
		Side robot = new(server.Host.World, new() { Id = 7, IsRobot = true, Attributes = shooter.Profile.Attributes }, hasStake: false);

		// A search may return null or vary between calls, so one hit in 100 tries is enough here.
		// Against the shooter themselves all 100 must be null: nobody meets a robot that repeats
		// their own shots.
		Assert.Contains(FindRecordings(SideOf(away.Id)), round => round?.ShootingParas.FrameId == Shot.FrameId);
		Assert.All(FindRecordings(shooter), Assert.Null);

		List<RoundData?> FindRecordings(Side person) =>
			[.. Enumerable.Range(0, 100).Select(_ => recordings.Find(robot, person, spot, isKeeper: false))];
	}

	/// <summary>
	/// Works only while the player is in a match, because Of returns null afterwards. Keep the
	/// returned side if its statistics are needed later.
	/// </summary>
	Side SideOf(uint id) => server.Host.World.Matches.Of(id)!.Side(id);

	[Fact]
	[Trait("Category", "Stress")]
	public void A_recorded_round_fits_into_a_message_even_if_the_keeper_moved_a_lot()
	{
		StartFirstRound();
		var spot = home.Take<StartShootingMsg>().ShooterPos;
		// The fixed seed makes the same 2000 movements come up in every run.
		var random = new Random(1);
		for (uint i = 0; i < 2000; i++)
		{
			away.Send(new SyncMovingCmdMsg
			{
				StepCount = 1,
				NowKeeperPos = new() { X = 2900 + 99 * random.NextSingle(), Y = 99 * random.NextSingle(), Z = random.NextSingle() },
				FrameId = (uint)random.Next(),
			});
			// Gives the server time to process the movements in batches of 100, and so spreads
			// them over about 20 seconds of the round.
			if (i % 100 == 0)
				server.Wait(1);
		}
		home.Send(Shot);
		server.Step();
		away.Send(new KeepingResultMsg());
		home.Send(new ShootingResultMsg());
		server.Wait(2);
		// Makes sure that the round is over before its recording is searched for.
		home.Take<RoundFinishedMsg>();
		// This time the robot repeats the keeper, so it gets away's attributes and the search
		// below uses isKeeper: true.
		Side robot = new(server.Host.World, new() { Id = 7, IsRobot = true, Attributes = SideOf(away.Id).Profile.Attributes },
			hasStake: false);

		for (var i = 0; i < 100; i++)
		{
			var recording = server.Host.World.Matches.Recordings.Find(robot, SideOf(home.Id), spot, isKeeper: true);
			Assert.NotEmpty(FrameWriter.Write(new StartShootingMsg { OppRobotData = recording }));
		}
	}

	[Fact]
	[Trait("Category", "Stress")]
	public void Impossible_dives_and_keeper_positions_are_not_forwarded_to_the_opponent()
	{
		StartFirstRound();
		// Starts from a valid dive and applies at most one change, so a rejected dive can only be
		// due to that change.
		SyncGKeepingCmdMsg Dive(Action<SGKeepingParams>? change = null)
		{
			SGKeepingParams dive = new() { Velocity = { 0, 0.3f, 0.4f }, Direction = { 0, 120, 90 }, Touch = { 120, 180 } };
			change?.Invoke(dive);
			return new() { KeepParams = dive };
		}
		foreach (var change in new Action<SGKeepingParams>[]
			{
				d => d.Velocity[1] = float.NaN, d => d.Velocity[2] = 1e30f, d => d.Direction[0] = float.NegativeInfinity,
				d => d.Touch[0] = 1e30f, d => d.Touch.Clear(),
			})
			away.Send(Dive(change));
		away.Send(new SyncGKeepingCmdMsg());
		Assert.False(home.Has<SyncGKeepingCmdMsg>());
		// A movement is treated differently from a dive: it is still forwarded, but without the
		// impossible position.
		away.Send(new SyncMovingCmdMsg { StepCount = 1, NowKeeperPos = new() { X = 2970, Y = float.NaN } });
		Assert.Null(home.Take<SyncMovingCmdMsg>().NowKeeperPos);

		// The unchanged dive must arrive intact. This shows that the earlier ones were stopped
		// because of their values, and that rejected dives do not use up the keeper's turn.
		away.Send(Dive());
		Assert.Equal(Dive(), home.Take<SyncGKeepingCmdMsg>());
	}

	/// <summary>The golden ball task for saves counts them.</summary>
	[Theory]
	[InlineData(0, false, 1)]
	[InlineData(0, true, 0)]
	[InlineData(1, false, 0)]
	public void A_missed_shot_does_not_count_as_a_save(float lateralDirection, bool isGoal, int saves)
	{
		StartFirstRound();
		// Fetched before the round is played, and read again at the end for the number of saves.
		var keeper = SideOf(away.Id);
		away.Send(new SyncGKeepingCmdMsg { KeepParams = new() { Velocity = { 0, 0.3f, 0.4f }, Direction = { 0, 120, 90 }, Touch = { 120, 180 } } });
		var shot = Shot;
		// With 1 the direction becomes (1, 1, 0.2), as far sideways as forward, so the ball misses
		// the goal. Both clients then report no goal, yet the keeper must not be credited with a
		// save.
		shot.BallParams.Direction[1] = lateralDirection;
		home.Send(shot);
		server.Wait(3);
		away.Send(new KeepingResultMsg { IsGoal = isGoal });
		home.Send(new ShootingResultMsg { IsGoal = isGoal });
		server.Wait(1);

		home.Take<RoundFinishedMsg>();
		Assert.Equal(saves, keeper.Statistics.Saves);
	}

	[Fact]
	public void The_shooter_receives_only_one_confirmation_for_each_shot()
	{
		StartFirstRound();
		home.Send(Shot);
		var arrived = away.Take<SyncShootingCmdMsg>();
		// The keeper's client answers a shot by sending it back with its own frame number. Using
		// 20 instead of 17 shows that home receives this answer and not an echo of its own
		// message.
		arrived.FrameId = 20;
		away.Send(arrived);

		Assert.Equal(20u, home.Take<SyncShootingCmdMsg>().FrameId);
		Assert.False(away.Has<SyncShootingCmdMsg>());
	}

	[Fact]
	public void The_next_round_starts_after_a_timeout_if_a_client_does_not_respond()
	{
		StartFirstRound();
		home.Send(Shot);
		server.Wait(3);
		home.Send(new ShootingResultMsg());
		away.Send(new KeepingResultMsg());
		server.Step();

		// Only home skips the animation, so the next round has to wait for away or for the
		// timeout.
		home.Send(new SkipRoundResultAnimation());
		Assert.False(home.Has<StartKeepingMsg>());
		// Heartbeats keep both clients from being treated as unresponsive, so the timeout of the
		// animation is what is tested. Afterwards the roles are swapped.
		foreach (var client in new[] { home, away })
			client.Send(new HeartBeat());
		server.Wait(15);

		home.Take<StartKeepingMsg>();
		away.Take<StartShootingMsg>();
	}

	/// <summary>Lets time pass while only the given clients send heartbeats.</summary>
	void Wait(double seconds, params ServerClient[] connectedClients)
	{
		// Sends heartbeats before each slice of at most five seconds. Wait(21, away) makes slices
		// of 5, 5, 5, 5 and 1 seconds with five heartbeats; clients that are not listed stay
		// silent throughout.
		for (; seconds > 0; seconds -= 5)
		{
			foreach (var client in connectedClients)
				client.Send(new HeartBeat());
			server.Wait(Math.Min(5, seconds));
		}
	}

	/// <summary>Logs the player in again on a new connection and opens the hub.</summary>
	ServerClient Reconnect(ServerClient client)
	{
		// Login messages are dropped before the hub is opened, so a FightStateMsg found afterwards
		// was sent because the player came back to the hub.
		var reconnected = server.LoginAgain(client);
		reconnected.DiscardMessages();
		reconnected.Send(new LeagueGroupMsg());
		return reconnected;
	}

	[Fact]
	public void A_player_who_stays_disconnected_after_a_shot_loses_the_match()
	{
		StartFirstRound();
		home.Send(Shot);
		server.Step();

		home.Pipe.Dispose();
		// An absence of 15 seconds is still tolerated, one of 21 seconds is not.
		Wait(15, away);
		Assert.False(away.Has<YouWinMsg>());
		Wait(6, away);

		Assert.True(away.Take<YouWinMsg>().WinerFans > 0);
		Assert.Equal(1, away.ReceiveMessages().OfType<PlayerLevelRecord>().Last().MatchTatalCount);
		Assert.Contains(server.LoginAgain(home).Take<AllEmailDataMsg>().Emails, m => m.Title == "TXT_Mail_MatchMissed_Title");
	}

	/// <summary>
	/// The loser only gets a share of the rewards if they stay until the end. Otherwise, one person with two accounts could quickly collect
	/// rewards for both.
	/// </summary>
	[Theory]
	[InlineData(1, true)]
	[InlineData(2, true)]
	[InlineData(4, true)]
	[InlineData(1, false)]
	public void A_player_who_loses_a_match_only_gets_rewards_for_staying_until_the_end(uint stadium, bool stays)
	{
		const int Matches = 12;
		// Finishes the match from the constructor first, so that the values set below apply to all
		// counted matches.
		FinishMatch();
		var neededFans = server.Host.World.Catalogues.Stadiums[(int)stadium].FansRequirement;
		foreach (var client in new[] { home, away })
			server.Change(client, player => (player.Stadium, player.Fans, player.Coins, player.Energy) = ((int)stadium, neededFans, 2000, 15));
		Player winner = server.Host.World.Players[home.Id], loser = server.Host.World.Players[away.Id];
		var fans = loser.Fans;
		for (var match = 0; match < Matches; match++)
			PlayAgain(hasNoStake: false);

		// Twelve matches at 200 to 300 fans each give the winner between 2400 and 3600.
		Assert.InRange(winner.Fans - fans, Matches * 200, Matches * 300);
		Assert.Equal(stays, loser.Fans >= fans + 700);
		// In stadium 1 a loser who stays gains at least 1000 coins. In the others they must merely
		// not end up below the 2000 they started with, while a loser who gives up does.
		Assert.Equal(stays, loser.Coins >= 2000 + (stadium == 1 ? 1000 : 0));
		Assert.Equal(stays, loser.Level > 3);

		// Two players can only win or lose something in a limited number of matches against each other per day. After that, both clients
		// are notified before the match that nothing is at stake.
		foreach (var (player, other) in new[] { (winner, loser), (loser, winner) })
			server.Change(home, _ => player.Matches.MatchesByOpponent[other.Id] = server.Host.World.Settings.Int("match", "same_pair"));
		// Taken after the daily limit has been set as reached, so that the last match must leave
		// all these values unchanged.
		var before = (winner.Fans, winner.Coins, winner.Energy, loser.Fans, loser.Coins, loser.Energy, loser.LevelMatches);
		PlayAgain(hasNoStake: true);
		Assert.Equal(before, (winner.Fans, winner.Coins, winner.Energy, loser.Fans, loser.Coins, loser.Energy, loser.LevelMatches));

		void PlayAgain(bool hasNoStake)
		{
			foreach (var client in new[] { home, away })
			{
				client.DiscardMessages();
				client.Send(new HandleStadiumsMsg { StadiumId = stadium });
				client.Send(new ChallengeMsg());
				server.Step();
			}
			// Addfans is false when nothing is at stake, hence the negation.
			Assert.Equal((hasNoStake, hasNoStake), (!home.Take<StartGameMsg>().Addfans, !away.Take<StartGameMsg>().Addfans));
			FinishMatch();
		}

		// Plays shots until the server has removed the match. If away gives up, that happens
		// during the first shot.
		void FinishMatch()
		{
			StartFirstRound();
			while (server.Host.World.Matches.Of(home.Id) != null)
				PlayShot();
		}

		void PlayShot()
		{
			// The roles change between rounds, so the shooter is whoever was asked to shoot. The
			// messages are discarded right after, or the old request would be mistaken for the
			// next round's.
			var (shooter, keeper) = home.Has<StartShootingMsg>() ? (home, away) : (away, home);
			home.DiscardMessages();
			away.DiscardMessages();
			shooter.Send(Shot);
			server.Wait(2);
			if (!stays)
				GiveUp(away);
			// Home's shots all score and away's all miss, which makes home the winner.
			shooter.Send(new ShootingResultMsg { IsGoal = shooter == home });
			keeper.Send(new KeepingResultMsg { IsGoal = shooter == home });
			server.Step();
			// If both skip the animation, the next round starts without waiting for the timeout.
			home.Send(new SkipRoundResultAnimation());
			away.Send(new SkipRoundResultAnimation());
			server.Step();
		}
	}

	/// <summary>
	/// Entering a stadium during a running match counts as giving up.
	/// </summary>
	void GiveUp(ServerClient client)
	{
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
	}

	[Theory]
	[InlineData("gives up", true)]
	[InlineData("stops responding", false)]
	[InlineData("disconnects too often", false)]
	[InlineData("does not shoot", false)]
	public void A_player_who_lost_the_connection_is_not_shown_as_having_given_up(string leavesBy, bool isShownOnline)
	{
		// Plays a whole round and waits 20 seconds, longer than the result animation may take.
		// Away is then the shooter of the second round, which the case "does not shoot" depends
		// on.
		StartFirstRound();
		home.Send(Shot);
		server.Wait(2);
		home.Send(new ShootingResultMsg());
		away.Send(new KeepingResultMsg());
		Wait(10, home, away);
		Wait(10, home, away);
		var leaver = away;
		switch (leavesBy)
		{
			case "gives up":
				GiveUp(leaver);
				break;
			case "stops responding":
				Wait(25, home);
				break;
			case "disconnects too often":
				// Each absence lasts only five seconds, which would be tolerated on its own, so it
				// is the number of absences that ends the match.
				for (var time = 0; time < 4 && !home.Has<YouWinMsg>(); time++)
				{
					leaver.Pipe.Dispose();
					Wait(5, home);
					leaver = Reconnect(leaver);
					leaver.Send(new PlayerIntroFinishedMsg());
					Wait(5, home, leaver);
				}
				break;
			case "does not shoot":
				home.DiscardMessages();
				for (uint second = 0; second < 90; second++)
				{
					// The keeper's frame count advances by 30 per second, for example to 60 at
					// second 2. Both clients stay responsive, so away loses only for not shooting.
					home.Send(new KeeperProgressMsg { FrameId = 30 * second });
					Wait(1, home, away);
				}
				break;
		}

		// Looks at the last profile of away that home received before the result, since that is
		// the one on display when the match ends.
		var profileUpdate = home.ReceiveMessages().TakeWhile(static m => m is not YouWinMsg).OfType<PushPlayerDataMsg>()
			.Last(p => p.Data.Id == away.Id);
		Assert.True(home.Has<YouWinMsg>());
		Assert.Equal(isShownOnline, profileUpdate.Data.IsOnline);
	}

	[Fact]
	public void A_match_is_cancelled_if_a_player_stays_disconnected_before_the_first_shot()
	{
		// Leaves only messages sent after the disconnect, so the energy checked below is the value
		// after the cancellation.
		away.DiscardMessages();
		home.Pipe.Dispose();
		Wait(21, away);

		away.Take<OppCancelGame>();

		Assert.Equal(15u, away.ReceiveMessages().OfType<PushPlayerDataMsg>().Last().Data.Energy);
		Assert.False(away.Has<YouWinMsg>());
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Reconnecting_before_the_shot_restarts_the_round(bool shooterDisconnects)
	{
		StartFirstRound();
		var (disconnected, opponent) = shooterDisconnects ? (home, away) : (away, home);
		// Removes the opponent's first start message, so that the one taken at the end must come
		// from the restarted round.
		opponent.DiscardMessages();

		disconnected.Pipe.Dispose();
		Wait(10, opponent);
		var reconnected = Reconnect(disconnected);

		var state = reconnected.Take<FightStateMsg>();
		// Home remains player 1 whoever reconnects, and no round has a result yet.
		Assert.Equal((home.Id, away.Id, 0), (state.PLayer1Id, state.Player2ID, state.Player1RoundResults.Count + state.Player2RoundResults.Count));
		Assert.Equal(opponent.Id, reconnected.Take<PushPlayerDataMsg>().Data.Id);
		var (shooter, keeper) = shooterDisconnects ? (reconnected, opponent) : (opponent, reconnected);
		Assert.Equal(shooter.Take<StartShootingMsg>().ShooterPos, keeper.Take<StartKeepingMsg>().ShooterPos);
	}

	/// <summary>The players' attributes stay the same until the end of the match, even if a bonus starts or ends.</summary>
	[Fact]
	public void Both_clients_use_the_same_player_attributes_even_after_a_reconnect()
	{
		// Skips updates without attributes and uses the latest of the rest, as seen by one client
		// about either player.
		FinalAttr AttributesSentTo(ServerClient client, ServerClient whose) =>
			client.ReceiveMessages().OfType<PushPlayerDataMsg>().Last(p => p.Data is { Attributes: not null } && p.Data.Id == whose.Id)
				.Data.Attributes;

		Assert.Equal(AttributesSentTo(away, home), AttributesSentTo(home, home));
		StartFirstRound();
		// The bonus starts in the middle of the match. Even an explicit request for all data must
		// still return the attributes from its beginning.
		server.Change(home, player => player.Bonus.AttributesUntil = server.Host.World.Now + 1000);
		home.Send(new RequestPlayerDataMsg { Ids = { home.Id }, RequestMask = uint.MaxValue });
		Assert.Equal(AttributesSentTo(away, home), AttributesSentTo(home, home));
		home.Pipe.Dispose();
		Wait(2, away);

		var reconnected = Reconnect(home);
		Assert.Equal(AttributesSentTo(away, home), AttributesSentTo(reconnected, home));

		reconnected.Send(Shot);
		away.Pipe.Dispose();
		Wait(60, reconnected);
		reconnected.Take<YouWinMsg>();
		// With the match over, the client must get the current attributes, now including the
		// bonus.
		Assert.Equal(server.Host.World.Outfits.Attributes(server.Host.World.Players[home.Id]), AttributesSentTo(reconnected, home));
	}

	[Fact]
	public void A_match_continues_when_both_disconnected_players_have_returned()
	{
		StartFirstRound();
		home.Pipe.Dispose();
		away.Pipe.Dispose();
		server.Wait(3);
		var first = Reconnect(home);
		// The same messages that would otherwise give up a match and start another must do neither
		// here, while the opponent is still away.
		first.Send(new HandleStadiumsMsg { StadiumId = 1 });
		first.Send(new ChallengeMsg());
		server.Wait(5);
		Assert.False(first.Has<FightStateMsg>() || first.Has<StartGameMsg>());

		var second = Reconnect(away);

		first.Take<FightStateMsg>();
		second.Take<FightStateMsg>();
		first.Take<StartShootingMsg>();
		second.Take<StartKeepingMsg>();
	}

	[Fact]
	public void A_player_who_returns_to_the_hub_after_a_disconnect_still_sees_the_match_result()
	{
		StartFirstRound();
		home.Send(Shot);
		server.Step();
		home.Pipe.Dispose();
		away.Pipe.Dispose();
		server.Wait(3);
		var reconnected = Reconnect(home);
		// Away never returns and exceeds the tolerated absence, so home wins although it was
		// disconnected for a while too.
		Wait(21, reconnected);

		Assert.Equal(away.Id, reconnected.Take<FightStateMsg>().Player2ID);
		Assert.True(reconnected.Take<YouWinMsg>().WinerFans > 0);
	}

	[Fact]
	public void A_keeper_cannot_prevent_a_goal_by_disconnecting()
	{
		StartFirstRound();
		home.Send(Shot);
		server.Wait(2);
		away.Pipe.Dispose();
		server.Step();
		// The server reports the result in place of the missing keeper. Without it the shooter's
		// goal could not be counted.
		home.Take<KeepingResultMsg>();

		home.Send(new ShootingResultMsg { IsGoal = true });
		server.Step();
		Assert.Equal(1u, home.Take<RoundFinishedMsg>().RoundRet.MyScore);
		var reconnected = Reconnect(away);
		Wait(6, home, reconnected);

		// The returning keeper learns about the goal from the state and goes straight on to shoot
		// in the next round.
		Assert.Equal([true], reconnected.Take<FightStateMsg>().Player1RoundResults);
		reconnected.Take<StartShootingMsg>();
	}

	[Fact]
	[Trait("Category", "Stress")]
	public void Shots_with_impossible_values_are_not_forwarded_to_the_opponent()
	{
		StartFirstRound();
		foreach (var change in new Action<SShootingParams>[]
			{ b => b.Speed = 1e9f, b => b.Speed = -1e9f, b => b.Speed = float.NaN, b => b.RotSpeed = -1e6f, b => b.ForwardAcc = 1 })
		{
			var shot = Shot;
			change(shot.BallParams);
			home.Send(shot);
		}
		server.Wait(3);
		Assert.False(away.Has<SyncShootingCmdMsg>());

		// Both clients claim a goal, but as no shot was accepted, the round must not finish.
		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg { IsGoal = true });
		Wait(30, home, away);

		Assert.False(home.Has<RoundFinishedMsg>());
	}

	/// <summary>
	/// Before the shot, the shooter loses. After it, the keeper loses, because their client must report the result first.
	/// </summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_round_without_input_from_either_player_still_has_a_loser(bool hasShot)
	{
		StartFirstRound();
		// The keeper's progress and home's heartbeats continue throughout, so the match ends
		// because of the missing input and not because of a lost connection.
		ReportKeeperProgress(seconds: 2);
		if (hasShot)
			home.Send(Shot);
		for (var i = 0; i < 16; i++)
		{
			home.Send(new HeartBeat());
			ReportKeeperProgress(seconds: 5);
		}

		(hasShot ? away : home).Take<YouLoseMsg>();
		// Without a shot, the opponent is told that the match was cancelled; after a shot, that
		// they won.
		if (hasShot)
			home.Take<YouWinMsg>();
		else
			away.Take<OppCancelGame>();
	}

	[Fact]
	public void A_shooter_whose_client_stops_responding_loses()
	{
		StartFirstRound();
		home.Send(Shot);
		server.Wait(2);
		away.Send(new KeepingResultMsg());

		// Away has already reported its result, so home's silence alone holds up the round.
		Wait(25, away);

		away.Take<YouWinMsg>();
		// The client has stopped responding, but is still connected. The player receives the result when the client responds again.
		home.Take<YouLoseMsg>();
	}

	[Fact]
	public void The_opponent_receives_the_level_of_a_skill_from_the_server_instead_of_the_client()
	{
		server.Change(home, static player => player.Slots[0].ShootSkillId = 1);
		StartFirstRound();
		home.DiscardMessages();

		// The server replaces the false level 99 and player 5 with its own values. The second
		// skill, which this test did not put into the slot, must not be forwarded.
		home.Send(new UseSkillMsg { SkillId = 1, SkillLevel = 99, PlayerId = 5 });
		home.Send(new UseSkillMsg { SkillId = 3, SkillLevel = 1 });

		Assert.Equal(4, home.Take<ReviseSkillInfoMsg>().SkillInfo.OwnedCount);
		var use = away.Take<UseSkillMsg>();
		Assert.Equal((1, 1, (int)home.Id), (use.SkillId, use.SkillLevel, use.PlayerId));
		Assert.False(away.Has<UseSkillMsg>());
	}

	/// <summary>
	/// Keepers must not be able to block a flying ball with a wall of players. Skills that were used in time may arrive late.
	/// </summary>
	[Theory]
	[InlineData(0, true)]
	[InlineData(15, false)]
	public void Skills_can_only_be_used_before_the_shooter_starts_to_run(uint framesAfterShot, bool isForwarded)
	{
		StartFirstRound();
		ReportKeeperProgress(seconds: 2);
		home.Send(Shot);
		var shot = away.Take<SyncShootingCmdMsg>();
		// The keeper's answer fixes the frame at which the shot counts as taken.
		shot.FrameId = keeperFrame;
		away.Send(shot);
		ReportKeeperProgress(seconds: 1);

		// Both cases arrive a second after the shot. What decides is the frame in the message: the
		// frame of the shot itself is in time, 15 frames later is not.
		away.Send(new UseSkillMsg { SkillId = 2, FrameId = shot.FrameId + framesAfterShot });

		Assert.Equal(isForwarded, home.Has<UseSkillMsg>());
	}

	[Fact]
	public void Using_a_skill_that_has_run_out_automatically_buys_more()
	{
		const int Tomato = 4;
		server.Change(home, static player => (player.Slots[0].ShootSkillId, player.Skills[Tomato].OwnedCount) = (Tomato, 0));
		StartFirstRound();
		home.DiscardMessages();

		home.Send(new UseSkillMsg { SkillId = Tomato });

		// The count starts at 0, so a remaining 2 shows that more were bought before the skill was
		// used.
		Assert.Equal(2, home.Take<ReviseSkillInfoMsg>().SkillInfo.OwnedCount);
		Assert.Equal(Tomato, away.Take<UseSkillMsg>().SkillId);
	}
}
