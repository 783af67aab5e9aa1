/*
 * Tests the course of a round frame by frame: run-up, kick, flight, dive, catch and landing. Tests
 * send commands to a Pitch and advance it with Step, and SimulateRound combines a shot and a dive
 * in this way. Positions have X towards the goal, which is at 3000, Y to the side and Z upwards.
 * Results depend on exact frames, so the order of commands and steps matters throughout.
 */
using System.Numerics;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class RoundTests
{
	// Tests central and lateral kick spots, and the animations for all shot strengths.
	[Theory]
	[InlineData(Dummys.DummyType.DummyBall3, -1, 45)]
	[InlineData(Dummys.DummyType.DummyBall3, 0.2f, 32)]
	[InlineData(Dummys.DummyType.DummyBall3, 0.5f, 24)]
	[InlineData(Dummys.DummyType.DummyBall3, 0.7f, 26)]
	[InlineData(Dummys.DummyType.DummyBall3, 1, 24)]
	[InlineData(Dummys.DummyType.DummyBall1, 1, 24)]
	[InlineData(Dummys.DummyType.DummyBall10, 0.5f, 24)]
	public void The_shooters_foot_reaches_the_ball_in_the_frame_of_the_kick(Dummys.DummyType spot, float strength, int framesToKick)
	{
		using var pitch = new Pitch(spot);
		pitch.StartRound();
		// Remember where the ball lies before the kick, because it has already moved when the
		// distance is checked.
		var ballPosition = pitch.Ball.Node.Position;
		var toe = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyRToeNub, pitch.Me.Node)!;

		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(new(3000, 200, 100), strength) });
		var commandFrame = FrameManager.Instance.FrameId + 1;
		var foot = Vector3.Zero;
		// The frame limit ends the loop if the ball is never kicked.
		while (pitch.Ball.BallState == BallState.Ready && FrameManager.Instance.FrameId < 100)
		{
			// Read the toe before each step. After the loop, this is its position just before the
			// ball left.
			foot = toe.Position;
			pitch.Step();
		}

		// Step has already moved the clock on when the loop ends, hence the -1. If the command is
		// due in frame 6 and the run-up takes 24 frames, the kick is in frame 30 and the clock
		// shows 31.
		Assert.Equal(commandFrame + framesToKick, FrameManager.Instance.FrameId - 1);
		Assert.InRange(Vector3.Distance(ballPosition, foot), 0, 0.25f);

		// After a hard shot, the shooter runs a few more steps.
		var startPosition = pitch.Me.Node.Position;
		for (var i = 0; i < 30; i++)
			pitch.Step();
		// This checks both directions: a shot with full strength must carry the shooter further
		// than 0.5, and a weaker one must not.
		Assert.Equal(strength == 1, Vector3.Distance(startPosition, pitch.Me.Node.Position) > 0.5f);
		Nothing.In(pitch.Errors);
	}

	// In a match between two people, the keeper's client decides when the kick happens. The run-up starts before its response arrives.
	[Theory]
	[InlineData(2)]
	[InlineData(8)]
	[InlineData(20)]
	public void The_shooters_foot_reaches_the_ball_in_time_even_if_the_keepers_client_responds_late(int delayFrames)
	{
		using var pitch = new Pitch();
		// This must be set before the round starts. The shooter then waits for a person's client
		// instead of deciding alone.
		pitch.Opponent.Profile.BasicData.IsRobot = false;
		pitch.StartRound();
		var ballPosition = pitch.Ball.Node.Position;
		var toe = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyRToeNub, pitch.Me.Node)!;

		var (foot, clock) = (Vector3.Zero, FrameManager.Instance);
		for (var i = 0; i < 120 && pitch.Ball.BallState == BallState.Ready; i++)
		{
			// Report the keeper's progress before every step, so that their client always seems to
			// be 8 frames ahead.
			Game.Instance.ReciveMessage(new KeeperProgressMsg { FrameId = clock.FrameId + 8 });
			if (i == 10)
			{
				clock.CalculatePredictShootFrame();
				pitch.Me.ShootStrength = 1;
				pitch.Me.Shoot(Pitch.ShotAt(new(3000, 200, 100)));
			}
			// The response arrives late and sets the kick 4 frames into the future. With a delay
			// of 8, the run-up starts in pass 10, the response comes in pass 18 and the kick is
			// due 4 frames later.
			if (i == 10 + delayFrames)
				Game.Instance.ReciveMessage(new SyncShootingCmdMsg { FrameId = clock.FrameId + 4, BallParams = Pitch.ShotAt(new(3000, 200, 100)) });
			foot = toe.Position;
			pitch.Step();
		}

		Assert.Equal(BallState.Flying, pitch.Ball.BallState);
		Assert.InRange(Vector3.Distance(ballPosition, foot), 0, 0.25f);
	}

	[Fact]
	public void A_shot_that_arrives_after_its_scheduled_frame_is_executed_immediately()
	{
		using var pitch = new Pitch();
		pitch.StartRound();
		for (var i = 0; i < 60; i++)
			pitch.Step();

		// The clock is about 60 frames past the scheduled frame 1, so there is no time left for a
		// run-up.
		Game.Instance.ReciveMessage(new SyncShootingCmdMsg { FrameId = 1, BallParams = Pitch.ShotAt(new(3000, 200, 100)) });
		pitch.Me.Shoot(Pitch.ShotAt(new(3000, 200, 100)));
		pitch.Step();
		pitch.Step();

		Assert.Equal(BallState.Flying, pitch.Ball.BallState);
		// A run-up with no remaining time must not turn the shooter's position into NaN or
		// infinity.
		Assert.True(float.IsFinite(pitch.Me.Node.Position.Length()));
	}

	/// <summary>Shoots at one point and lets the keeper dive to another.</summary>
	/// <param name="leadTime">How long before the ball's arrival the dive reaches its target, in milliseconds</param>
	static BallResult SimulateRound(Pitch pitch, Vector3 shotTarget, Vector3 diveTarget, bool iKeep, int leadTime)
	{
		pitch.StartRound(iKeep);
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(shotTarget) });
		for (var i = 0; i < 60 && pitch.Ball.BallState == BallState.Ready; i++)
			pitch.Step();

		// Ask for the keeper after StartRound, because iKeep decides who that is.
		var keeper = Player.GetKeeper()!;
		// The calculation below writes the dive into this message, so its lists already have their
		// full lengths.
		SGKeepingParams jump = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		float time;
		if (iKeep)
			keeper.GetDiveParams(diveTarget, jump, out time);
		else
			keeper.GetDiveParams2(diveTarget, jump, out time, out _);
		// Wait until the dive has just enough time left. With a lead time of 60 and a dive of 300
		// milliseconds, 280 remain, which makes 8 steps. If 33 or less remain, or the value is
		// negative, the dive starts at once.
		for (var wait = 640 - leadTime - time; wait > 33; wait -= 33)
			pitch.Step();
		Pitch.Command(new SyncGKeepingCmdMsg { KeepParams = jump });
		// If nothing is decided within 60 frames, the result stays Unknow, which matches neither a
		// goal nor a save.
		for (var i = 0; i < 60 && pitch.Ball.BallResult == BallResult.Unknow; i++)
			pitch.Step();
		return pitch.Ball.BallResult;
	}

	[Theory]
	[InlineData(250, 180)]
	[InlineData(-250, 180)]
	[InlineData(280, 40)]
	[InlineData(-120, 120)]
	[InlineData(10, 220)]
	[InlineData(-60, 60)]
	public void The_keeper_can_only_save_a_shot_by_diving_to_the_correct_side(float side, float height)
	{
		using var pitch = new Pitch();
		// Mirroring a shot near the middle would still leave the keeper close to the ball. So 250
		// becomes -250, but 10 and -60 become 280.
		Vector3 shotTarget = new(3000, side, height), wrongSide = new(3000, MathF.Abs(side) > 100 ? -side : 280, 100);
		int[] leadTimes = [-90, -60, -30, 0, 30, 60, 90, 120, 180, 240, 300];
		// Both roles are tested, because SimulateRound calculates the dive with a different method
		// for each.
		foreach (var iKeep in new[] { true, false })
		{
			// One successful lead time is enough. Checking the contact with the keeper rules out
			// shots that simply missed the goal.
			Assert.Contains(leadTimes,
				leadTime => SimulateRound(pitch, shotTarget, shotTarget, iKeep, leadTime) == BallResult.Fail && pitch.Ball.CollideKeeper);
			Assert.All(leadTimes, leadTime => Assert.Equal(BallResult.Goal, SimulateRound(pitch, shotTarget, wrongSide, iKeep, leadTime)));
		}
		Nothing.In(pitch.Errors);
	}

	// Human players get at least four frames in which their dive can start. Robots need fewer, because they calculate the right moment.
	[Theory]
	[InlineData(true, 4)]
	[InlineData(false, 2)]
	public void A_well_timed_dive_reaches_every_point_in_the_goal(bool iKeep, int minFrames)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep);
		var keeper = Player.GetKeeper()!;
		// This covers 13 sides and 6 heights, up to 300 and 240. With 32 possible start frames,
		// each role needs 2496 flights.
		for (var side = -300; side <= 300; side += 50)
			for (var height = 20; height <= 240; height += 44)
			{
				var savingFrames = 0;
				for (var diveFrame = 0; diveFrame < 32; diveFrame++)
					savingFrames += Saves(new(3000, side, height), diveFrame) ? 1 : 0;
				Assert.True(savingFrames >= minFrames, $"{side} | {height}: {savingFrames} frames");
			}

		// Only updates the ball and the keeper, while the match clock is paused.
		bool Saves(Vector3 aim, int diveFrame)
		{
			pitch.Ball.ResetBallState();
			// The previous flight may have left the keeper in the middle of a dive, so position
			// and state machine both start again.
			keeper.ResetKeeper();
			keeper.StateMachine.StartPlayerStateMachine();
			pitch.Ball.SetShootingParams(Pitch.ShotAt(aim, time: 1050));
			pitch.Ball.Shoot();
			SGKeepingParams jump = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
			if (iKeep)
				keeper.GetDiveParams(aim, jump, out _);
			else
				keeper.GetDiveParams2(aim, jump, out _, out _);
			// The shot takes 1050 milliseconds, or about 32 frames, so 40 frames are enough for
			// the ball to arrive.
			for (var frame = 0; frame < 40 && pitch.Ball.BallResult == BallResult.Unknow; frame++)
			{
				if (frame == diveFrame)
					keeper.DiveByParas(jump);
				keeper.OnFixedUpdate();
				keeper.StateMachine.OnFixedUpdate();
				pitch.Ball.OnFixedUpdate();
				AnimationManager.Instance.OnFixedUpdate();
			}
			return pitch.Ball.BallResult == BallResult.Fail;
		}
	}

	/// <summary>
	/// The server rejects dives that are too flat, or too fast for the keeper's agility. The last value is the best player with the strongest
	/// skill.
	/// </summary>
	[Theory]
	[InlineData(0)]
	[InlineData(20)]
	[InlineData(100)]
	[InlineData(146)]
	public void The_server_accepts_all_possible_dives_and_rejects_impossibly_fast_ones(int agility)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		pitch.Me.ApplyAttributes(new() { InitialPassion = agility }, GameConfigurations.Instance.SetMyBaseConfig, true);
		// Use the settings from the server's own content folder, so that the test notices if the
		// client's dives and the server's limits drift apart.
		var limits = new Server.KeeperLimits(new Server.Catalogues(Path.Combine(ServerUnderTest.ContentFolder, "server")).Settings);
		var startPosition = pitch.Me.GetPosition();
		// An empty velocity has a speed of 0, so the first dive that moves replaces it.
		SGKeepingParams fastest = new();
		for (var step = -250; step <= 250; step += 50)
			for (var side = -600; side <= 600; side += 20)
				for (var height = 0; height <= 500; height += 20)
				{
					// The keeper may have stepped sideways before diving. The targets also reach
					// far beyond the goal, to 600 and 500, because a dive there must be accepted,
					// too.
					pitch.Me.SetPosition(startPosition with { Y = step });
					SGKeepingParams dive = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
					pitch.Me.GetDiveParams(new(startPosition.X, side, height), dive, out _);
					Assert.True(limits.IsPossible(dive, agility), $"to {side}, {height} from {step}: {dive}");
					if (Speed(dive) > Speed(fastest))
						fastest = dive;
				}

		// This dive is no faster than the fastest possible dive, but too flat.
		SGKeepingParams flat = new(fastest) { Velocity = { [1] = 0.8f * MathF.Sqrt(Speed(fastest)), [2] = 0.6f * MathF.Sqrt(Speed(fastest)) } };
		// Since 0.8² + 0.6² = 1, the sideways and upward parts together are as fast as the fastest
		// dive, but the upward part is only three quarters of the sideways one. The dive is a copy
		// made before the speed is raised below.
		Assert.False(limits.IsPossible(flat, agility));
		for (var i = 0; i < 3; i++)
			fastest.Velocity[i] *= 1.3f;
		Assert.False(limits.IsPossible(fastest, agility));

		// Returns the square of the speed. That is enough for comparisons, and the flat dive takes
		// the root.
		static float Speed(SGKeepingParams dive) => dive.Velocity.Sum(static part => part * part);
	}

	[Fact]
	public void A_caught_ball_stays_with_the_keeper_until_the_next_round()
	{
		using var pitch = new Pitch();
		SimulateRound(pitch, new(3000, 10, 220), new(3000, 10, 220), true, leadTime: 60);

		Assert.Equal(BallState.BeHold, pitch.Ball.BallState);
		Assert.Equal(pitch.Me.Node, pitch.Ball.Node.GetAbove<Player>()!.Node);

		for (var i = 0; i < 30; i++)
			pitch.Step();
		var heldPosition = pitch.Ball.Node.Position;
		// Releasing the ball must not move it noticeably in the next frame.
		pitch.Ball.ReleaseFromHoldingState();
		pitch.Step();
		Assert.InRange(Vector3.Distance(heldPosition, pitch.Ball.Node.Position), 0, 0.05f);

		pitch.StartRound();
		// The new round must also detach the ball from the keeper's node, or it would keep
		// following their hand.
		Assert.Equal((BallState.Ready, null), (pitch.Ball.BallState, pitch.Ball.Node.Parent));
	}

	/// <summary>After a short jump, the keeper lands while the flight animation is still playing.</summary>
	[Theory]
	[InlineData(80, 80)]
	[InlineData(-80, 80)]
	[InlineData(60, 40)]
	[InlineData(-300, 120)]
	public void The_landing_animation_of_the_keeper_has_no_sudden_jumps(int side, int height)
	{
		// The limit per frame doesn't apply to the first 6 frames, because the takeoff itself is a
		// fast movement.
		const int Takeoff = 6;
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		pitch.Step();
		Zt4Proto.SGKeepingParams dive = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		// The target is relative to the keeper's current position, not to the goal.
		pitch.Me.GetDiveParams(pitch.Me.GetPosition() + new Vector3(0, side, height), dive, out _);
		pitch.Me.DiveByParas(dive);
		for (var i = 0; i < Takeoff; i++)
			pitch.Step();
		var hand = pitch.Me.Node.FindChildRecursive("Bip01 R Hand")!;
		for (var i = 0; i < 60; i++)
		{
			var before = hand.Position;
			pitch.Step();
			Assert.InRange(Vector3.Distance(before, hand.Position), 0, 0.4f);
		}
		// The keeper must stand exactly on the ground again, without a remaining offset from the
		// flight.
		Assert.Equal(0, pitch.Me.GetPosition().Z);
	}

	[Fact]
	public void The_keeper_can_dive_again_after_landing()
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		pitch.Me.DiveByParas(new() { Velocity = { 0, 0.3f, 0.3f }, Direction = { 0, 1, 1 }, Touch = { 200, 100 } });
		for (var i = 0; i < 90; i++)
			pitch.Step();
		// A dive without a target must end, too.
		pitch.Me.DiveByParas(new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 200 } });
		for (var i = 0; i < 90; i++)
			pitch.Step();

		// The keeper may act again only after the landing is complete, so the state is checked
		// along with the permission. A landing that never ends would block every later dive.
		Assert.True(pitch.Me.haveOperateChance);
		Assert.Equal(0, pitch.Me.GetPosition().Z);
		Assert.Equal(PlayerState.StateProgress.completed,
			pitch.Me.StateMachine.GetPlayerState(PlayerStateEnum.PST_GK_DivingLanding)!.CurrentStateProgress);
	}
}
