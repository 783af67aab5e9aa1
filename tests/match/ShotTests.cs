using System.Numerics;
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class ShotTests
{
	/// <summary>Half a ball: nobody can point closer.</summary>
	const float Close = 9;

	// A slow flick, a good one and the hardest, at the posts, the corners and along the ground.
	[Theory]
	[InlineData(600, 250, 200)]
	[InlineData(160, 250, 200)]
	[InlineData(60, 250, 200)]
	[InlineData(160, -330, 255)]
	[InlineData(160, -300, 20)]
	[InlineData(160, 60, 130)]
	[InlineData(160, -420, 100)]
	public void A_straight_swipe_sends_the_ball_where_it_ended(int milliseconds, float side, float height)
	{
		using var pitch = new Pitch(keeper: false);
		var aim = new Vector3(3000, side, height);

		var hit = pitch.Shoot(Pitch.Swipe(milliseconds, pitch.BallOnScreen, Pitch.OnScreen(aim)));

		Assert.Equal(SwipeKind.Straight, pitch.Kind);
		Assert.InRange(Vector3.Distance(aim, hit!.Value), 0, Close);
		Assert.Equal(MathF.Abs(side) < 355 ? BallResult.Goal : BallResult.Fail, pitch.Ball.BallResult);
	}

	[Fact]
	public void A_faster_swipe_is_a_harder_shot()
	{
		using var pitch = new Pitch(keeper: false);
		var aim = Pitch.OnScreen(new(3000, 200, 150));

		var frames = new[] { 500, 300, 200, 120, 80 }.Select(ms =>
		{
			pitch.Shoot(Pitch.Swipe(ms, pitch.BallOnScreen, aim));
			return pitch.Frames;
		}).ToArray();

		Assert.Equal(frames.OrderDescending(), frames);
		Assert.True(frames[0] > frames[^1] * 1.5f, $"{frames[0]} and {frames[^1]} frames");
	}

	// The same bend does the same for every corner, so that a hand can learn it.
	[Theory]
	[InlineData(0, 150)]
	[InlineData(300, 220)]
	[InlineData(-300, 60)]
	public void A_bent_swipe_swings_the_shot_as_far_to_the_same_side(float side, float height)
	{
		using var pitch = new Pitch(keeper: false);
		var aim = new Vector3(3000, side, height);
		foreach (var bend in new[] { -90, -45, 45, 90 })
		{
			var (from, to) = (pitch.BallOnScreen, Pitch.OnScreen(aim));
			var across = Vector2.Normalize(new((from - to).Y, (to - from).X));

			var hit = pitch.Shoot(Pitch.Swipe(200, from, (from + to) / 2 - across * bend, to));

			Assert.Equal(SwipeKind.Curve, pitch.Kind);
			Assert.InRange(Vector3.Distance(aim, hit!.Value), 0, Close);
			Assert.InRange(pitch.Swing / bend, 0.9f, 1.4f);
		}
	}

	// The grass brakes a roller, which from the side must not count as a bend.
	[Theory]
	[InlineData(Dummys.DummyType.DummyBall1)]
	[InlineData(Dummys.DummyType.DummyBall5)]
	public void A_roller_swings_as_far_to_the_left_as_to_the_right(Dummys.DummyType spot)
	{
		using var pitch = new Pitch(spot, keeper: false);
		Vector2 from = new(640, 640), to = Pitch.OnScreen(new(3000, 0, 10));

		var swings = new[] { -50, 50 }.Select(bend =>
		{
			pitch.Shoot(Pitch.Swipe(200, from, (from + to) / 2 + new Vector2(bend, 0), to));
			return pitch.Swing;
		}).ToArray();

		Assert.InRange(-swings[0] / swings[1], 0.8f, 1.25f);
	}

	[Fact]
	public void A_swipe_over_something_drops_the_ball_behind_it()
	{
		using var pitch = new Pitch(keeper: false);
		Vector2 over = new(650, 150), end = new(700, 330);

		pitch.Shoot(Pitch.Swipe(250, pitch.BallOnScreen, over, end));

		Assert.Equal(SwipeKind.Drop, pitch.Kind);
		Assert.True(pitch.Highest > 150, $"it rose to {pitch.Highest}");

		// Stopping a little below the highest point is no such thing.
		pitch.Shoot(Pitch.Swipe(250, pitch.BallOnScreen, over, over + new Vector2(20, 20)));
		Assert.NotEqual(SwipeKind.Drop, pitch.Kind);
	}

	/// <summary>The server drops what no foot can do. Whatever makes shots harder has to widen its limits in settings.csv.</summary>
	[Theory]
	[InlineData(0, 0)]
	[InlineData(100, 0)]
	[InlineData(100, 35)]
	public void No_shot_that_a_hand_can_swipe_is_impossible_to_the_server(int talent, int skill)
	{
		using var pitch = new Pitch(Dummys.DummyType.DummyBall1, keeper: false);
		FinalAttr Talent(int value) => new() { Power = value, LeftCurl = value, RightCurl = value };
		pitch.Me.ApplyAttributes(Talent(talent + skill), GameConfigurations.Instance.SetMyBaseConfig, true);
		var limits = new Server.ShotLimits(new Server.Catalogues(Path.Combine(ServerUnderTest.ContentFolder, "server")).Settings);
		var from = pitch.BallOnScreen;

		foreach (var milliseconds in new[] { 30, 100, 300, 1200 })
			for (var x = 40; x < 1280; x += 150)
				for (var y = 20; y < 500; y += 80)
					foreach (var bend in new[] { 0, 80, -80, 250, -250 })
					{
						var shot = pitch.Me.CalShootParas(Pitch.Swipe(milliseconds, from, (from + new Vector2(x, y)) / 2 + new Vector2(bend, 0), new(x, y)));
						Assert.True(shot.Direction[0] == 0 || limits.Allow(shot, Talent(talent)), $"{milliseconds} ms to {x}, {y} with a bend of {bend}: {shot}");
					}
	}

	[Fact]
	public void What_is_no_swipe_leaves_the_shot_empty()
	{
		using var pitch = new Pitch(keeper: false);

		Assert.Equal([0, 0, 0], pitch.Me.CalShootParas([new(600, 600, 0)]).Direction);

		foreach (var collider in World.All<Collider>())
			collider.Enabled = false;
		Assert.Equal([0, 0, 0], pitch.Me.CalShootParas(Pitch.Swipe(100, new(600, 600), new(700, 300))).Direction);
	}

	[Fact]
	public void A_swipe_without_time_has_full_power()
	{
		using var pitch = new Pitch(keeper: false);

		var shot = pitch.Me.CalShootParas([new(600, 600, 0), new(650, 450, 0), new(700, 300, 0)]);

		Assert.Equal(1, shot.Strength);
		Assert.All(shot.Direction, part => Assert.True(float.IsFinite(part)));
	}
}
