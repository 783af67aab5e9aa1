using Base;

namespace ZT4.Client;

/// <summary>
/// Chooses the folder for the player's data. Each server has its own accounts, so the data for each server is in a separate folder.
/// </summary>
public static class PlayerFolder
{
	/// <summary>Returns the folder for the player's data on a server, and creates it if necessary.</summary>
	/// <param name="server">The server's address, or an empty string for the player's own server</param>
	public static string For(string data, string server)
	{
		string home = Path.Combine(data, "player"), visits = Path.Combine(data, "visits");
		if (server.Length == 0)
			return home;
		var here = Path.Combine(visits, server.ToLowerInvariant().Replace(':', '-'));
		if (Directory.Exists(here))
			return here;

		// Start with a copy of the player's most recent data, because this may be the same server at a new address.
		var last = Directory.Exists(visits) ? new DirectoryInfo(visits).GetDirectories().MaxBy(static visit => visit.LastWriteTimeUtc)?.FullName ?? home : home;
		SafeFile.MakePrivateFolder(here);
		if (Directory.Exists(last))
			foreach (var file in Directory.GetFiles(last))
				File.Copy(file, Path.Combine(here, Path.GetFileName(file)));
		return here;
	}
}
