namespace ZT4.Client;

/// <summary>Who sees full pages, and how often.</summary>
public sealed class InterstitialAdsCfg(bool enable = true)
{
	public bool enable { get; private set; } = enable;

	/// <summary>Players with fewer fans see none.</summary>
	public int fansLimit { get; private set; } = 800;

	/// <summary>Match results from one to the next.</summary>
	public int frequency { get; private set; } = 2;

	/// <summary>In the career they begin with this chapter, after so many new starts that cost energy.</summary>
	public int pveBaseLevelLimit { get; private set; } = 2;
	public int pveRetryCount { get; private set; } = 3;

	/// <summary>Takes what is there and of the right kind; the rest stays.</summary>
	public void LoadCfg(Dictionary<string, object> settings)
	{
		enable = settings.GetValueOrDefault("enable") as bool? ?? enable;
		fansLimit = Number("fans_limit", fansLimit);
		frequency = Number("frequency", frequency);
		pveBaseLevelLimit = Number("pve_base_level_limit", pveBaseLevelLimit);
		pveRetryCount = Number("pve_retry_count", pveRetryCount);

		int Number(string key, int known) => settings.GetValueOrDefault(key) is long value and >= 0 and <= int.MaxValue ? (int)value : known;
	}
}
