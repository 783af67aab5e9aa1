namespace Server;

static class ContentFolder
{
	/// <summary>The folder "content" beside the program, or in a folder above it when it runs from the source tree.</summary>
	/// <exception cref="IOException">There is none.</exception>
	public static string Find()
	{
		foreach (var start in new[] { AppContext.BaseDirectory, Environment.CurrentDirectory })
			for (var folder = new DirectoryInfo(start); folder != null; folder = folder.Parent)
				if (Directory.Exists(Path.Combine(folder.FullName, "content", "server")))
					return Path.Combine(folder.FullName, "content");

		throw new IOException("Can't find the \"content\" folder. Set its path with --content.");
	}
}
