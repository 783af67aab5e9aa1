using System.Numerics;
using Zt4Proto;

namespace Server;

/// <summary>Checks whether a shot is physically possible, to detect modified clients.</summary>
sealed class ShotLimits(Settings settings)
{
	/// <summary>The highest possible speed of a shot, in centimetres per millisecond.</summary>
	const float MaxSpeed = 10;

	readonly double[] speed = settings.Numbers("match", "shot_speed");
	readonly double liftedSeconds = settings.Number("match", "shot_lifted");
	readonly double[] curl = settings.Numbers("match", "shot_curl");
	readonly double[] acceleration = settings.Numbers("match", "shot_push");
	readonly float minSpeed = (float)settings.Number("match", "shot_slowest");

	/// <param name="bestAttribute">
	/// The highest of the shooter's attributes for power, left curl and right curl, including the effects of skills
	/// </param>
	public bool IsPossible(SShootingParams? ball, double bestAttribute) => ball is { Direction.Count: 3 }
		// These comparisons also reject NaN.
		&& Math.Abs(ball.Speed) * new Vector3(ball.Direction[0], ball.Direction[1], ball.Direction[2]).Length() <= MaxSpeed
		&& Math.Abs(ball.RotSpeed) <= curl[0] + curl[1] * bestAttribute
		&& Math.Abs(ball.ForwardAcc) <= acceleration[0] + acceleration[1] * bestAttribute;

	/// <summary>
	/// Slows down a shot that is faster than the shooter's power allows. Such shots aren't rejected, because the shooter's client is
	/// already waiting for the ball.
	/// </summary>
	/// <param name="power">The shooter's power, including the effects of skills</param>
	/// <returns>Whether the shot was too fast</returns>
	public bool Correct(SShootingParams ball, int spot, double power)
	{
		// Speed up a shot that would hardly move.
		if (ball.Speed * ball.Direction[0] < minSpeed)
			(ball.Speed, ball.Direction[0], ball.Direction[1], ball.Direction[2]) =
				(1, minSpeed, ball.Speed * ball.Direction[1], ball.Speed * ball.Direction[2]);
		var path = ShotPath.Of(ball, spot);
		// A lifted ball must reach the goal before it falls to the ground, so it may have to be faster than the shooter's power allows.
		// Accept such a shot if the ball is in the air for long enough.
		var maxSpeed = Math.Max(speed[0] + speed[1] * power, path.Falls ? path.AverageSpeed * path.Seconds / liftedSeconds : 0);
		if (path.AverageSpeed <= maxSpeed)
			return false;

		path.SlowDown(ball, path.AverageSpeed / maxSpeed);
		return true;
	}
}
