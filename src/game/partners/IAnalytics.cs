namespace ZT4.Client;

/// <summary>An analytics service, which must run all callbacks on the main thread.</summary>
public interface IAnalytics
{
	/// <summary>Starts the analytics service.</summary>
	/// <param name="consent">Whether the player allows the service to recognise them by an identifier</param>
	/// <param name="gotIdentifier">Receives the player's identifier. Not called if the service doesn't use one</param>
	void Start(bool consent, Action<string> gotIdentifier);

	void Track(AnalyticsChannel channel, string name, IReadOnlyDictionary<string, object?> values);

	/// <summary>Sets a property of the player that the analytics service adds to all later events.</summary>
	void SetPlayerProperty(string key, string value);

	/// <summary>Loads the remote settings from the analytics service.</summary>
	/// <param name="done">Receives the settings in the format of the configuration file, or null if there are none</param>
	void FetchSettings(Action<Dictionary<string, object>?> done);
}
