using Zt4Proto;

namespace Server;

/// <summary>What a keeper can do, generously measured. It keeps out what no game sends, such as numbers that are none.</summary>
static class KeeperLimits
{
	/// <summary>Units a millisecond, and units from where he stands.</summary>
	const float Fastest = 5, Furthest = 1000;

	public static bool Allow(SGKeepingParams? dive) =>
		dive is { Velocity.Count: 3, Direction.Count: 3, Touch.Count: 2 }
		&& dive.Velocity.All(static speed => Math.Abs(speed) <= Fastest)
		&& dive.Direction.Concat(dive.Touch).All(static way => Math.Abs(way) <= Furthest);

	/// <summary>A stop has no place; a step begins on the goal line.</summary>
	public static bool Allow(SyncMovingCmdMsg step) =>
		step.StepCount <= 1 && Enum.IsDefined(step.Direction) && step.NowKeeperPos is null or { X: > 2500 and < 3500, Y: > -500 and < 500, Z: > -500 and < 500 };
}
