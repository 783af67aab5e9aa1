using Base;

namespace ZT4.Client;

/// <summary>The options with which the game is started.</summary>
/// <param name="ContentFolder">The folder with the game's assets</param>
/// <param name="DataFolder">The folder for saved games, settings and logs</param>
/// <param name="ServerHost">The host of the login server, or an empty string until <see cref="GameProgram.UseLocalServer"/> is called</param>
/// <param name="ContentPort">The content server's port on the same host, or 0 if there is none</param>
public sealed record GameOptions(string ContentFolder, string DataFolder, INetwork Network, string ServerHost, int LoginPort, int ContentPort)
{
	/// <summary>Whether the developer tools are available.</summary>
	public bool Debug { get; init; }

	/// <summary>Whether the client plays on its own local server, which other computers can't reach.</summary>
	public bool HasLocalServer { get; init; }

	/// <summary>The link with which the operating system has started the game, or an empty string.</summary>
	public string Link { get; init; } = "";

	/// <summary>Called after a developer has saved a file in content/server, so that the local server reloads its tables.</summary>
	public Action? ServerTablesSaved { get; init; }

	/// <summary>Whether new players get the tutorial, or null to use the setting from the tuning script.</summary>
	public bool? HasTutorial { get; init; }

	/// <summary>Whether content files are reloaded as soon as they are saved.</summary>
	public bool WatchContent { get; init; }
}
