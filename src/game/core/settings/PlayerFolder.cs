using Base;

namespace ZT4.Client;

/// <summary>
/// Chooses the folder for the player's data. Each server has its own accounts, so the data for each server is in a separate folder.
/// </summary>
public static class PlayerFolder
{
	/// <summary>Returns the folder on this device that holds the player's data for a server. Creates the folder if necessary.</summary>
	/// <param name="dataFolder">The folder for all of the game's data on this device</param>
	/// <param name="serverAddress">The server's address, or an empty string if the game runs its own local server</param>
	public static string For(string dataFolder, string serverAddress)
	{
		string localFolder = Path.Combine(dataFolder, "player"), visitsFolder = Path.Combine(dataFolder, "visits");
		if (serverAddress.Length == 0)
			return localFolder;
		var serverFolder = Path.Combine(visitsFolder, serverAddress.ToLowerInvariant().Replace(':', '-'));
		if (Directory.Exists(serverFolder))
			return serverFolder;

		// The player has never used this server address, but a server that they know may have moved to it. Copy the data from the last server to
		// the new folder, so that they keep their account.
		var previousFolder = Directory.Exists(visitsFolder)
			? new DirectoryInfo(visitsFolder).GetDirectories().MaxBy(static visit => visit.LastWriteTimeUtc)?.FullName ?? localFolder
			: localFolder;
		SafeFile.MakePrivateFolder(serverFolder);
		if (Directory.Exists(previousFolder))
			foreach (var file in Directory.GetFiles(previousFolder))
				File.Copy(file, Path.Combine(serverFolder, Path.GetFileName(file)));
		return serverFolder;
	}
}
