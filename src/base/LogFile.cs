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

	readonly string newest = Path.Combine(folder, "game.log"), older = Path.Combine(folder, "game.old.log");
	readonly Lock writing = new();
	bool failed;

	internal void Append(string line)
	{
		try
		{
			lock (writing)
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
		if (new FileInfo(newest) is { Exists: true, Length: >= MaxSize })
			File.Move(newest, older, overwrite: true);
		File.AppendAllBytes(newest, line);
	}
}
