using Zt4Proto;

namespace Server;

/// <summary>
/// Where a shot crosses the goal line if nothing touches it. Good enough to count tasks; matches are judged by the players' reports.
/// Lengths in centimetres, times in milliseconds, as the shot has them: x to the goal, y sideways, z up.
/// </summary>
readonly record struct ShotPath(ShotKind Kind, bool IsInCorner, bool IsHigh, bool IsFullSpeed)
{
	const double Gravity = 0.0007, BallRadius = 16.8, GoalLine = 3000;

	/// <summary>The goal's target areas are three columns wide, and the upper row begins here.</summary>
	const double Column = 118.3, UpperRow = 173.6, Post = 355;

	/// <summary>A ball that falls so fast at the line was lifted over the keeper.</summary>
	const double DropSpeed = 0.35;

	/// <summary>The kick spots 1 to 10: distance along the pitch, and to the side.</summary>
	static readonly (double X, double Y)[] spots =
	[
		(2047, 550), (1937, 285), (1900, 0), (1937, -285), (2047, -550),
		(1614, 800), (1455, 414), (1400, 0), (1455, -414), (1614, -800),
	];

	public static ShotPath Of(SShootingParams shot, int spot)
	{
		var (x, y) = spots[Math.Clamp(spot, 1, spots.Length) - 1];
		var (vx, vy, vz) = (shot.Speed * shot.Direction[0], shot.Speed * shot.Direction[1], shot.Speed * shot.Direction[2]);
		var time = vx > 0 ? (GoalLine - x) / vx : 0;
		y += vy * time - shot.RotSpeed / 1e6 * time * time / 2;
		var z = BallRadius + vz * time - Gravity * time * time / 2;

		var kind = Math.Abs(shot.RotSpeed) > 1 ? ShotKind.Curve : vz - Gravity * time < -DropSpeed ? ShotKind.Drop : ShotKind.Straight;
		return new(kind, Math.Abs(y) is > Column and < Post, z > UpperRow && Math.Abs(y) <= Column, shot.Strength >= 0.99f);
	}
}
