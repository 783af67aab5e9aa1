namespace ZT4.Client;

/// <summary>An external service that provides ads and raises its events on the main thread.</summary>
public interface IAdNetwork
{
	event Action<AdEvent>? AdEventReceived;

	/// <summary>Starts the ad network.</summary>
	/// <param name="consent">Whether ads may be personalised</param>
	/// <param name="minor">Whether the player is a minor</param>
	void Start(bool consent, bool minor);

	/// <summary>Loads an ad, so that it can be shown without delay.</summary>
	void Load(AdKind kind);

	bool IsReady(AdKind kind);

	/// <summary>Shows an ad.</summary>
	/// <param name="position">The name of the placement</param>
	void Show(AdKind kind, string position);
}
