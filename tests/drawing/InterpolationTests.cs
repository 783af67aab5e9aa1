/*
 * Measures how evenly objects appear to move when frames are drawn more often than the game logic
 * runs. The first test records a real shot frame by frame and compares the raw positions with the
 * interpolated ones. The second builds one small scene by hand and checks which kinds of movement
 * are interpolated and which are shown at their final position at once.
 */
using System.Numerics;
using Engine;
using Xunit.Abstractions;
using ZT4.Client;

namespace Tests;

/// <summary>Checks that objects move smoothly, although the game logic only runs 30 times per second.</summary>
public sealed class InterpolationTests(ITestOutputHelper output)
{
	/// <summary>
	/// Returns how much the movement varies between frames, relative to its average. 0 is perfectly even, and 2 means that the object stops in
	/// every second frame.
	/// </summary>
	static float Unevenness(IEnumerable<Vector3> positions)
	{
		// Compares each step with the next one. Steps of 0, 1, 0, 1 differ by 1 and average 0.5,
		// which gives 2. At least three positions are needed, and an object that never moves gives
		// NaN.
		var steps = positions.Zip(positions.Skip(1), (a, b) => b - a).ToList();
		return steps.Zip(steps.Skip(1), Vector3.Distance).Average() / steps.Average(s => s.Length());
	}

	[Theory]
	[InlineData(60)]
	[InlineData(47)]
	public void Moving_objects_are_interpolated_between_logic_frames_in_a_match(int framesPerSecond)
	{
		using var game = new GameUnderTest("interpolation");
		game.Register("Ana");
		game.PlayUntil(() => FrameManager.Instance.InBattle && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING
			&& Ball.GetBall()?.BallState == BallState.Flying, "the local player's shot");
		// Set only once the ball is flying, so that the wait for the shot does not run at this
		// rate. 47 is no multiple of 30, so logic frames fall irregularly between the drawn ones.
		game.FrameTime = 1f / framesPerSecond;
		var (ball, keeper, camera) = (Ball.GetBall()!.Node, Player.GetKeeper()!.Node.FindChildRecursive("Bip01 L Hand")!,
			CameraManager.Instance!.ShootCamera!);
		// Covers about 0.4 s of flight: 24 frames at 60 per second, or 18 at 47.
		var frames = Enumerable.Range(0, framesPerSecond * 2 / 5).Select(_ =>
		{
			game.Frame();
			return (Ball: ball.Position, ShownBall: ball.InterpolatedPosition, Hand: keeper.Position, ShownHand: keeper.InterpolatedPosition,
				Camera: camera.Node.InterpolatedPosition);
		}).ToList();

		var ballUnevenness = Unevenness(frames.Select(f => f.ShownBall));
		var handUnevenness = Unevenness(frames.Select(f => f.ShownHand));
		var cameraUnevenness = Unevenness(frames.Select(f => f.Camera));
		output.WriteLine($"ball {Unevenness(frames.Select(f => f.Ball)):0.00} shown {ballUnevenness:0.00}, "
			+ $"hand {Unevenness(frames.Select(f => f.Hand)):0.00} shown {handUnevenness:0.00}, camera {cameraUnevenness:0.00}");
		Assert.InRange(ballUnevenness, 0, 0.1f);
		// An animated hand changes speed by itself, so its limit is relative to its raw movement.
		Assert.InRange(handUnevenness, 0, Unevenness(frames.Select(f => f.Hand)) * 0.6f);
		Assert.InRange(cameraUnevenness, 0, 0.25f);
	}

	[Theory]
	[InlineData("moves", 0.25f)]
	[InlineData("jumps", 10)]
	[InlineData("moves between two logic frames", 2)]
	[InlineData("stops in the next logic frame", 1)]
	[InlineData("changes its parent", 1)]
	[InlineData("appears", 1)]
	public void Only_objects_that_moved_in_the_last_logic_frame_are_interpolated(string situation, float expectedX)
	{
		using var core = new CoreUnderTest();
		var node = Node.Create("Thing");
		var child = Node.Create("Child", node);
		node.Active = situation != "appears";
		using (LogicFrame.Next())
		{
			// This stop on the way must not count: interpolation starts from the position before
			// the logic frame, so "moves" gives 0 + 0.25 * 1 = 0.25.
			node.Position = new(0.5f, 0, 0);
			node.Position = new(situation == "jumps" ? 10 : 1, 0, 0);
			node.Active = true;
			if (situation == "changes its parent")
				node.SetParent(Node.Create("Hand"));
		}
		if (situation == "moves between two logic frames")
			node.Position = new(2, 0, 0);
		// An empty logic frame, in which the node stays at 1, so no movement is left to
		// interpolate.
		if (situation == "stops in the next logic frame")
			LogicFrame.Next().Dispose();
		LogicFrame.Blend = 0.25f;

		// Reads the child, which never moves itself, to check that it follows its interpolated
		// parent.
		Assert.Equal(expectedX, child.InterpolatedPosition.X, 0.001f);
		// The real position is never blended: "moves" shows 0.25, but the child is already at 1.
		Assert.Equal(Math.Max(expectedX, 1), child.Position.X);
	}
}
