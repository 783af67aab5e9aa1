using System.Text;

namespace Base;

/// <summary>
/// Writes files atomically. After a crash or on a full disk, a file has either its old or its new content. On Linux and macOS, only the
/// current user can read the written files.
/// </summary>
public static class SafeFile
{
	const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

	public static void Write(string path, ReadOnlySpan<byte> bytes)
	{
		var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
		Directory.CreateDirectory(folder);
		// Always use the same temporary name, so that the next write replaces a file left behind by a crash.
		var temporaryPath = Path.Combine(folder, $".{Path.GetFileName(path)}.new");
		File.Delete(temporaryPath);
		FileStreamOptions options = new() { Mode = FileMode.CreateNew, Access = FileAccess.Write };
		if (!OperatingSystem.IsWindows())
			options.UnixCreateMode = OwnerOnly;
		using (var file = new FileStream(temporaryPath, options))
		{
			file.Write(bytes);
			file.Flush(flushToDisk: true);
		}
		File.Move(temporaryPath, path, overwrite: true);
	}

	public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

	/// <summary>Creates a folder if it doesn't exist, and makes it inaccessible to other users.</summary>
	public static void MakePrivateFolder(string folder)
	{
		Directory.CreateDirectory(folder);
		if (!OperatingSystem.IsWindows())
			File.SetUnixFileMode(folder, OwnerOnly | UnixFileMode.UserExecute);
	}
}
