/*
 * Checks the ball's flight, its collisions with the goal and the messages it sends, mostly by
 * stepping OnFixedUpdate by hand. Each test creates its own Pitch and disposes of it at the end.
 * Launch gives the ball an exact position and velocity, while the Pitch helpers aim a shot at a
 * point or simulate a swipe. Positions are (depth, side, height) in centimetres with the goal line
 * at depth 3000, and speeds are in centimetres per millisecond. The goal's nodes use engine
 * coordinates in metres instead, so tests that touch them convert between the two.
 */
using System.Numerics;
using Engine;
using Zt4Proto;
using ZT4;
using ZT4.Client;

namespace Tests;

public class BallTests
{
	/// <summary>
	/// Speed stays 1, so Direction carries the whole velocity. The reset must come first, because
	/// it moves the ball back to the penalty spot and would undo SetPosition.
	/// </summary>
	static void Launch(Ball ball, Vector3 from, Vector3 speed)
	{
		ball.ResetBallState();
		ball.SetPosition(from);
		ball.SetShootingParams(new() { Speed = 1, Direction = { speed.X, speed.Y, speed.Z } });
		ball.Shoot();
	}

	// The ball is so fast that it crosses the goal line within a single logic frame.
	[Theory]
	[InlineData(0, 290, 0, 260, BallResult.Goal)]
	[InlineData(0, 330, 0, 300, BallResult.Fail)]
	[InlineData(420, 100, 392, 100, BallResult.Fail)]
	[InlineData(-300, 100, -330, 100, BallResult.Goal)]
	[InlineData(0, 17, 0, 17, BallResult.Goal)]
	public void A_goal_only_counts_if_the_ball_crosses_the_line_between_the_posts_and_below_the_crossbar(
		float y, float z, float toY, float toZ, BallResult result)
	{
		using var pitch = new Pitch(hasKeeper: false);
		// The line at 3000 is crossed after 30 of the 33 units, so the height there counts, not
		// the one at the end. From 290 to 260 that is about 263, a goal; from 330 to 300 it is
		// about 303, a miss.
		Vector3 from = new(2970, y, z), to = new(3003, toY, toZ);
		// Compensate for gravity, and disable the collision with the bar, so that the ball reaches exactly the given point.
		var speed = (to - from) / Time.DeltaTimeMs + new Vector3(0, 0, Player.GetShooterConfig<float>("BallGravity") * Time.DeltaTimeMs / 2);
		EntityManager.Instance.GetEntity(Etype.Goal)!.Node.FindChildRecursive("ColBar")!.Name = "Bar";

		Launch(pitch.Ball, from, speed);
		pitch.Ball.OnFixedUpdate();

		Assert.Equal(result, pitch.Ball.BallResult);
	}

	/// <summary>
	/// Positive sides are on the left: 320 is expected in the left top area, -140 in the right one.
	/// </summary>
	[Theory]
	[InlineData(320, 250, "col_trigger_LeftTop")]
	[InlineData(-140, 20, "col_trigger_Right")]
	[InlineData(90, 190, "col_trigger_Top")]
	public void The_game_detects_which_part_of_the_goal_the_ball_has_entered(float side, float height, string area)
	{
		using var pitch = new Pitch(hasKeeper: false);
		Goal.GetGoal()!.ReciveMessage(new StartShootingMsg());

		pitch.Shoot(Pitch.ShotAt(new(3000, side, height)));

		Assert.Equal(area, pitch.Ball.CollideTecArea);
	}

	/// <summary>
	/// The board ends at side 50. At 40 the ball hits its face and returns with half of its speed
	/// of 1.5; at 65 its centre passes 15 outside the edge, and it flies on with 90 percent, which
	/// is 1.35.
	/// </summary>
	[Theory]
	[InlineData(40, -0.75f)]
	[InlineData(65, 1.35f)]
	public void A_ball_bounces_off_an_obstacle_but_slows_down_if_it_only_grazes_it(float side, float expectedSpeed)
	{
		using var pitch = new Pitch(hasKeeper: false);
		EntityManager.Instance.RegisterEntity(new Board());

		Launch(pitch.Ball, new(2470, side, 100), new(1.5f, 0, 0));
		pitch.Ball.OnFixedUpdate();

		// The sign of X is put on the length of the velocity, so one number tells both how fast
		// the ball is and whether it came back.
		Assert.InRange(pitch.Ball.Speed.Length() * MathF.Sign(pitch.Ball.Speed.X), expectedSpeed - 0.02f, expectedSpeed + 0.02f);
	}

	/// <summary>A board between the ball and the goal. It is one metre wide.</summary>
	sealed class Board : Entity
	{
		readonly Polygon2D outline = new() { Name = "board" };

		public Board()
		{
			// The first number is the depth of the board. The four pairs after it are the side and
			// height of its corners: (-50, 0), (50, 0), (50, 200) and (-50, 200).
			outline.rect.AddRange([2500, -50, 0, 50, 0, 50, 200, -50, 200]);
			Node.Create("Board").Add(this);
		}

		public override Etype GetEntityType() => Etype.Hammer;

		public override List<Polygon2D> GetAllPolygonColliders() => [outline];
	}

	[Fact]
	public void A_rolling_ball_does_not_accelerate_after_hitting_a_post()
	{
		using var pitch = new Pitch(hasKeeper: false);
		pitch.Shoot(Pitch.Swipe(150, pitch.BallOnScreen, Pitch.OnScreen(new(3000, 361, 10))));
		var reboundVelocity = pitch.Ball.Speed;
		for (var i = 0; i < 45; i++)
			pitch.Ball.OnFixedUpdate();

		Assert.True(reboundVelocity.X < 0);
		// The comparison is exact, so a rolling ball must not slow down either. Height is left
		// out, as it may still change while the ball settles.
		Assert.Equal((reboundVelocity.X, reboundVelocity.Y), (pitch.Ball.Speed.X, pitch.Ball.Speed.Y));
	}

	/// <summary>If the ball had an invalid position, the camera that follows it would show nothing.</summary>
	[Fact]
	public void A_ball_with_an_invalid_rotation_can_be_returned_to_the_penalty_spot()
	{
		using var pitch = new Pitch(hasKeeper: false);
		var spot = pitch.Ball.Node.Position;
		// The spot was read before this line, while the node was still valid. A NaN that reached
		// any coordinate during the reset would make the comparison fail.
		pitch.Ball.Node.LocalRotation = new(float.NaN, 0, 0, 1);
		pitch.Ball.ResetBallState();
		Assert.Equal(spot, pitch.Ball.Node.Position);
	}

	[Fact]
	public void Even_the_fastest_shot_bounces_off_the_post()
	{
		using var pitch = new Pitch(hasKeeper: false);
		// Each start shifts by one unit where the ball is at the end of a frame. A check that
		// looked only at those end points would let the ball jump through the post from some of
		// the starts.
		for (var start = 2800; start < 2900; start++)
		{
			Launch(pitch.Ball, new(start, 361, 100), new(2.3f, 0, 0.1f));
			for (var i = 0; i < 5; i++)
				pitch.Ball.OnFixedUpdate();
			// CollideKeeper must be true although this pitch has no keeper: touching the post sets
			// it as well.
			Assert.True(pitch.Ball.CollideKeeper && pitch.Ball.Speed.X < 0 && pitch.Ball.BallResult == BallResult.Fail,
				$"from {start}: {pitch.Ball.Speed}");
		}
	}

	[Fact]
	public void The_crossbar_deflects_high_hits_upwards_and_low_hits_downwards()
	{
		using var pitch = new Pitch(hasKeeper: false);
		foreach (var side in new[] { -1, 1 })
		{
			// The bar is at height 286, so the ball arrives with its centre 12 above it (298) or
			// 12 below it (274). Multiplying by side lets one assertion cover both directions.
			Launch(pitch.Ball, new(2950, 0, 286 + side * 12), new(1.5f, 0, 0));
			pitch.Ball.OnFixedUpdate();
			pitch.Ball.OnFixedUpdate();
			Assert.True(pitch.Ball.Speed.Z * side > 0.1f, $"{side}: {pitch.Ball.Speed}");
		}
	}

	[Fact]
	public void Headwind_does_not_blow_a_slow_ball_out_of_the_net()
	{
		using var pitch = new Pitch(hasKeeper: false);
		Court.GetCourt()!.WinDir = new(0, 0, -120);
		pitch.Shoot(Pitch.Swipe(500, pitch.BallOnScreen, Pitch.OnScreen(new(3000, 0, 10))));
		// The shot is already over here. The extra frames give the wind time to push the resting
		// ball back across the line.
		for (var i = 0; i < 90; i++)
			pitch.Ball.OnFixedUpdate();

		Assert.Equal(BallResult.Goal, pitch.Ball.BallResult);
		Assert.True(pitch.Ball.GetPosition().X > 3000, $"{pitch.Ball.GetPosition()}");
	}

	// A fast ball can already be deep inside the net at the end of the frame.
	[Theory]
	[InlineData(3150, 390, 100, 0.5f, -3, 0)]
	[InlineData(3150, 0, 310, 0.5f, 0, -3)]
	public void The_outside_of_the_net_deflects_the_ball(float x, float y, float z, float forwardSpeed, float sideSpeed, float upSpeed)
	{
		using var pitch = new Pitch(hasKeeper: false);
		// Both rows start behind the goal line but outside the net, beside it at side 390 or above
		// it at height 310, and move inwards at 3 per millisecond.
		Launch(pitch.Ball, new(x, y, z), new(forwardSpeed, sideSpeed, upSpeed));
		pitch.Ball.OnFixedUpdate();

		// Only the axis of the approach is checked. Its speed must turn from -3 to more than 1, so
		// the ball has to bounce away and not merely stop.
		Assert.True(sideSpeed != 0 ? pitch.Ball.Speed.Y > 1 : pitch.Ball.Speed.Z > 1, $"{pitch.Ball.Speed}");
	}

	[Fact]
	public void Shrinking_the_goal_also_shrinks_its_colliders()
	{
		using var pitch = new Pitch(hasKeeper: false);
		var goal = Goal.GetGoal()!;
		// Both sizes are read before the message, as it changes the colliders in place. BarSize
		// takes the widest of the goal's boxes.
		var (barSize, boxSize) = (BarSize(), goal.GetCollideBox().Extends.X);
		goal.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgHaveModelPropetyChanged)
			.Put("name", "dummygoalnet").Put("preScale", Vector3.One).Put("nowScale", new Vector3(0.8f)));

		Assert.Equal((barSize * 0.8f, boxSize * 0.8f), (BarSize(), goal.GetCollideBox().Extends.X));

		float BarSize() => goal.GetAllBoxColliders().Max(static b => b.Extends.X);
	}

	[Fact]
	public void A_rolling_ball_leaves_no_trail()
	{
		using var pitch = new Pitch(hasKeeper: false);
		Launch(pitch.Ball, pitch.Ball.GetPosition(), new(0.3f, 0, 0));
		for (var i = 0; i < 30; i++)
			pitch.Ball.OnFixedUpdate();

		Assert.Equal((Ball.BallRadius, 0), (pitch.Ball.GetPosition().Z, pitch.Ball.Speed.Z));
		// Rolling counts as one rebound in each frame, so 30 frames give 30 rebounds while the
		// height stays exactly one radius.
		Assert.Equal(30, pitch.Ball.ReboundTimes);
		Assert.False(pitch.Ball.Node.GetBelow<Trail>()!.Enabled);
	}

	[Theory]
	[InlineData(100, 0.1f)]
	[InlineData(300, 0.5f)]
	[InlineData(-300, -0.5f)]
	public void A_goal_is_reported_once_and_the_ball_stays_in_the_net(float side, float sideSpeed)
	{
		using var pitch = new Pitch(hasKeeper: false);
		var listener = new Listener();
		EntityManager.Instance.RegisterEntity(listener);
		Launch(pitch.Ball, new(2950, side, 100), new(1.6f, sideSpeed, 0.1f));
		for (var i = 0; i < 60; i++)
			pitch.Ball.OnFixedUpdate();

		Assert.Equal(1, listener.Received.Count(m => m is BallGoalMsg));
		// The count must stay at one even though the ball goes on touching the net during the 60
		// frames.
		Assert.Equal(1, listener.Received.Count(m => m is BallCollideInsideMsg { Who: Etype.GoalNet }));
		var (ballPosition, cage) = (pitch.Ball.GetPosition(), Entity.cageBoundary!);
		// The centre has to stay one radius away from the back and the sides of the cage.
		// LeftBottom has the larger Y, because positive sides are on the left.
		Assert.InRange(ballPosition.X, 3100, cage.LeftBottom.X - Ball.BallRadius);
		Assert.InRange(ballPosition.Y, cage.RightBottom.Y + Ball.BallRadius, cage.LeftBottom.Y - Ball.BallRadius);
	}

	/// <summary>
	/// The side and height are metres in the goal's own rotated frame, and the time is passed on to
	/// ShotAt. A side of 3.2 lies just inside a post, 4.2 outside it.
	/// </summary>
	[Theory]
	[InlineData(25, -3.2f, 1, 660, true)]
	[InlineData(25, 3.2f, 1, 660, true)]
	[InlineData(-30, 0, 1, 660, true)]
	[InlineData(25, 3.2f, 1.7f, 1300, true)]
	[InlineData(40, 3.2f, 1, 1000, true)]
	[InlineData(25, -4.2f, 1, 660, false)]
	[InlineData(25, 4.2f, 1, 660, false)]
	public void A_rotated_goal_only_catches_balls_that_enter_between_its_posts(float degrees, float side, float height, float time, bool isGoal)
	{
		using var pitch = new Pitch(hasKeeper: false);
		var goal = Goal.GetGoal()!;
		goal.Rotate(degrees);
		// Move the goal line back to the far post of the rotated goal, as career levels with rotated goals do.
		var (line, goalBounds) = (Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine)!, goal.GoalBounds);
		// At 30 degrees the sine is 0.5, which moves the line by a quarter of the width of the
		// bounds. The absolute value gives the same shift for both directions of rotation.
		line.Position = line.Position with { Z = goalBounds.Min.Z + goalBounds.Size.X / 2 * MathF.Abs(MathF.Sin(degrees * MathF.PI / 180)) };
		pitch.Ball.InitialAllParams();
		pitch.Me.Shoot(Pitch.ShotAt(CoordinateSysExt.ToMyVector3(goal.Net!.ToWorld(new(side, height, 0))), time: time));
		pitch.Ball.Shoot();
		var maxDepth = 0f;
		for (var i = 0; i < 120; i++)
		{
			pitch.Ball.OnFixedUpdate();
			// The deepest point is kept, because a ball that broke through the back of the net and
			// returned would look correct at the end.
			maxDepth = Math.Max(maxDepth, goal.Net.ToLocal(CoordinateSysExt.ToEngineVector3(pitch.Ball.GetPosition())).Z);
		}

		var ballPosition = goal.Net.ToLocal(CoordinateSysExt.ToEngineVector3(pitch.Ball.GetPosition()));
		var isInNet = MathF.Abs(ballPosition.X) < 3.4f && ballPosition.Z is > 1 and < 2.4f;
		// All three values must equal isGoal. For a miss, the last one therefore demands that the
		// ball flew more than 2.9 metres past the line instead of being caught by something.
		Assert.Equal((isGoal, isGoal, isGoal), (pitch.Ball.BallResult == BallResult.Goal, isInNet, maxDepth < 2.9f));
	}

	[Fact]
	public void The_normal_goal_can_be_restored_after_it_was_replaced_with_a_bin()
	{
		using var pitch = new Pitch(hasKeeper: false);
		var goal = Goal.GetGoal()!;
		var usual = goal.GetCollideBox();

		goal.PveInit("trash_gate_blue");
		Assert.False(goal.HasNet);
		// The lower limit makes sure that the bounds belong to a real object and haven't collapsed
		// to nothing.
		Assert.True(goal.GetCollideBox().Extends.X < 1.5f && goal.GoalBounds.Size.X > 0.2f);
		Assert.False(goal.DummyGoalNet!.FindChildRecursive("GoalModel/Origin")!.Active);

		goal.PveClean();
		Assert.True(goal.HasNet);
		Assert.Equal((usual.Center, usual.Extends, "GoalCollision"),
			(goal.GetCollideBox().Center, goal.GetCollideBox().Extends, goal.Node.FindChildRecursive("Origin/GoalBounds")!.Layer));
		Assert.True(goal.DummyGoalNet!.FindChildRecursive("GoalModel/Origin")!.Active);
	}

	[Fact]
	public void Simulating_the_ball_allocates_no_memory()
	{
		using var pitch = new Pitch();
		pitch.StartRound();
		// These frames run first so that one-time allocations, such as growing lists and filling
		// caches, aren't counted.
		for (var i = 0; i < 40; i++)
			Frame();
		var before = GC.GetAllocatedBytesForCurrentThread();
		for (var i = 0; i < 100; i++)
			Frame();
		// Even the smallest object takes more than 20 bytes, so one allocation per frame would add
		// over 2000 bytes and fail.
		Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100);

		void Frame()
		{
			// The ball is put back each time, so every frame simulates the same flight towards the
			// keeper and the shot never ends.
			pitch.Ball.SetPosition(2300, 0, 150);
			(pitch.Ball.BallState, pitch.Ball.Speed) = (BallState.Flying, new(1.2f, 0, 0.2f));
			pitch.Ball.OnFixedUpdate();
			pitch.Opponent.GetAllBoxColliders();
			pitch.Opponent.OnFixedUpdate();
			pitch.Opponent.StateMachine.OnFixedUpdate();
			AnimationManager.Instance.OnFixedUpdate();
		}
	}

	/// <summary>Records all messages. Also creates a new entity whenever it receives one, which must not cause an error.</summary>
	sealed class Listener : Entity
	{
		public readonly List<Google.Protobuf.IMessage> Received = [];

		public Listener() => Node.Create("Listener").Add(this);

		public override Etype GetEntityType() => Etype.Hammer;

		public override void ReciveMessage(Google.Protobuf.IMessage message)
		{
			Received.Add(message);
			// The entity added for the previous message is removed first, so there is at most one.
			// Both calls change the registered entities while a message is being delivered.
			EntityManager.Instance.RemoveEntity(Etype.Chain);
			EntityManager.Instance.RegisterEntity(new AddedEntity());
		}
	}

	sealed class AddedEntity : Entity
	{
		public AddedEntity() => Node.Create("AddedEntity").Add(this);

		/// <summary>
		/// This must be the type that Listener removes, or the added entities would pile up.
		/// </summary>
		public override Etype GetEntityType() => Etype.Chain;
	}
}
