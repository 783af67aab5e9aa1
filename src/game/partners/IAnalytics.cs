namespace ZT4.Client;

/// <summary>Counts what players do, and has settings from afar. All answers come on the main thread.</summary>
public interface IAnalytics
{
	/// <param name="consent">the player may be known again by an identifier</param>
	/// <param name="gotIdentifier">gets it; never called where there is none</param>
	void Start(bool consent, Action<string> gotIdentifier);

	void Track(AnalyticsChannel channel, string name, IReadOnlyDictionary<string, object?> values);

	/// <summary>A property of this player, for all that is counted from now on.</summary>
	void SetPlayerProperty(string key, string value);

	/// <param name="done">gets the settings as the configuration file has them; null when none came</param>
	void FetchSettings(Action<Dictionary<string, object>?> done);
}
