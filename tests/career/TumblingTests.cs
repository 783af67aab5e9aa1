/*
 * Moves a ball in a straight line past a spawned object and checks whether the object falls. Each
 * step passes the ball's old and new position to TumblingBox, which moves the object. The trace is
 * only for the failure message.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

public class TumblingTests
{
	/// <summary>Tests shots of different heights at an object on the ground and at one on a chair.</summary>
	[Theory]
	[InlineData("bowling", null, 0.8f, 18, true)]
	[InlineData("bowling", null, 1.6f, 18, false)]
	[InlineData("vase", "chair2", 0.9f, 15, true)]
	[InlineData("vase", "chair2", 2f, 15, false)]
	public void Only_a_ball_that_touches_an_object_knocks_it_over(string objectName, string? chair, float height, float speed, bool falls)
	{
		using CoreUnderTest core = new();
		var item = PveModels.Spawn(objectName)!;
		var seat = chair == null ? null : PveModels.Spawn(chair);
		if (seat != null)
			item.Position = seat.FindChildRecursive("ItemRoot")!.Position;
		TumblingBox body = new(item, seat?.FindChildRecursive("BodySeat")!.Get<Collider>()!.WorldBounds);

		var startZ = item.Position.Z;
		Vector3 ball = new(0.03f, height, -2);
		List<string> trace = [];
		// Resting counts only after 31 steps, as an object that is still at rest before the ball
		// arrives would otherwise end the loop. At speed 15 the ball has then moved 15.5 units.
		for (var i = 0; i < 240 && !(i > 30 && body.Resting); i++)
		{
			var next = ball + new Vector3(0, 0, speed / 30);
			body.Step(1 / 30f, ball, next, 0.17f);
			ball = next;
			trace.Add($"{i} {item.Position} {Rotations.Angle(item.Forward, Vector3.UnitY):0} {body.OnFloor} {body.Resting}");
		}
		// A standing object's Forward axis points up, so a large angle to UnitY means it fell.
		Assert.True(falls == (chair == null ? Rotations.Angle(item.Forward, Vector3.UnitY) > 50 : body.OnFloor),
			string.Join('\n', trace.Where((_, i) => i % 10 == 0)));
		Assert.InRange(item.Position.Y, -0.1f, 2);
		Assert.True(falls == item.Position.Z > startZ + 0.1f, $"The object moved from {startZ} to {item.Position.Z}, but falls should be {falls}");
	}
}
