/*
 * Checks that one side of a duel cannot steer, flood or hang the game of the other by what it
 * sends, and that the server copes when a link breaks, time jumps or a step of a match throws.
 * Begin starts the duel, in which home shoots and away keeps; a test then sends as one of them and
 * looks at what reaches the other. Keep plays the keeper's running game, with a frame count that
 * goes on from call to call. Dispute and IsSuspicious serve the question whom the server takes for
 * a liar, which needs several pairs of players.
 */
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

// What one player sends must never decide what the other one's game does.
partial class DuelTests
{
	/// <summary>The keeper's game goes on, and says so.</summary>
	void Keep(double seconds)
	{
		// Three frames for a tenth of a second, so the keeper's game runs at 30 frames a second
		// and Keep(3) brings it to about frame 90.
		for (var left = seconds; left > 0; left -= 0.1, keeperFrame += 3)
		{
			away.Send(new KeeperProgressMsg { FrameId = keeperFrame });
			server.Wait(0.1);
		}
	}

	/// <summary>
	/// The next frame to report, kept between calls so that the keeper's game does not jump back.
	/// </summary>
	uint keeperFrame;

	[Theory]
	[InlineData(4294967290)]
	[InlineData(0)]
	public void A_keeper_can_neither_swap_the_ball_nor_keep_it_from_flying(uint frame)
	{
		Begin();
		Keep(seconds: 3);
		home.Send(Shot);
		// The keeper's game gets the ball and has to send it back. Here it does so fifty times,
		// with another direction and a frame that is either 0 or five below the greatest uint.
		var other = away.Take<SyncShootingCmdMsg>();
		(other.FrameId, other.BallParams.Direction[1]) = (frame, 3);
		for (var i = 0; i < 50; i++)
			away.Send(other);

		var played = home.Take<SyncShootingCmdMsg>();

		Assert.Equal(Shot.BallParams, played.BallParams);
		// keeperFrame - 3 is the last frame that was reported. The ball must fly from there or
		// shortly after, whatever frame the keeper put in.
		Assert.InRange(played.FrameId, keeperFrame - 3, keeperFrame + 40);
		Assert.False(home.Has<SyncShootingCmdMsg>());
	}

	[Fact]
	public void A_keeper_who_judges_a_ball_that_he_has_held_back_lets_it_fly_first()
	{
		Begin();
		Keep(seconds: 3);
		home.Send(Shot);
		home.Forget();

		away.Send(new KeepingResultMsg());

		// Looks at what lies before the verdict: exactly one ball, the one that was shot. A
		// verdict that came first would leave the list empty.
		Assert.Equal([Shot.BallParams], home.Unread.TakeWhile(static m => m is not KeepingResultMsg).OfType<SyncShootingCmdMsg>().Select(static s => s.BallParams));
	}

	/// <summary>
	/// The flag says whether the shooter or the keeper sends the command.
	/// </summary>
	public static TheoryData<bool, IMessage> Commands => new()
	{
		{ true, new TwoPlayerPing() }, { true, new TwoPlayerPong() }, { true, new ShooterProgressMsg() }, { true, new EmojiMsg() }, { true, new UseSkillMsg { SkillId = 1 } },
		{ true, new RaiseMoneyMsg() }, { true, new RaiseResultMsg { Succeeded = true } }, { true, Shot },
		{ false, new TwoPlayerPing() }, { false, new KeeperProgressMsg { FrameId = 3 } }, { false, new SyncMovingCmdMsg() }, { false, new KeepingResultMsg() },
		{ false, new SyncGKeepingCmdMsg { KeepParams = new() { Velocity = { 0, 0.3f, 0.4f }, Direction = { 0, 120, 90 }, Touch = { 120, 180 } } } },
	};

	/// <summary>Some of these the other one's game has to answer, and a link that says too much is closed.</summary>
	[Theory]
	[MemberData(nameof(Commands))]
	public void Nobody_can_flood_the_others_game(bool isShooter, IMessage command)
	{
		// Gives home the skill that the UseSkillMsg among the commands names.
		server.Change(home, static player => player.Slots[0].ShootSkillId = 1);
		Begin();
		home.Forget();
		away.Forget();
		var (one, other) = isShooter ? (home, away) : (away, home);
		for (var second = 0; second < 5; second++, server.Wait(1))
			for (var i = 0; i < 290; i++)
				one.Send(command);

		// Five times 290 make 1450 messages, of which at most 120 may arrive. None at all is fine
		// too, as the sender's link may be closed.
		Assert.InRange(other.Unread.Count(m => m.GetType() == command.GetType()), 0, 120);
	}

	[Fact]
	public void A_keeper_whose_game_stands_still_has_not_won_because_nobody_could_shoot()
	{
		Begin();
		Wait(81, home, away);

		// Away sent no progress for 81 seconds, so the missing shot is laid to the keeper: he
		// loses, and home is told that the other one has gone.
		home.Take<OppCancelGame>();
		away.Take<YouLoseMsg>();
	}

	[Fact]
	public void What_does_not_exist_reaches_nobody()
	{
		Begin();
		// C# enums, and the messages that carry them, can hold numbers without a name, so the
		// server has to sort them out itself.
		away.Send(new EmojiMsg { Emoji = (EmojiType)99999 });
		away.Send(new SyncMovingCmdMsg { Direction = (SyncMovingCmdMsg.Types.Direction)77 });

		Assert.False(home.Has<EmojiMsg>() || home.Has<SyncMovingCmdMsg>());
	}

	/// <summary>Two players of the same server meet, and tell of the only ball that is played.</summary>
	void Dispute(ServerClient one, ServerClient other, bool differ)
	{
		ServerClient[] both = [one, other];
		foreach (var client in both)
		{
			client.Send(new HandleStadiumsMsg { StadiumId = 1 });
			server.Step();
			// Who has just played calls that opponent.
			server.Host.World.Matches.Company.Part(client.Id);
			// Otherwise a StartShootingMsg from an earlier match might remain, and Single below
			// would find two shooters.
			client.Forget();
			client.Send(new ChallengeMsg());
			server.Step();
		}
		foreach (var client in both)
			client.Send(new PlayerIntroFinishedMsg());
		server.Step();
		var shooter = both.Single(static c => c.Has<StartShootingMsg>());
		shooter.Send(Shot);
		server.Wait(3);
		shooter.Send(new ShootingResultMsg { IsGoal = true });
		// The shooter claims a goal, and the keeper agrees or not. The round has to end for both
		// in either case.
		both.Single(c => c != shooter).Send(new KeepingResultMsg { IsGoal = !differ });
		server.Step();
		Assert.All(both, static c => c.Take<RoundFinishedMsg>());
	}

	bool IsSuspicious(ServerClient client)
	{
		server.Step();
		return server.Host.World.Matches.Honesty.IsSuspicious(server.Host.World.Players[client.Id]);
	}

	[Fact]
	public void Three_liars_brand_nobody_and_who_lies_to_everybody_is_found_out_for_a_while()
	{
		// Who left it before the first ball would meet nobody.
		Begin();
		home.Send(Shot);
		ServerClient[] liars = [.. Enumerable.Range(0, 3).Select(i => server.Register($"Liar{i}"))];
		foreach (var liar in liars)
			Dispute(liar, home, differ: true);
		Assert.False(IsSuspicious(home));

		ServerClient[] honest = [.. Enumerable.Range(0, 3).Select(i => server.Register($"Eva{i}"))];
		// In a ring, 0 with 1, 1 with 2, 2 with 0, so each of the three has agreed with two others
		// before away contradicts them. The liars who contradicted home had no such matches.
		for (var i = 0; i < 3; i++)
			Dispute(honest[i], honest[(i + 1) % 3], differ: false);
		foreach (var other in honest)
			Dispute(other, away, differ: true);
		Assert.True(IsSuspicious(away));
		Assert.DoesNotContain(honest, IsSuspicious);

		// Eight days later the suspicion is gone.
		server.Clock.Advance(8 * 86400);
		Assert.False(IsSuspicious(away));
	}

	/// <summary>The machine slept, or its disk was busy. Both games went on, and what they said lies there.</summary>
	[Theory]
	[InlineData(25)]
	[InlineData(60)]
	[InlineData(3600)]
	public void A_server_that_stood_still_goes_on_with_the_duel(int seconds)
	{
		Begin();
		Keep(seconds: 3);
		// All this is sent without a step of the server in between, so it piles up. For 3600
		// seconds it stops at 600, which is 6000 progress messages.
		for (var second = 0; second < Math.Min(seconds, 600); second++)
		{
			for (var i = 0; i < 10; i++, keeperFrame += 3)
				away.Send(new KeeperProgressMsg { FrameId = keeperFrame });
			if (second % 5 == 0)
				foreach (var client in new[] { home, away })
					client.Send(new HeartBeat());
		}
		// The whole pause passes in one leap, and only then does the server get to what has been
		// sent.
		server.Clock.Advance(seconds);
		server.Wait(1, step: 0.1);

		home.Send(Shot);
		Keep(seconds: 3);
		home.Send(new ShootingResultMsg { IsGoal = true });
		away.Send(new KeepingResultMsg { IsGoal = true });
		Assert.All([home, away], static c => c.Take<RoundFinishedMsg>());
	}

	/// <summary>Such a one has neither a stake nor a last match.</summary>
	[Fact]
	public void Who_never_chose_a_stadium_leaves_nobody_hanging()
	{
		ServerClient cara = server.Register("Cara"), dan = server.Register("Dan");
		foreach (var client in new[] { cara, dan })
			client.Send(new ChallengeMsg());
		server.Step();
		foreach (var client in new[] { cara, dan })
			client.Send(new PlayerIntroFinishedMsg());
		server.Step();
		dan.Forget();

		cara.Pipe.Dispose();
		server.Wait(2);
		var back = ComeBack(cara);

		// One must shoot and the other keep, whichever way round. Dan forgot his messages before
		// the link broke, so his part has to be told to him anew.
		Assert.True(back.Has<StartShootingMsg>() ? dan.Has<StartKeepingMsg>() : back.Has<StartKeepingMsg>() && dan.Has<StartShootingMsg>());
	}

	[Fact]
	public void A_match_whose_step_fails_is_broken_off()
	{
		Begin();
		var match = server.Host.World.Matches.Of(home.Id)!;
		// The exception is thrown inside the match's own step. The server must go on and tell both
		// sides that the match is over.
		server.Host.World.Do("test", () => match.Do(static () => throw new InvalidOperationException("on purpose")));
		server.Step();

		home.Take<OppCancelGame>();
		away.Take<OppCancelGame>();
		Assert.Equal(15, server.Host.World.Players[home.Id].Energy);
	}
}
