namespace ZT4.Client;

/// <summary>A condition that makes a career task harder, such as wind or obstacles.</summary>
public sealed class PveAdvancedModeSetting
{
	public PveAdvancedModeType type { get; init; }

	public PveData data { get; } = new();

	/// <summary>The obstacles that this condition adds to the career task.</summary>
	public List<PveBlockingSetting> BlockSettings => PveLevelSetting.GetObstacles(data, type == PveAdvancedModeType.Blocked);
}
