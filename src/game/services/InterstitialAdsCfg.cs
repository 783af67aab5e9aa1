namespace ZT4.Client;

/// <summary>The rules that decide who sees full-screen ads, and how often.</summary>
public sealed class InterstitialAdsCfg(bool enable = true)
{
	public bool enable { get; private set; } = enable;

	/// <summary>Players with fewer fans than this see no full-screen ads.</summary>
	public int fansLimit { get; private set; } = 800;

	/// <summary>How many matches the player finishes before they see a full-screen ad.</summary>
	public int frequency { get; private set; } = 2;

	/// <summary>The first career level in which players see a full-screen ad.</summary>
	public int pveBaseLevelLimit { get; private set; } = 2;
	public int pveRetryCount { get; private set; } = 3;

	/// <summary>Applies new rules for full-screen ads. If a value is missing or invalid, the current one is kept.</summary>
	public void LoadCfg(Dictionary<string, object> settings)
	{
		enable = settings.GetValueOrDefault("enable") as bool? ?? enable;
		fansLimit = Number("fans_limit", fansLimit);
		frequency = Number("frequency", frequency);
		pveBaseLevelLimit = Number("pve_base_level_limit", pveBaseLevelLimit);
		pveRetryCount = Number("pve_retry_count", pveRetryCount);

		int Number(string key, int current) =>
			settings.GetValueOrDefault(key) is long value and >= 0 and <= int.MaxValue ? (int)value : current;
	}
}
