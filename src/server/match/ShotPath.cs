using Zt4Proto;

namespace Server;

/// <summary>
/// Where a shot crosses the goal line if nothing touches it. It counts tasks, and decides where two players tell of two different
/// balls. Lengths in centimetres, times in milliseconds, as the shot has them: x to the goal, y sideways, z up.
/// </summary>
/// <param name="Side">y on the line; infinite for one that is out or lies still long before it, no number for one that all but gets there</param>
/// <param name="Height">z on the line</param>
/// <param name="Seconds">until it is there, or lies still</param>
/// <param name="AverageSpeed">towards the line, on average; 0 for one that never gets there</param>
/// <param name="Falls">it comes down at the line, or has done so before</param>
/// <param name="IsInGoal">only a keeper who stands or flies there can stop it</param>
readonly record struct ShotPath(ShotKind Kind, double Side, double Height, double Seconds, double AverageSpeed, bool Falls, bool IsInGoal, bool IsFullSpeed)
{
	const double Gravity = 0.0007, BallRadius = 16.8, GoalLine = 3000;

	/// <summary>Share of its upward speed that a bounce leaves.</summary>
	const double Bounce = 0.6;

	/// <summary>The goal's target areas are three columns wide, and the upper row begins here.</summary>
	const double Column = 118.3, UpperRow = 173.6, Post = 355, Bar = 280;

	/// <summary>Nearer to posts and bar nobody can tell from afar what becomes of a ball.</summary>
	const double Margin = 50;

	/// <summary>From the middle. A ball that flies over it is out, though a strong curl may bring it back.</summary>
	const double Touchline = 1950;

	/// <summary>A ball that falls so fast at the line was lifted over the keeper.</summary>
	const double DropSpeed = 0.35;

	/// <summary>The kick spots 1 to 10: distance along the pitch, and to the side.</summary>
	static readonly (double X, double Y)[] spots =
	[
		(2047, 550), (1937, 285), (1900, 0), (1937, -285), (2047, -550),
		(1614, 800), (1455, 414), (1400, 0), (1455, -414), (1614, -800),
	];

	public bool IsInCorner => Math.Abs(Side) is > Column and < Post;

	public bool IsHigh => Height > UpperRow && Math.Abs(Side) <= Column;

	/// <summary>It misses even the frame.</summary>
	/// <remarks>The posts are fixed, although skills resize the goal: the server can't judge a shot once a skill is in use.</remarks>
	public bool IsWide => Math.Abs(Side) > Post + Margin || Height > Bar + Margin;

	public static ShotPath Of(SShootingParams shot, int spot, MsgVector3? wind = null)
	{
		const double Millionth = 1e-6;
		var (x, y) = spots[Math.Clamp(spot, 1, spots.Length) - 1];
		var (vx, vy, vz) = (shot.Speed * shot.Direction[0], shot.Speed * shot.Direction[1], shot.Speed * shot.Direction[2]);
		var (way, push, curl) = (GoalLine - x, shot.ForwardAcc + (wind?.Z ?? 0) * Millionth, (shot.RotSpeed + (wind?.X ?? 0)) * Millionth);
		var time = Time(way);
		var (side, height) = At(time);
		// One that comes steeply from above or aside meets the frame before it is there.
		var (sideBefore, heightBefore) = At(Time(way - Margin));

		var fall = Gravity * time - vz;
		var kind = Math.Abs(shot.RotSpeed) > 1 ? ShotKind.Curve : fall > DropSpeed ? ShotKind.Drop : ShotKind.Straight;
		var isFullSpeed = shot.Strength >= 0.99f;
		if (!double.IsNaN(time))
		{
			// So steeply it passes somebody who stands before the line at quite another place.
			var isSteep = Math.Max(Math.Abs(side - sideBefore), Math.Abs(height - heightBefore)) > 2 * Margin;
			var turn = vy / curl;
			var isOut = turn > 0 && turn < time && Math.Abs(At(turn).Side) > Touchline + Margin;
			return new(kind, isOut ? double.PositiveInfinity : side, height, time / 1000, way / time, fall >= 0,
				!isSteep && Math.Max(Math.Abs(side), Math.Abs(sideBefore)) < Post - Margin && Math.Max(height, heightBefore) < Bar - Margin, isFullSpeed);
		}

		// Grass and headwind have stopped it.
		var isShort = vx * vx / (-2 * push) < way - Margin;
		return new(kind, isShort ? double.PositiveInfinity : double.NaN, BallRadius, vx / -push / 1000, 0, true, false, isFullSpeed);

		double Time(double way) => 2 * way / (vx + Math.Sqrt(vx * vx + 2 * push * way));

		(double Side, double Height) At(double time) => (y + vy * time - curl * time * time / 2, BallRadius + Rise(vz, time));
	}

	/// <summary>Makes it the same way in a longer time.</summary>
	/// <param name="factor">above 1</param>
	public void Delay(SShootingParams shot, double factor)
	{
		var time = 1000 * Seconds * factor;
		var (along, bend) = ((float)(1 / factor), (float)(1 / (factor * factor)));
		(shot.Direction[0], shot.Direction[1]) = (shot.Direction[0] * along, shot.Direction[1] * along);
		shot.Direction[2] = (float)(((Height - BallRadius) / time + Gravity * time / 2) / shot.Speed);
		(shot.RotSpeed, shot.ForwardAcc) = (shot.RotSpeed * bend, shot.ForwardAcc * bend);
	}

	/// <summary>How high a ball is that comes down on the grass again and again, each time with less of its speed.</summary>
	static double Rise(double speed, double time)
	{
		const double Rolling = 0.01;
		for (; speed > Rolling; speed *= Bounce)
		{
			var leap = 2 * speed / Gravity;
			if (time < leap)
				return speed * time - Gravity * time * time / 2;

			time -= leap;
		}
		return 0;
	}
}
