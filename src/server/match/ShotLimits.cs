using System.Numerics;
using Zt4Proto;

namespace Server;

/// <summary>
/// What a foot can do. Wide enough for every skill: it keeps out what no hand can have swiped, and judges nobody's talent.
/// </summary>
sealed class ShotLimits(Settings settings)
{
	readonly double[] speed = settings.Numbers("match", "shot_speed");
	readonly double[] curl = settings.Numbers("match", "shot_curl");
	readonly double[] push = settings.Numbers("match", "shot_push");
	readonly double slowest = settings.Number("match", "shot_slowest");

	public bool Allow(SShootingParams? ball, FinalAttr? shooter)
	{
		if (ball is not { Direction.Count: 3 })
			return false;

		var talent = shooter == null ? 0 : Math.Max(shooter.Power, Math.Max(shooter.LeftCurl, shooter.RightCurl));
		var way = ball.Speed * new Vector3(ball.Direction[0], ball.Direction[1], ball.Direction[2]);
		// What is no number is in no range.
		return way.X >= slowest && way.Length() <= Most(speed) && Math.Abs(ball.RotSpeed) <= Most(curl) && Math.Abs(ball.ForwardAcc) <= Most(push);

		double Most(double[] range) => range[0] + range[1] * talent;
	}
}
