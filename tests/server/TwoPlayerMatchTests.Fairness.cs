using System.Globalization;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

// Tests that modified messages of one player can't control the opponent's client.
partial class TwoPlayerMatchTests
{
	/// <summary>Lets time pass while the keeper's client reports its progress regularly.</summary>
	void ReportKeeperProgress(double seconds)
	{
		for (var left = seconds; left > 0; left -= 0.1, keeperFrame += 3)
		{
			away.Send(new KeeperProgressMsg { FrameId = keeperFrame });
			server.Wait(0.1);
		}
	}

	uint keeperFrame;

	[Theory]
	[InlineData(4294967290)]
	[InlineData(0)]
	public void A_modified_keeper_client_can_neither_change_nor_delay_the_opponents_shot(uint frame)
	{
		StartFirstRound();
		ReportKeeperProgress(seconds: 3);
		home.Send(Shot);
		var modifiedShot = away.Take<SyncShootingCmdMsg>();
		(modifiedShot.FrameId, modifiedShot.BallParams.Direction[1]) = (frame, 3);
		for (var i = 0; i < 50; i++)
			away.Send(modifiedShot);

		var played = home.Take<SyncShootingCmdMsg>();

		Assert.Equal(Shot.BallParams, played.BallParams);
		Assert.InRange(played.FrameId, keeperFrame - 3, keeperFrame + 40);
		Assert.False(home.Has<SyncShootingCmdMsg>());
	}

	[Fact]
	public void The_shooters_client_receives_the_confirmed_shot_before_its_result()
	{
		StartFirstRound();
		ReportKeeperProgress(seconds: 3);
		home.Send(Shot);
		home.DiscardMessages();

		away.Send(new KeepingResultMsg());

		var shots = home.ReceiveMessages().TakeWhile(static m => m is not KeepingResultMsg).OfType<SyncShootingCmdMsg>();
		Assert.Equal([Shot.BallParams], shots.Select(static s => s.BallParams));
	}

	public static TheoryData<bool, IMessage> MatchCommands => new()
	{
		{ true, new TwoPlayerPing() }, { true, new TwoPlayerPong() }, { true, new ShooterProgressMsg() }, { true, new EmojiMsg() },
		{ true, new UseSkillMsg { SkillId = 1 } }, { true, new RaiseMoneyMsg() }, { true, new RaiseResultMsg { Succeeded = true } }, { true, Shot },
		{ false, new TwoPlayerPing() }, { false, new KeeperProgressMsg { FrameId = 3 } },
		{ false, new SyncMovingCmdMsg() }, { false, new KeepingResultMsg() },
		{ false, new SyncGKeepingCmdMsg { KeepParams = new() { Velocity = { 0, 0.3f, 0.4f }, Direction = { 0, 120, 90 }, Touch = { 120, 180 } } } },
	};

	/// <summary>
	/// The opponent's client must answer some match commands. If it sent too many answers, the server would close its connection.
	/// </summary>
	[Theory]
	[MemberData(nameof(MatchCommands))]
	public void Match_commands_are_rate_limited_before_they_reach_the_opponent(bool isShooter, IMessage command)
	{
		server.Change(home, static player => player.Slots[0].ShootSkillId = 1);
		StartFirstRound();
		home.DiscardMessages();
		away.DiscardMessages();
		var (sender, receiver) = isShooter ? (home, away) : (away, home);
		for (var second = 0; second < 5; second++, server.Wait(1))
			for (var i = 0; i < 290; i++)
				sender.Send(command);

		Assert.InRange(receiver.ReceiveMessages().Count(m => m.GetType() == command.GetType()), 0, 120);
	}

	[Fact]
	public void A_keeper_whose_frozen_client_prevents_the_shot_loses_the_match()
	{
		StartFirstRound();
		Wait(81, home, away);

		home.Take<OppCancelGame>();
		away.Take<YouLoseMsg>();
	}

	public static TheoryData<IMessage> OutdatedMessages =>
		new() { new SyncMovingCmdMsg { FrameId = 1 }, new EmojiMsg { FrameId = 1 }, new UseSkillMsg { SkillId = 2, FrameId = 1 } };

	/// <summary>
	/// The shooter's match clock follows the frame numbers of the keeper's messages. An old frame number must not stop it.
	/// </summary>
	[Theory]
	[MemberData(nameof(OutdatedMessages))]
	public void Outdated_messages_from_the_keeper_cannot_stop_the_shooters_match_clock(IMessage message)
	{
		server.Change(away, static player => player.Slots[0].KeepSkillId = 2);
		StartFirstRound();
		ReportKeeperProgress(seconds: 3);
		home.DiscardMessages();

		away.Send(message);

		Assert.Equal(keeperFrame - 3,
			home.ReceiveMessages().OfType<IGameCoreMessage>().Single(m => m.GetType() == message.GetType()).FrameId);
	}

	[Fact]
	public void Invalid_emojis_and_keeper_movements_are_not_forwarded_to_the_opponent()
	{
		StartFirstRound();
		away.Send(new EmojiMsg { Emoji = (EmojiType)99999 });
		away.Send(new SyncMovingCmdMsg { Direction = (SyncMovingCmdMsg.Types.Direction)77 });

		Assert.False(home.Has<EmojiMsg>() || home.Has<SyncMovingCmdMsg>());
	}

	[Fact]
	public void Results_that_are_reported_before_the_shot_are_ignored()
	{
		StartFirstRound();
		for (var i = 0; i < 5; i++)
		{
			away.Send(new KeepingResultMsg());
			home.Send(new ShootingResultMsg { IsGoal = true });
			ReportKeeperProgress(seconds: 3);
		}
		Assert.False(home.Has<KeepingResultMsg>() || home.Has<RoundFinishedMsg>());

		home.Send(Shot);
		ReportKeeperProgress(seconds: 2);
		home.Send(new ShootingResultMsg());
		away.Send(new KeepingResultMsg());
		Assert.False(away.Take<RoundFinishedMsg>().RoundRet.IsGoal);
	}

	/// <summary>The keeper's time limit starts with the shot, even if the shooter waited until the last moment.</summary>
	[Fact]
	public void A_shot_at_the_last_moment_does_not_shorten_the_time_for_reporting_its_result()
	{
		StartFirstRound();
		StayConnected(15, seconds: 5);
		ReportKeeperProgress(seconds: 2);
		home.Send(Shot);
		StayConnected(3, seconds: 5);
		Assert.False(home.Has<YouWinMsg>());

		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg { IsGoal = true });
		Assert.Equal(1u, home.Take<RoundFinishedMsg>().RoundRet.MyScore);
	}

	void StayConnected(int times, double seconds)
	{
		for (var i = 0; i < times; i++)
		{
			home.Send(new HeartBeat());
			ReportKeeperProgress(seconds);
		}
	}

	/// <summary>The keeper's client sends no progress until shortly before the keeper's time limit, then all of it together.</summary>
	[Fact]
	public void A_player_who_prevents_the_shot_by_holding_back_messages_loses_the_match()
	{
		StartFirstRound();
		Wait(50, home, away);
		Assert.False(away.Has<YouLoseMsg>());
		for (uint frame = 0; frame < 1500; frame += 100)
			away.Send(new KeeperProgressMsg { FrameId = frame });
		Wait(30, home, away);

		away.Take<YouLoseMsg>();
	}

	const float Corner = 0.5f, Middle = 0, Wide = 0.9f;

	/// <param name="side">The direction of the shot; positive to the left, as seen by the shooter</param>
	/// <param name="diveDirection">The direction of the keeper's dive, as for the shot; null for no dive</param>
	/// <param name="isGoal">The expected result; null if the shot is taken again</param>
	[Theory]
	[InlineData(Corner, null, false, true)]
	[InlineData(Corner, -200f, false, true)]
	[InlineData(Corner, 200f, false, null)]
	[InlineData(Corner, null, true, null)]
	[InlineData(Middle, null, false, null)]
	[InlineData(Wide, 300f, false, false)]
	public void If_players_report_different_results_the_path_of_the_shot_decides(
		float side, float? diveDirection, bool withSkill, bool? isGoal)
	{
		server.Change(home, static player => player.Slots[0].ShootSkillId = 1);
		StartFirstRound();
		if (withSkill)
			home.Send(new UseSkillMsg { SkillId = 1 });
		var shot = Shot;
		shot.BallParams.Direction[1] = side / 2;
		home.Send(shot);
		ReportKeeperProgress(seconds: 1);
		if (diveDirection is { } distance)
			away.Send(CreateDive(distance / 1000, distance));
		ReportKeeperProgress(seconds: 2);
		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg { IsGoal = false });

		foreach (var client in new[] { home, away })
			if (isGoal == null)
				Assert.True(client.Take<WaitNextTurnMsg>().NeedWaitNextTurn);
			else
				Assert.Equal(isGoal, client.Take<RoundFinishedMsg>().RoundRet.IsGoal);
	}

	/// <summary>This shot bounces in front of the goal and then flies over it.</summary>
	[Theory]
	[InlineData(null)]
	[InlineData(200f)]
	public void A_lob_over_the_goal_does_not_score_even_if_the_shooters_client_reports_a_goal(float? diveDirection)
	{
		StartFirstRound();
		var shot = Shot;
		shot.BallParams = new() { Speed = 1, Direction = { 0.21f, 0.05f, 1.4f } };
		home.Send(shot);
		ReportKeeperProgress(seconds: 1);
		if (diveDirection is { } distance)
			away.Send(CreateDive(distance / 1000, distance));
		ReportKeeperProgress(seconds: 6);
		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg { IsGoal = false });

		Assert.False(home.Take<RoundFinishedMsg>().RoundRet.IsGoal);
		Assert.Empty(server.Host.World.Players[away.Id].Matches.Disputers);
		Assert.Equal([away.Id], server.Host.World.Players[home.Id].Matches.Disputers);
	}

	SyncGKeepingCmdMsg CreateDive(float speed, float distance) =>
		new()
		{
			FrameId = keeperFrame,
			KeepParams = new() { Velocity = { 0, speed, 0.4f }, Direction = { 0, distance, 90 }, Touch = { distance, 120 } },
		};

	/// <summary>
	/// Skills increase the maximum speed of a shot, even if the shot is taken again. Both clients receive the same slowed-down shot, which
	/// still crosses the goal line at the same point.
	/// </summary>
	[Theory]
	[InlineData(false, false, 1.9, 2.2)]
	[InlineData(true, false, 2.2, 2.6)]
	[InlineData(true, true, 2.2, 2.6)]
	public void Shots_that_exceed_the_players_maximum_speed_are_slowed_down(bool withSkill, bool isRepeated, double min, double max)
	{
		server.Change(home, static player => player.Slots[0].ShootSkillId = 1);
		StartFirstRound();
		var spot = home.Take<StartShootingMsg>().ShooterPos;
		if (withSkill)
			home.Send(new UseSkillMsg { SkillId = 1 });
		if (isRepeated)
		{
			home.Send(Shot);
			server.Wait(2);
			home.Send(new ShootingResultMsg { IsGoal = true });
			away.Send(new KeepingResultMsg());
			server.Wait(5);
			home.DiscardMessages();
			away.DiscardMessages();
		}
		SShootingParams sentShot = new() { Speed = 1, Direction = { 3.3f, 0.7f, 0.6f }, RotSpeed = 300, Strength = 1 };
		home.Send(new SyncShootingCmdMsg { BallParams = sentShot });
		var confirmation = away.Take<SyncShootingCmdMsg>();
		away.Send(confirmation);

		var (sentPath, playedPath) = (ShotPath.Of(sentShot, spot), ShotPath.Of(confirmation.BallParams, spot));
		Assert.Equal(confirmation.BallParams, home.Take<SyncShootingCmdMsg>().BallParams);
		Assert.InRange(playedPath.AverageSpeed, min, max);
		Assert.Equal((sentPath.LateralPosition, sentPath.Height), (playedPath.LateralPosition, playedPath.Height),
			static (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 1);
	}

	/// <summary>Even the best keeper reaches only a third of the hardest ground shots into the corner.</summary>
	[Fact]
	public void Ground_shots_are_slow_enough_for_the_keeper_to_react()
	{
		StartFirstRound();
		var spot = home.Take<StartShootingMsg>().ShooterPos;
		home.Send(new SyncShootingCmdMsg { BallParams = new() { Speed = 1, Direction = { 3.2f, 0.8f, 0.05f } } });

		Assert.InRange(ShotPath.Of(away.Take<SyncShootingCmdMsg>().BallParams, spot).AverageSpeed, 1, 2.1);
	}

	[Theory]
	[InlineData(0.4f, true)]
	[InlineData(0.45f, false)]
	public void Dives_that_are_faster_than_the_keeper_can_move_are_ignored(float speed, bool isForwarded)
	{
		StartFirstRound();
		home.Send(Shot);
		away.Send(CreateDive(speed, 250));

		Assert.Equal(isForwarded, home.Has<SyncGKeepingCmdMsg>());
	}

	/// <summary>If a keeper could dive twice, the server couldn't rule out that they have reached the ball.</summary>
	[Theory]
	[InlineData(0.1, false)]
	[InlineData(2, true)]
	public void A_second_dive_is_ignored_until_the_keeper_has_got_up(double seconds, bool isForwarded)
	{
		StartFirstRound();
		home.Send(Shot);
		away.Send(CreateDive(-0.3f, -250));
		home.Take<SyncGKeepingCmdMsg>();
		ReportKeeperProgress(seconds);
		away.Send(CreateDive(0.3f, 250));

		Assert.Equal(isForwarded, home.Has<SyncGKeepingCmdMsg>());
	}

	/// <summary>
	/// The same player takes the shot again from the same spot. After a second dispute, the match ends without a winner, and both players
	/// keep their stakes.
	/// </summary>
	[Fact]
	public void A_match_ends_without_a_winner_if_a_retaken_shot_is_disputed_again()
	{
		var coins = server.Host.World.Players[home.Id].Coins;
		StartFirstRound();
		var spot = home.Take<StartShootingMsg>().ShooterPos;
		Dispute();
		Assert.True(home.Take<WaitNextTurnMsg>().NeedWaitNextTurn);
		Assert.False(away.Has<RoundFinishedMsg>());
		server.Wait(4);

		Assert.Equal(spot, home.Take<StartShootingMsg>().ShooterPos);
		away.Take<StartKeepingMsg>();
		Dispute();
		foreach (var client in new[] { home, away })
		{
			Assert.False(client.ReceiveMessages().OfType<WaitNextTurnMsg>().Last().NeedWaitNextTurn);
			client.Take<OppCancelGame>();
			var player = server.Host.World.Players[client.Id];
			Assert.Equal((coins, 15, 0), (player.Coins, player.Energy, player.Matches.Played));
		}

		void Dispute()
		{
			home.Send(Shot);
			server.Wait(2);
			home.Send(new ShootingResultMsg { IsGoal = true });
			away.Send(new KeepingResultMsg());
			server.Step();
		}
	}

	/// <summary>The player disconnects before receiving the message that the shot will be taken again.</summary>
	[Fact]
	public void A_shot_with_conflicting_results_is_retaken_after_a_disconnected_player_has_returned()
	{
		StartFirstRound();
		home.Send(Shot);
		server.Wait(2);
		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg());
		server.Step();
		home.DiscardMessages();
		away.Pipe.Dispose();
		Wait(8, home);
		Assert.False(home.Has<StartShootingMsg>());

		var reconnected = Reconnect(away);

		Assert.Empty(reconnected.Take<FightStateMsg>().Player1RoundResults);
		Assert.Equal(home.Take<StartShootingMsg>().ShooterPos, reconnected.Take<StartKeepingMsg>().ShooterPos);
	}

	/// <summary>The disconnected player wins the match, or only gets their stake back if no shot has been taken yet.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Giving_up_while_the_opponent_is_disconnected_loses_the_match(bool hasShot)
	{
		StartFirstRound();
		if (hasShot)
		{
			home.Send(Shot);
			server.Wait(2);
			home.Send(new ShootingResultMsg { IsGoal = true });
			away.Send(new KeepingResultMsg { IsGoal = true });
			server.Step();
		}
		home.Pipe.Dispose();
		server.Wait(1);

		away.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Wait(1);
		var reconnected = Reconnect(home);

		if (hasShot)
		{
			Assert.Equal([true], reconnected.Take<FightStateMsg>().Player1RoundResults);
			reconnected.Take<YouWinMsg>();
		}
		else
			reconnected.Take<OppCancelGame>();
		Player winner = server.Host.World.Players[home.Id], loser = server.Host.World.Players[away.Id];
		Assert.Equal((hasShot ? 1 : 0, hasShot ? 14 : 15), (winner.Matches.Won, winner.Energy));
		Assert.Equal((1, 0, 14), (loser.Matches.Played, loser.Matches.Won, loser.Energy));
	}

	/// <summary>Lets two players play one shot and report different results.</summary>
	/// <returns>Whether the shot is taken again</returns>
	bool PlayDisputedShot(ServerClient one, ServerClient other)
	{
		ServerClient[] clients = [one, other];
		foreach (var client in clients)
		{
			client.Send(new HandleStadiumsMsg { StadiumId = 1 });
			server.Step();
			client.DiscardMessages();
			client.Send(new ChallengeMsg());
			server.Step();
		}
		foreach (var client in clients)
			client.Send(new PlayerIntroFinishedMsg());
		server.Step();
		var shooter = clients.Single(static c => c.Has<StartShootingMsg>());
		shooter.Send(Shot);
		server.Wait(3);
		shooter.Send(new ShootingResultMsg { IsGoal = true });
		clients.Single(c => c != shooter).Send(new KeepingResultMsg { IsGoal = false });
		server.Step();
		Assert.Equal(one.Has<WaitNextTurnMsg>(), other.Has<WaitNextTurnMsg>());
		return one.Has<WaitNextTurnMsg>();
	}

	bool IsSuspicious(ServerClient client)
	{
		server.Step();
		return server.Host.World.Matches.Disputes.IsSuspicious(server.Host.World.Players[client.Id]);
	}

	[Fact]
	public void A_player_with_many_disputed_shot_results_is_a_suspected_cheater_for_a_week()
	{
		// Play one shot first, because players who leave a match before the first shot can't search for another one immediately.
		StartFirstRound();
		home.Send(Shot);
		ServerClient[] newcomers = [.. Enumerable.Range(0, 5).Select(i => server.Register($"Eva{i}"))];
		foreach (var newcomer in newcomers)
		{
			Assert.False(IsSuspicious(away));
			// From the third dispute on, the server believes the other player, so the shot isn't repeated.
			Assert.Equal(newcomer == newcomers[0] || newcomer == newcomers[1], PlayDisputedShot(newcomer, away));
		}
		Assert.True(IsSuspicious(away));
		Assert.DoesNotContain(newcomers, IsSuspicious);

		// Disputes with suspicious players don't count, and neither do a few disputes among many matches.
		server.Change(newcomers[0], player => player.Matches.Disputers.Add([901, 902, 903]));
		PlayDisputedShot(newcomers[0], home);
		Assert.False(IsSuspicious(newcomers[0]));
		server.Change(home, static player =>
		{
			player.Matches.Disputers.Add([901, 902, 903, 904]);
			player.Matches.Agreers.Add(Enumerable.Range(800, 19).Select(static i => (uint)i));
		});
		PlayDisputedShot(newcomers[1], home);
		Assert.False(IsSuspicious(home));

		server.Clock.Advance(8 * 86400);
		Assert.False(IsSuspicious(away));
	}

	[Fact]
	public void False_shot_results_from_new_accounts_do_not_make_an_honest_player_a_suspected_cheater()
	{
		StartFirstRound();
		home.Send(Shot);
		PlayDisputedShot(server.Register("Eva0"), away);
		server.Change(away, static player => player.Matches.Agreers.Add(900));
		for (var i = 1; i <= 5; i++)
			PlayDisputedShot(server.Register($"Eva{i}"), away);

		Assert.False(IsSuspicious(away));
	}

	/// <summary>One person with several accounts must not be able to make another player look suspicious.</summary>
	[Theory]
	[InlineData("203.0.113.5", false)]
	[InlineData("203.0.113.{0}", true)]
	public void Shot_results_disputed_by_several_accounts_at_one_IP_address_count_as_one_dispute(string address, bool isSuspicious)
	{
		StartFirstRound();
		home.Send(Shot);
		for (var i = 1; i <= 5; i++)
		{
			server.Network.ClientAddress = string.Format(CultureInfo.InvariantCulture, address, i);
			PlayDisputedShot(server.Register($"Eva{i}"), away);
		}

		Assert.Equal(isSuspicious, IsSuspicious(away));
	}

	/// <summary>
	/// After the server's computer was asleep or its disk was busy, many messages from both clients are waiting to be read.
	/// </summary>
	[Theory]
	[InlineData(25)]
	[InlineData(60)]
	[InlineData(3600)]
	public void A_match_continues_after_the_server_was_stalled(int seconds)
	{
		StartFirstRound();
		ReportKeeperProgress(seconds: 3);
		for (var second = 0; second < Math.Min(seconds, 600); second++)
		{
			for (var i = 0; i < 10; i++, keeperFrame += 3)
				away.Send(new KeeperProgressMsg { FrameId = keeperFrame });
			if (second % 5 == 0)
				foreach (var client in new[] { home, away })
					client.Send(new HeartBeat());
		}
		server.Clock.Advance(seconds);
		server.Wait(1, step: 0.1);

		home.Send(Shot);
		ReportKeeperProgress(seconds: 3);
		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg { IsGoal = true });
		Assert.All([home, away], static c => c.Take<RoundFinishedMsg>());
	}

	[Fact]
	public void Players_who_have_not_selected_a_stadium_can_also_reconnect_to_their_match()
	{
		ServerClient cara = server.Register("Cara"), dan = server.Register("Dan");
		foreach (var client in new[] { cara, dan })
			client.Send(new ChallengeMsg());
		server.Step();
		foreach (var client in new[] { cara, dan })
			client.Send(new PlayerIntroFinishedMsg());
		server.Step();
		dan.DiscardMessages();

		cara.Pipe.Dispose();
		server.Wait(2);
		var reconnected = Reconnect(cara);

		Assert.True(reconnected.Has<StartShootingMsg>()
			? dan.Has<StartKeepingMsg>()
			: reconnected.Has<StartKeepingMsg>() && dan.Has<StartShootingMsg>());
	}

	[Fact]
	public void A_match_is_cancelled_if_its_server_code_throws_an_exception()
	{
		StartFirstRound();
		var match = server.Host.World.Matches.Of(home.Id)!;
		server.Host.World.RunRequest("test", () => match.Run(static () => throw new InvalidOperationException("on purpose")));
		server.Step();

		home.Take<OppCancelGame>();
		away.Take<OppCancelGame>();
		Assert.Equal(15, server.Host.World.Players[home.Id].Energy);
	}
}
