using System.Numerics;
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class ShotTests
{
	/// <summary>About half the radius of the ball, in centimetres. Players can't aim more precisely.</summary>
	const float Tolerance = 9;

	// Slow, normal and very fast swipes into the corners, along the ground, to the centre and past the post.
	[Theory]
	[InlineData(600, 250, 200)]
	[InlineData(160, 250, 200)]
	[InlineData(60, 250, 200)]
	[InlineData(160, -330, 255)]
	[InlineData(160, -300, 20)]
	[InlineData(160, 60, 130)]
	[InlineData(160, -420, 100)]
	public void A_straight_swipe_sends_the_ball_to_the_end_of_the_swipe(int milliseconds, float side, float height)
	{
		using var pitch = new Pitch(hasKeeper: false);
		var aim = new Vector3(3000, side, height);

		var hit = pitch.Shoot(Pitch.Swipe(milliseconds, pitch.BallOnScreen, Pitch.OnScreen(aim)));

		Assert.Equal(SwipeKind.Straight, pitch.Kind);
		Assert.InRange(Vector3.Distance(aim, hit!.Value), 0, Tolerance);
		Assert.Equal(MathF.Abs(side) < 355 ? BallResult.Goal : BallResult.Fail, pitch.Ball.BallResult);
	}

	[Fact]
	public void A_faster_swipe_makes_the_shot_faster()
	{
		using var pitch = new Pitch(hasKeeper: false);
		var aim = Pitch.OnScreen(new(3000, 200, 150));

		var frames = new[] { 500, 300, 200, 120, 80 }.Select(ms =>
		{
			pitch.Shoot(Pitch.Swipe(ms, pitch.BallOnScreen, aim));
			return pitch.FlightFrames;
		}).ToArray();

		Assert.Equal(frames.OrderDescending(), frames);
		Assert.True(frames[0] > frames[^1] * 1.5f, $"{frames[0]} and {frames[^1]} frames");
	}

	// The same curve must have the same effect for every target, so that players can learn it.
	[Theory]
	[InlineData(0, 150)]
	[InlineData(300, 220)]
	[InlineData(-300, 60)]
	public void A_curved_swipe_curves_the_shot_equally_for_every_target(float side, float height)
	{
		using var pitch = new Pitch(hasKeeper: false);
		var aim = new Vector3(3000, side, height);
		foreach (var bend in new[] { -90, -45, 45, 90 })
		{
			var (from, to) = (pitch.BallOnScreen, Pitch.OnScreen(aim));
			var across = Vector2.Normalize(new((from - to).Y, (to - from).X));

			var hit = pitch.Shoot(Pitch.Swipe(200, from, (from + to) / 2 - across * bend, to));

			Assert.Equal(SwipeKind.Curve, pitch.Kind);
			Assert.InRange(Vector3.Distance(aim, hit!.Value), 0, Tolerance);
			Assert.InRange(pitch.MaxCurve / bend, 0.9f, 1.4f);
		}
	}

	// The grass slows a rolling ball down. For lateral kick spots, this must not count as a curve.
	[Theory]
	[InlineData(Dummys.DummyType.DummyBall1)]
	[InlineData(Dummys.DummyType.DummyBall5)]
	public void Rolling_shots_curve_equally_far_to_the_left_and_right(Dummys.DummyType spot)
	{
		using var pitch = new Pitch(spot, hasKeeper: false);
		Vector2 from = new(640, 640), to = Pitch.OnScreen(new(3000, 0, 10));

		var curves = new[] { -50, 50 }.Select(bend =>
		{
			pitch.Shoot(Pitch.Swipe(200, from, (from + to) / 2 + new Vector2(bend, 0), to));
			return pitch.MaxCurve;
		}).ToArray();

		Assert.InRange(-curves[0] / curves[1], 0.8f, 1.25f);
	}

	[Fact]
	public void A_swipe_that_goes_up_and_down_again_is_a_drop_shot()
	{
		using var pitch = new Pitch(hasKeeper: false);
		Vector2 over = new(650, 150), end = new(700, 330);

		pitch.Shoot(Pitch.Swipe(250, pitch.BallOnScreen, over, end));

		Assert.Equal(SwipeKind.Drop, pitch.Kind);
		Assert.True(pitch.MaxHeight > 150, $"maximum height {pitch.MaxHeight}");

		// A swipe that ends slightly below its highest point isn't a drop shot.
		pitch.Shoot(Pitch.Swipe(250, pitch.BallOnScreen, over, over + new Vector2(20, 20)));
		Assert.NotEqual(SwipeKind.Drop, pitch.Kind);
	}

	static readonly Server.Catalogues catalogues = new(Path.Combine(ServerUnderTest.ContentFolder, "server"));

	/// <summary>
	/// The server rejects impossible shots and slows down those that exceed the player's attributes. If you make shots faster or more curved,
	/// adjust the limits in settings.csv. The last two cases are the best players with the strongest skills.
	/// </summary>
	[Theory]
	[InlineData(0, 0)]
	[InlineData(20, 20)]
	[InlineData(100, 100)]
	[InlineData(178, 128)]
	[InlineData(128, 181)]
	public void The_server_accepts_every_shot_that_a_player_can_swipe(int power, int curl)
	{
		var limits = new Server.ShotLimits(catalogues.Settings);
		var random = new Random(power);
		Vector2 Anywhere() => new(random.Next(1280), random.Next(700));
		var (shots, correctedShots) = (0, 0);
		for (var spot = 1; spot <= 10; spot++)
		{
			using var pitch = new Pitch(Enum.Parse<Dummys.DummyType>($"DummyBall{spot}"), hasKeeper: false);
			pitch.Me.ApplyAttributes(new() { Power = power, LeftCurl = curl, RightCurl = curl }, GameConfigurations.Instance.SetMyBaseConfig, true);
			for (var i = 0; i < 2000; i++)
			{
				var from = Vector2.Clamp(pitch.BallOnScreen, Vector2.Zero, new(1279, 719));
				var shot = pitch.Me.CalShootParas(Pitch.Swipe(random.Next(10, 1200), from, Anywhere(), Anywhere()));
				if (shot.Direction[0] == 0)
					continue;

				Player.AddShotError(shot);
				shots++;
				Assert.True(limits.IsPossible(shot, Math.Max(power, curl)), $"from spot {spot}: {shot}");
				var sent = shot.Clone();
				Assert.False(limits.Correct(sent, spot, power), $"from spot {spot}: {Server.ShotPath.Of(shot, spot)}, {shot}");
				correctedShots += sent.Equals(shot) ? 0 : 1;
			}
		}
		Assert.True(shots > 10000, $"{shots} shots");
		// The server speeds up shots that hardly move towards the goal. Swipes rarely create such shots.
		Assert.InRange(correctedShots, 0, shots / 500);
	}

	/// <summary>The test cases include shots that bounce in front of the goal, shots with wind, and shots with an impossible curl.</summary>
	[Theory]
	[InlineData(500, false)]
	[InlineData(5000, true)]
	public void The_server_predicts_the_same_goals_as_the_clients_simulation(float curl, bool hasExtremeCurl)
	{
		var random = new Random(1);
		float Between(float min, float max) => min + (max - min) * random.NextSingle();
		var resultCounts = new Dictionary<(bool Hopped, BallResult Result), int>();
		for (var spot = 1; spot <= 10; spot += 3)
		{
			using var pitch = new Pitch(Enum.Parse<Dummys.DummyType>($"DummyBall{spot}"), hasKeeper: false);
			for (var i = 0; i < 1500; i++)
			{
				MsgVector3 wind = new() { X = Between(-200, 200), Z = Between(-200, 200) };
				Court.GetCourt()!.WinDir = new(wind.X, 0, wind.Z);
				var speed = MathF.Pow(Between(0.4f, 1.7f), 2);
				SShootingParams shot = new()
				{
					Speed = 1,
					Direction = { speed, Between(-0.5f, 0.5f) * speed, Between(0, 1.4f) },
					RotSpeed = Between(-curl, curl),
					ForwardAcc = Math.Min(0, Between(-0.0005f, 0.001f)),
				};
				// Aim the shot so that it reaches the goal in spite of its extreme curl.
				if (hasExtremeCurl && Server.ShotPath.Of(shot, spot, wind) is { LateralPosition: var side, Seconds: var seconds }
					&& double.IsFinite(side))
					shot.Direction[1] += (float)((Between(-300, 300) - side) / seconds / 1000);
				pitch.Shoot(shot.Clone());
				for (var more = 0; more < 3 && pitch.Ball.BallResult == BallResult.Unknow; more++)
					pitch.SimulateFlight();

				var path = Server.ShotPath.Of(shot, spot, wind);
				if (!path.IsInGoal && !path.IsWide)
					continue;
				var result = pitch.Ball.BallResult;
				Assert.True(result == (path.IsInGoal ? BallResult.Goal : BallResult.Fail), $"{result} from spot {spot}: {path}, {shot}, {wind}");
				var key = (pitch.Ball.ReboundTimes > 0, result);
				resultCounts[key] = resultCounts.GetValueOrDefault(key) + 1;
			}
		}
		Assert.True(resultCounts is { Count: 4 } && resultCounts.Values.Min() > 100, string.Join(", ", resultCounts));
	}

	[Fact]
	public void An_invalid_swipe_creates_no_shot()
	{
		using var pitch = new Pitch(hasKeeper: false);

		Assert.Equal([0, 0, 0], pitch.Me.CalShootParas([new(600, 600, 0)]).Direction);

		foreach (var collider in World.All<Collider>())
			collider.Enabled = false;
		Assert.Equal([0, 0, 0], pitch.Me.CalShootParas(Pitch.Swipe(100, new(600, 600), new(700, 300))).Direction);
	}

	[Fact]
	public void A_swipe_with_zero_duration_shoots_with_full_power()
	{
		using var pitch = new Pitch(hasKeeper: false);

		var shot = pitch.Me.CalShootParas([new(600, 600, 0), new(650, 450, 0), new(700, 300, 0)]);

		Assert.Equal(1, shot.Strength);
		Assert.All(shot.Direction, part => Assert.True(float.IsFinite(part)));
	}
}
