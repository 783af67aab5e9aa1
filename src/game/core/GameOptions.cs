using Base;

namespace ZT4.Client;

/// <param name="ContentFolder">everything the game loads</param>
/// <param name="DataFolder">what it keeps on this machine</param>
/// <param name="ServerHost">where the login server listens; empty until <see cref="GameProgram.SetServer"/> tells it</param>
/// <param name="ContentPort">the content server's port on the same host; 0 for none</param>
public sealed record GameOptions(string ContentFolder, string DataFolder, INetwork Network, string ServerHost, int LoginPort, int ContentPort)
{
	/// <summary>Shows developers' keys and windows.</summary>
	public bool Debug { get; init; }

	/// <summary>The server runs beside the game, and no other machine knows it or its accounts.</summary>
	public bool HasLocalServer { get; init; }

	/// <summary>What the link said that has opened the game.</summary>
	public string Link { get; init; } = "";

	/// <summary>Tells a server that runs beside the game that one of its tables was saved.</summary>
	public Action? ServerTablesSaved { get; init; }

	/// <summary>Whether newcomers are taught and led; null leaves that to the tuning script.</summary>
	public bool? Lesson { get; init; }

	/// <summary>Takes over content files as they are saved.</summary>
	public bool WatchContent { get; init; }
}
