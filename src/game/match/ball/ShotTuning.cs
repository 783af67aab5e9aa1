namespace ZT4.Client;

/// <summary>The numbers that control how a swipe becomes a shot. Developers can change a separate copy in the shooting test view.</summary>
public sealed class ShotTuning
{
	static readonly ShotTuning standard = new();

	public static ShotTuning Current => Constants.LocalTest ? LocalShootTest.Tuning : standard;

	/// <summary>A fixed power for every shot, from 0 to 1. With 0, the swipe determines the power.</summary>
	public float ManualPower { get; set; }

	/// <summary>The flight times of the fastest and the slowest shot, in milliseconds.</summary>
	public int MinBallTime { get; set; } = 600;

	public int MaxBallTime
	{
		get => Math.Max(field, MinBallTime + 100);
		set;
	} = 1800;

	/// <summary>How far in front of the goal a drop shot must land at the latest, in metres.</summary>
	public float DropLineToGoal { get; set; } = 5.4f;

	/// <summary>The fraction of its speed that a rolling ball loses on its way to the goal.</summary>
	public float GroundBallDampMin { get; set; } = 0.6f;
	public float GroundBallDampMax { get; set; } = 0.8f;

	/// <summary>How much the flight time of a hard shot is reduced if the shooter's power is low, as a fraction.</summary>
	public float SpeedDampByPower { get; set; } = 0.75f;

	/// <summary>The maximum distance between a curved shot and the straight line to its target, in metres.</summary>
	public float MinCurve { get; set; } = 1;

	public float MaxCurve
	{
		get => Math.Max(field, MinCurve + 0.1f);
		set;
	} = 2.5f;

	/// <summary>How much longer a shot with a wide curve takes, as a fraction.</summary>
	public float CurveDampFactor { get; set; } = 0.2f;
}
