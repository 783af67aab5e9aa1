using Zt4Proto;

namespace Server;

/// <summary>What a keeper can do, generously measured.</summary>
sealed class KeeperLimits(Settings settings)
{
	/// <summary>Units from where he stands.</summary>
	const float MaxDistance = 1000;

	/// <summary>No leap takes him further aside than upwards; this leaves room for what single numbers lose.</summary>
	const double MaxSideways = 1.01;

	readonly double[] speed = settings.Numbers("match", "dive_speed");

	/// <param name="agility">his own, and what his skills add to it</param>
	/// <returns>False for what no game sends, such as numbers that are none.</returns>
	public bool Allow(SGKeepingParams? dive, double agility) =>
		dive is { Velocity.Count: 3, Direction.Count: 3, Touch.Count: 2 }
		&& Math.Sqrt(dive.Velocity.Sum(static part => (double)part * part)) <= speed[0] + speed[1] * agility
		&& (dive.IsShortJump || Math.Abs(dive.Velocity[1]) <= MaxSideways * dive.Velocity[2])
		&& dive.Direction.Concat(dive.Touch).All(static way => Math.Abs(way) <= MaxDistance);

	public static bool Allow(SyncMovingCmdMsg step) => step.StepCount <= 1 && Enum.IsDefined(step.Direction);
}
