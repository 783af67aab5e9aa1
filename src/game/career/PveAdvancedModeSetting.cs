namespace ZT4.Client;

/// <summary>Something that makes a career level harder.</summary>
public sealed class PveAdvancedModeSetting
{
	public PveAdvancedModeType type { get; init; }

	public PveData data { get; } = new();

	/// <summary>Kept only where there are blockers.</summary>
	public List<PveBlockingSetting> BlockSettings => PveLevelSetting.GetObstacles(data, type == PveAdvancedModeType.Blocked);
}
