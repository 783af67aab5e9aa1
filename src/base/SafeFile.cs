using System.Text;

namespace Base;

/// <summary>
/// Writes files so that a crash or a full disk leaves either the old or the new content, never half of one. Only the user
/// himself can read them.
/// </summary>
public static class SafeFile
{
	const UnixFileMode Private = UnixFileMode.UserRead | UnixFileMode.UserWrite;

	public static void Write(string path, ReadOnlySpan<byte> bytes)
	{
		var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
		Directory.CreateDirectory(folder);
		// Always the same name, so what a crash has left goes with the next write.
		var draft = Path.Combine(folder, $".{Path.GetFileName(path)}.new");
		File.Delete(draft);
		FileStreamOptions how = new() { Mode = FileMode.CreateNew, Access = FileAccess.Write };
		if (!OperatingSystem.IsWindows())
			how.UnixCreateMode = Private;
		using (var file = new FileStream(draft, how))
		{
			file.Write(bytes);
			file.Flush(flushToDisk: true);
		}
		File.Move(draft, path, overwrite: true);
	}

	public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

	/// <summary>Makes a folder if it is missing, and closes it to other users.</summary>
	public static void MakePrivateFolder(string folder)
	{
		Directory.CreateDirectory(folder);
		if (!OperatingSystem.IsWindows())
			File.SetUnixFileMode(folder, Private | UnixFileMode.UserExecute);
	}
}
