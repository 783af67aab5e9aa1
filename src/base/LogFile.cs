using System.Text;

namespace Base;

/// <summary>
/// Writes the log to "game.log". When that file is full, it's renamed to "game.old.log", replacing the previous file of that name. If the
/// folder isn't writable, logging to the file stops after one warning.
/// </summary>
public sealed class LogFile(string folder)
{
	/// <summary>The maximum size of a log file, in bytes.</summary>
	public const int MaxSize = 1 << 20;

	readonly string currentPath = Path.Combine(folder, "game.log"), previousPath = Path.Combine(folder, "game.old.log");
	readonly Lock writeLock = new();
	bool failed;

	internal void Append(string line)
	{
		try
		{
			lock (writeLock)
				if (!failed)
					Write(Encoding.UTF8.GetBytes(line + '\n'));
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			failed = true;
			Log.Warn($"Can't write a log file to {folder}: {e.Message}");
		}
	}

	// Open and close the file for every line, so that the last lines before a crash aren't lost.
	void Write(byte[] line)
	{
		Directory.CreateDirectory(folder);
		if (new FileInfo(currentPath) is { Exists: true, Length: >= MaxSize })
			File.Move(currentPath, previousPath, overwrite: true);
		File.AppendAllBytes(currentPath, line);
	}
}
