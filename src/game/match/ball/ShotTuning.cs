namespace ZT4.Client;

/// <summary>The numbers that control how a swipe becomes a shot. Developers can change a separate copy in the shooting test view.</summary>
public sealed class ShotTuning
{
	static readonly ShotTuning standard = new();

	public static ShotTuning Current => Constants.LocalTest ? LocalShootTest.Tuning : standard;

	/// <summary>A fixed power for every shot, from 0 to 1. With 0, the swipe determines the power.</summary>
	public float ManualPower { get; set; }

	/// <summary>The flight time of the fastest shot over a distance of 14 metres, in milliseconds.</summary>
	public int MinBallTime { get; set; } = 600;

	/// <summary>The flight time of the slowest shot over a distance of 14 metres, in milliseconds.</summary>
	public int MaxBallTime
	{
		get => Math.Max(field, MinBallTime + 100);
		set;
	} = 1800;

	/// <summary>The maximum distance between the goal and the point where a drop shot lands, in metres.</summary>
	public float DropLineToGoal { get; set; } = 5.4f;

	/// <summary>The fraction of its speed that a ball loses while rolling to the goal from a close kick spot.</summary>
	public float GroundBallDampMin { get; set; } = 0.6f;

	/// <summary>The fraction of its speed that a ball loses while rolling to the goal from a distant kick spot.</summary>
	public float GroundBallDampMax { get; set; } = 0.8f;

	/// <summary>How much the game speeds up the hard shots of players with a low ball speed attribute, from 0 (not at all) to 1.</summary>
	public float SpeedDampByPower { get; set; } = 0.75f;

	/// <summary>
	/// How far a shot by a player with the lowest curl attribute can curve away from the straight line to its target, in metres.
	/// </summary>
	public float MinCurve { get; set; } = 1;

	/// <summary>
	/// How far a shot by a player with the highest curl attribute can curve away from the straight line to its target, in metres.
	/// </summary>
	public float MaxCurve
	{
		get => Math.Max(field, MinCurve + 0.1f);
		set;
	} = 2.5f;

	/// <summary>The maximum extra flight time of a shot with a wide curve, as a fraction of its normal flight time.</summary>
	public float CurveDampFactor { get; set; } = 0.2f;
}
