using Base;

namespace ZT4.Client;

/// <summary>
/// Where the game keeps what belongs to its player. Each server has accounts of its own, and so a folder here: whoever plays at a
/// friend's server finds everything at home as he left it.
/// </summary>
public static class PlayerFolder
{
	/// <param name="data">all that the game keeps on this machine</param>
	/// <param name="server">its address; empty for the game's own</param>
	public static string For(string data, string server)
	{
		string home = Path.Combine(data, "player"), visits = Path.Combine(data, "visits");
		if (server.Length == 0)
			return home;
		var here = Path.Combine(visits, server.ToLowerInvariant().Replace(':', '-'));
		if (Directory.Exists(here))
			return here;

		// The server may be an old one that has moved, or was visited when all had one folder. Then the last key still opens it.
		var last = Directory.Exists(visits) ? new DirectoryInfo(visits).GetDirectories().MaxBy(static visit => visit.LastWriteTimeUtc)?.FullName ?? home : home;
		SafeFile.MakePrivateFolder(here);
		if (Directory.Exists(last))
			foreach (var file in Directory.GetFiles(last))
				File.Copy(file, Path.Combine(here, Path.GetFileName(file)));
		return here;
	}
}
