using Zt4Proto;

namespace Server;

/// <summary>Checks whether a keeper's dives and steps are physically possible, to detect modified clients.</summary>
sealed class KeeperLimits(Settings settings)
{
	/// <summary>The maximum distance from the keeper to the target of a dive, in centimetres.</summary>
	const float MaxDistance = 1000;

	/// <summary>
	/// The maximum ratio of a dive's sideways speed to its upward speed. The real limit is 1, but the client's values can contain rounding
	/// errors.
	/// </summary>
	const double MaxSideways = 1.01;

	readonly double[] speed = settings.Numbers("match", "dive_speed");

	/// <param name="agility">The keeper's agility, including the effects of skills</param>
	public bool IsPossible(SGKeepingParams? dive, double agility) =>
		dive is { Velocity.Count: 3, Direction.Count: 3, Touch.Count: 2 }
		&& Math.Sqrt(dive.Velocity.Sum(static component => (double)component * component)) <= speed[0] + speed[1] * agility
		&& (dive.IsShortJump || Math.Abs(dive.Velocity[1]) <= MaxSideways * dive.Velocity[2])
		&& dive.Direction.Concat(dive.Touch).All(static coordinate => Math.Abs(coordinate) <= MaxDistance);

	public static bool IsPossible(SyncMovingCmdMsg step) => step.StepCount <= 1 && Enum.IsDefined(step.Direction);
}
