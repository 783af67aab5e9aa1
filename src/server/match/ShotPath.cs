using Zt4Proto;

namespace Server;

/// <summary>
/// Where a shot crosses the goal line if nothing touches it. It counts tasks, and decides where two players tell of two different
/// balls. Lengths in centimetres, times in milliseconds, as the shot has them: x to the goal, y sideways, z up.
/// </summary>
/// <param name="Side">y on the line</param>
/// <param name="Height">z on the line; below 0 for one that has met the ground before</param>
readonly record struct ShotPath(ShotKind Kind, double Side, double Height, double Seconds, bool IsFullSpeed)
{
	const double Gravity = 0.0007, BallRadius = 16.8, GoalLine = 3000;

	/// <summary>The goal's target areas are three columns wide, and the upper row begins here.</summary>
	const double Column = 118.3, UpperRow = 173.6, Post = 355, Bar = 280;

	/// <summary>Nearer to posts and bar nobody can tell from afar what becomes of a ball.</summary>
	const double Doubt = 50;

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

	/// <summary>Only the keeper can stop it.</summary>
	public bool IsInGoal => Math.Abs(Side) < Post - Doubt && Height < Bar - Doubt;

	/// <summary>It misses even the frame.</summary>
	public bool IsWide => Math.Abs(Side) > Post + Doubt || Height > Bar + Doubt;

	public static ShotPath Of(SShootingParams shot, int spot, MsgVector3? wind = null)
	{
		const double Millionth = 1e-6;
		var (x, y) = spots[Math.Clamp(spot, 1, spots.Length) - 1];
		var (vx, vy, vz) = (shot.Speed * shot.Direction[0], shot.Speed * shot.Direction[1], shot.Speed * shot.Direction[2]);
		var time = Time(GoalLine - x, vx, shot.ForwardAcc + (wind?.Z ?? 0) * Millionth);
		y += vy * time - (shot.RotSpeed + (wind?.X ?? 0)) * Millionth * time * time / 2;
		var z = BallRadius + vz * time - Gravity * time * time / 2;

		var kind = Math.Abs(shot.RotSpeed) > 1 ? ShotKind.Curve : vz - Gravity * time < -DropSpeed ? ShotKind.Drop : ShotKind.Straight;
		return new(kind, y, z, double.IsNaN(time) ? 0 : time / 1000, shot.Strength >= 0.99f);
	}

	/// <returns>No number for a ball that is braked too much to get there. Nothing is known of it then.</returns>
	static double Time(double way, double speed, double push) => 2 * way / (speed + Math.Sqrt(speed * speed + 2 * push * way));
}
