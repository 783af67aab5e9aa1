namespace Server;

/// <param name="DataFolder">Folder of the player database; created if it doesn't exist</param>
/// <param name="ContentFolder">The game's "content" folder, whose subfolder "server" contains the server's tables</param>
/// <param name="LoginPort">Port of the login server, or 0 for any free port</param>
/// <param name="Host">The address to listen on; 0.0.0.0 stands for all addresses of this machine</param>
public sealed record ServerOptions(
	string DataFolder,
	string ContentFolder,
	int LoginPort = 0,
	int GamePort = 0,
	int ContentPort = 0,
	string Host = "127.0.0.1")
{
	/// <summary>The ports that servers and clients use by default.</summary>
	public const int DefaultLoginPort = 7001, DefaultGamePort = 7002, DefaultContentPort = 7003;

	/// <summary>
	/// Whether the server simulates purchases, ads and social logins, so that purchases are free and anyone can sign in as anyone.
	/// </summary>
	public bool Sandbox { get; init; }

	/// <summary>Whether all clients can use the developer tools, which can force the results of matches.</summary>
	public bool Debug { get; init; }

	/// <summary>
	/// Returns the default folder of the player database. Sandbox and debug servers use separate folders, so that tests can't change real
	/// accounts.
	/// </summary>
	public static string DefaultFolder(string folder, bool sandbox, bool debug) => folder + (sandbox ? "-sandbox" : "") + (debug ? "-debug" : "");
}
