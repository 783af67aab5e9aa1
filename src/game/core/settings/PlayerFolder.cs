using Base;

namespace ZT4.Client;

/// <summary>
/// Chooses the folder for the player's data. Each server has its own accounts, so each gets its own folder. Playing on a friend's server
/// doesn't change the data of the player's own server.
/// </summary>
public static class PlayerFolder
{
	/// <summary>Returns the data folder for a server, and creates it if necessary.</summary>
	/// <param name="data">The folder for all data of the game</param>
	/// <param name="server">The server's address, or an empty string for the player's own server</param>
	public static string For(string data, string server)
	{
		string home = Path.Combine(data, "player"), visits = Path.Combine(data, "visits");
		if (server.Length == 0)
			return home;
		var here = Path.Combine(visits, server.ToLowerInvariant().Replace(':', '-'));
		if (Directory.Exists(here))
			return here;

		// This may be a known server with a new address. Copy the player's most recent data, because its account token may still be valid.
		var last = Directory.Exists(visits) ? new DirectoryInfo(visits).GetDirectories().MaxBy(static visit => visit.LastWriteTimeUtc)?.FullName ?? home : home;
		SafeFile.MakePrivateFolder(here);
		if (Directory.Exists(last))
			foreach (var file in Directory.GetFiles(last))
				File.Copy(file, Path.Combine(here, Path.GetFileName(file)));
		return here;
	}
}
