using System.Numerics;
using Zt4Proto;

namespace Server;

/// <summary>What a foot can do.</summary>
sealed class ShotLimits(Settings settings)
{
	/// <summary>Units a millisecond, in all directions. Nothing near it was ever swiped.</summary>
	const float MaxSpeed = 10;

	readonly double[] speed = settings.Numbers("match", "shot_speed");
	readonly double lifted = settings.Number("match", "shot_lifted");
	readonly double[] curl = settings.Numbers("match", "shot_curl");
	readonly double[] push = settings.Numbers("match", "shot_push");
	readonly float slowest = (float)settings.Number("match", "shot_slowest");

	/// <param name="talent">the best of his power and his curls, and what his skills add to them</param>
	/// <returns>False for what no hand can have swiped.</returns>
	public bool Allow(SShootingParams? ball, double talent) => ball is { Direction.Count: 3 }
		// What is no number is in no range.
		&& Math.Abs(ball.Speed) * new Vector3(ball.Direction[0], ball.Direction[1], ball.Direction[2]).Length() <= MaxSpeed
		&& Math.Abs(ball.RotSpeed) <= curl[0] + curl[1] * talent && Math.Abs(ball.ForwardAcc) <= push[0] + push[1] * talent;

	/// <summary>
	/// A ball that is harder than this player can shoot goes to the same place, only as slowly as he could send it there; one that
	/// would hardly ever get anywhere is quicker. Neither is refused: he has kicked, and his game waits for that ball.
	/// </summary>
	/// <param name="power">his own, and what his skills add to it</param>
	/// <returns>whether it was too hard</returns>
	public bool Correct(SShootingParams ball, int spot, double power)
	{
		if (ball.Speed * ball.Direction[0] < slowest)
			(ball.Speed, ball.Direction[0], ball.Direction[1], ball.Direction[2]) = (1, slowest, ball.Speed * ball.Direction[1], ball.Speed * ball.Direction[2]);
		var path = ShotPath.Of(ball, spot);
		// How fast a lifted ball comes down has nothing to do with power.
		var most = Math.Max(speed[0] + speed[1] * power, path.Falls ? path.AverageSpeed * path.Seconds / lifted : 0);
		if (path.AverageSpeed <= most)
			return false;

		path.Delay(ball, path.AverageSpeed / most);
		return true;
	}
}
