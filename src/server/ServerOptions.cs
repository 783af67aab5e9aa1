namespace Server;

/// <param name="DataFolder">Where the store lives; made if it is missing.</param>
/// <param name="ContentFolder">The game's content; its folder "server" holds the catalogues.</param>
/// <param name="LoginPort">0 takes any free port, as for the other two.</param>
/// <param name="Host">The address to listen on; 0.0.0.0 for all that this machine has.</param>
public sealed record ServerOptions(
	string DataFolder,
	string ContentFolder,
	int LoginPort = 0,
	int GamePort = 0,
	int ContentPort = 0,
	string Host = "127.0.0.1")
{
	/// <summary>The ports where nobody names any, neither here nor in the games that come.</summary>
	public const int DefaultLoginPort = 7001, DefaultGamePort = 7002, DefaultContentPort = 7003;

	/// <summary>Partners are played by this server: whoever comes buys with play money and signs in as anybody.</summary>
	public bool Sandbox { get; init; }

	/// <summary>Developers' tools work for all who come, and may force results.</summary>
	public bool Debug { get; init; }

	/// <summary>The folder where nobody names one: play money and forced results stay away from real accounts.</summary>
	public static string DefaultFolder(string folder, bool sandbox, bool debug) => folder + (sandbox ? "-sandbox" : "") + (debug ? "-debug" : "");
}
