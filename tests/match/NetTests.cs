/*
 * Shoots at a goal without a keeper and follows the net's vertices while it bulges and settles.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class NetTests
{
	[Fact]
	public void The_net_stretches_after_a_goal_and_returns_to_its_shape()
	{
		using var pitch = new Pitch(hasKeeper: false);
		World.Frame(0.03f);
		var net = Goal.GetGoal()!.Net!;
		// Fetched once, so the test relies on the net moving these positions in place.
		var knots = net.Get<MeshRenderer>()!.Mesh!.Parts[0].Positions;
		var (width, goal) = (Goal.GetGoal()!.Width, Goal.GetGoal()!.GetPlaneX());

		pitch.Shoot(Pitch.Swipe(80, pitch.BallOnScreen, Pitch.OnScreen(new(3000, 100, 150))));
		var deepest = 0f;
		for (var frame = 0; frame < 80; frame++)
		{
			pitch.Ball.OnFixedUpdate();
			World.Frame(0.033f);
			// The maximum is kept because the net has settled again after the 80 frames, about 2.6
			// s.
			deepest = Math.Max(deepest, knots.Max(k => k.Z));
		}

		Assert.InRange(deepest, 2.6f, 3.5f);
		Assert.InRange(knots.Max(k => k.Z), 2.4f, 2.55f);
		Assert.All(knots, k => Assert.InRange(k.Y, 0, 3));
		Goal.GetGoal()!.RefreshNet();
		Assert.Equal((width, goal), (Goal.GetGoal()!.Width, Goal.GetGoal()!.GetPlaneX()));
	}
}
