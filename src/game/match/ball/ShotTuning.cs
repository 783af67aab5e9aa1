namespace ZT4.Client;

/// <summary>The numbers that make a flight of a swipe. The shooting range has some of its own, which developers change between two shots.</summary>
public sealed class ShotTuning
{
	static readonly ShotTuning standard = new();

	public static ShotTuning Current => Constants.LocalTest ? LocalShootTest.Tuning : standard;

	/// <summary>Of every shot, 0 to 1; 0 leaves each as hard as it was swiped.</summary>
	public float ManualPower { get; set; }

	/// <summary>Milliseconds that the fastest and the slowest shot take.</summary>
	public int MinBallTime { get; set; } = 600;

	public int MaxBallTime
	{
		get => Math.Max(field, MinBallTime + 100);
		set;
	} = 1800;

	/// <summary>Metres before the goal at which a dropping ball may come down.</summary>
	public float DropLineToGoal { get; set; } = 5.4f;

	/// <summary>Share of its speed that a rolling ball loses, near and far.</summary>
	public float GroundBallDampMin { get; set; } = 0.6f;
	public float GroundBallDampMax { get; set; } = 0.8f;

	/// <summary>How much a weak player's hard shots gain on his soft ones.</summary>
	public float SpeedDampByPower { get; set; } = 0.75f;

	/// <summary>Metres that a curve may swing out, without and with full curl.</summary>
	public float MinCurve { get; set; } = 1;

	public float MaxCurve
	{
		get => Math.Max(field, MinCurve + 0.1f);
		set;
	} = 2.5f;

	/// <summary>How much longer a wide curve takes.</summary>
	public float CurveDampFactor { get; set; } = 0.2f;
}
