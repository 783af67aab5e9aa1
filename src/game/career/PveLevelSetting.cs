namespace ZT4.Client;

/// <summary>One level of the career.</summary>
public sealed class PveLevelSetting
{
	public int baseNum, subNum, difficulty = 1;

	public PveMode mode;

	public PveLevelType levelType;

	public PveData data = new();

	public readonly List<PveAdvancedModeSetting> advancedSettings = [];
}
