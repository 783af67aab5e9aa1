using Zt4Proto;

namespace Server;

/// <summary>Predicts where a shot crosses the goal line if nothing touches the ball. Lengths are in centimetres.</summary>
/// <param name="LateralPosition">
/// Sideways position of the ball on the goal line; infinite if it can't get there, NaN if this is uncertain
/// </param>
/// <param name="Height">Height of the ball on the goal line</param>
/// <param name="Seconds">Time until the ball reaches the goal line or stops, in seconds</param>
/// <param name="AverageSpeed">
/// Average speed towards the goal line, in centimetres per millisecond; 0 if the ball doesn't reach the line
/// </param>
/// <param name="Falls">Whether the ball is falling when it reaches the goal line, or has already bounced</param>
/// <param name="IsInGoal">Whether the ball is certain to go in unless the keeper saves it</param>
readonly record struct ShotPath(ShotKind Kind, double LateralPosition, double Height, double Seconds, double AverageSpeed,
	bool Falls, bool IsInGoal, bool IsFullSpeed)
{
	const double Gravity = 0.0007, BallRadius = 16.8, GoalLine = 3000;

	/// <summary>The fraction of its vertical speed that the ball keeps when it bounces.</summary>
	const double Bounce = 0.6;

	/// <summary>
	/// The minimum distance from the middle of the goal for a shot into a corner, in centimetres. Some tasks require such shots.
	/// </summary>
	const double CornerStart = 118.3;

	/// <summary>The minimum height of a high shot, in centimetres. Some tasks require such shots.</summary>
	const double HighShotStart = 173.6;

	const double PostDistance = 355, CrossbarHeight = 280;

	/// <summary>If the ball passes this close to a post or the crossbar, the server can't tell whether it goes in.</summary>
	const double Margin = 50;

	/// <summary>The distance from the middle of the pitch to the touchline.</summary>
	const double Touchline = 1950;

	/// <summary>
	/// How fast the ball must be falling at the goal line for the shot to count as lifted over the keeper, in centimetres per millisecond.
	/// </summary>
	const double DropSpeed = 0.35;

	/// <summary>The positions of the kick spots 1 to 10.</summary>
	static readonly (double X, double Y)[] spots =
	[
		(2047, 550), (1937, 285), (1900, 0), (1937, -285), (2047, -550),
		(1614, 800), (1455, 414), (1400, 0), (1455, -414), (1614, -800),
	];

	public bool IsInCorner => Math.Abs(LateralPosition) is > CornerStart and < PostDistance;

	public bool IsHigh => Height > HighShotStart && Math.Abs(LateralPosition) <= CornerStart;

	/// <summary>Whether the ball clearly misses the goal.</summary>
	/// <remarks>
	/// Skills can resize the goal, but this calculation uses its normal size. The server therefore ignores the result if a skill is active.
	/// </remarks>
	public bool IsWide => Math.Abs(LateralPosition) > PostDistance + Margin || Height > CrossbarHeight + Margin;

	public static ShotPath Of(SShootingParams shot, int spot, MsgVector3? wind = null)
	{
		const double Millionth = 1e-6;
		var (x, y) = spots[Math.Clamp(spot, 1, spots.Length) - 1];
		var (vx, vy, vz) = (shot.Speed * shot.Direction[0], shot.Speed * shot.Direction[1], shot.Speed * shot.Direction[2]);
		var distance = GoalLine - x;
		var acceleration = shot.ForwardAcc + (wind?.Z ?? 0) * Millionth;
		var curl = (shot.RotSpeed + (wind?.X ?? 0)) * Millionth;
		var flightMilliseconds = MillisecondsTo(distance);
		var (lateralPosition, height) = PositionAfter(flightMilliseconds);
		// A steeply falling ball may be below the crossbar at the goal line, but hit the crossbar just before it. So also calculate the
		// ball's position a little in front of the line.
		var (lateralPositionBefore, heightBefore) = PositionAfter(MillisecondsTo(distance - Margin));

		var fallSpeed = Gravity * flightMilliseconds - vz;
		var kind = Math.Abs(shot.RotSpeed) > 1 ? ShotKind.Curve : fallSpeed > DropSpeed ? ShotKind.Drop : ShotKind.Straight;
		var isFullSpeed = shot.Strength >= 0.99f;
		if (!double.IsNaN(flightMilliseconds))
		{
			// Don't count the shot as a certain goal if the ball curls strongly or falls steeply at the end. Even if the keeper can't reach
			// it on the goal line, they may be able to reach it in front of the line.
			var isSteep = Math.Max(Math.Abs(lateralPosition - lateralPositionBefore), Math.Abs(height - heightBefore)) > 2 * Margin;
			// A ball that crosses the touchline is out, even if its curl would bring it back.
			var turningTime = vy / curl;
			var isOut = turningTime > 0 && turningTime < flightMilliseconds
				&& Math.Abs(PositionAfter(turningTime).LateralPosition) > Touchline + Margin;
			var isBetweenPosts = Math.Max(Math.Abs(lateralPosition), Math.Abs(lateralPositionBefore)) < PostDistance - Margin;
			var isUnderCrossbar = Math.Max(height, heightBefore) < CrossbarHeight - Margin;
			return new(kind, isOut ? double.PositiveInfinity : lateralPosition, height, flightMilliseconds / 1000,
				distance / flightMilliseconds, fallSpeed >= 0, !isSteep && isBetweenPosts && isUnderCrossbar, isFullSpeed);
		}

		// The ball stops before the goal line, because of friction or headwind.
		var fallsShort = vx * vx / (-2 * acceleration) < distance - Margin;
		return new(kind, fallsShort ? double.PositiveInfinity : double.NaN, BallRadius, vx / -acceleration / 1000, 0,
			true, false, isFullSpeed);

		double MillisecondsTo(double distance) => 2 * distance / (vx + Math.Sqrt(vx * vx + 2 * acceleration * distance));

		(double LateralPosition, double Height) PositionAfter(double milliseconds) =>
			(y + vy * milliseconds - curl * milliseconds * milliseconds / 2, BallRadius + BounceHeight(vz, milliseconds));
	}

	/// <summary>Slows down a shot without changing where it crosses the goal line.</summary>
	/// <param name="factor">How many times longer the ball takes to reach the goal line; more than 1</param>
	public void SlowDown(SShootingParams shot, double factor)
	{
		var milliseconds = 1000 * Seconds * factor;
		var (speedFactor, accelerationFactor) = ((float)(1 / factor), (float)(1 / (factor * factor)));
		(shot.Direction[0], shot.Direction[1]) = (shot.Direction[0] * speedFactor, shot.Direction[1] * speedFactor);
		shot.Direction[2] = (float)(((Height - BallRadius) / milliseconds + Gravity * milliseconds / 2) / shot.Speed);
		(shot.RotSpeed, shot.ForwardAcc) = (shot.RotSpeed * accelerationFactor, shot.ForwardAcc * accelerationFactor);
	}

	/// <summary>Returns the height of a bouncing ball.</summary>
	static double BounceHeight(double speed, double milliseconds)
	{
		const double Rolling = 0.01;
		for (; speed > Rolling; speed *= Bounce)
		{
			var bounceMilliseconds = 2 * speed / Gravity;
			if (milliseconds < bounceMilliseconds)
				return speed * milliseconds - Gravity * milliseconds * milliseconds / 2;

			milliseconds -= bounceMilliseconds;
		}
		return 0;
	}
}
