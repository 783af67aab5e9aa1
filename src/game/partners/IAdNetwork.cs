namespace ZT4.Client;

/// <summary>Has advertisements to show. Its news comes on the main thread.</summary>
public interface IAdNetwork
{
	event Action<AdEvent>? AdEventReceived;

	/// <param name="consent">advertisements may be chosen for this player</param>
	/// <param name="minor">the player says that he is not of age</param>
	void Start(bool consent, bool minor);

	/// <summary>Fetches one, so that it can be shown at once.</summary>
	void Load(AdKind kind);

	bool IsReady(AdKind kind);

	/// <param name="position">the place in the game, by its name</param>
	void Show(AdKind kind, string position);
}
