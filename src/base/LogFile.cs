using System.Text;

namespace Base;

/// <summary>
/// The log's newest lines in "game.log", those before them in "game.old.log"; still older ones go. A folder that cannot be
/// written costs one warning and nothing else.
/// </summary>
public sealed class LogFile(string folder)
{
	/// <summary>Bytes at which a file counts as full.</summary>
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
			Log.Warn($"No log is kept in {folder}: {e.Message}");
		}
	}

	// Lines are rare, and each is on its way to the disk before the crash that it may tell of.
	void Write(byte[] line)
	{
		Directory.CreateDirectory(folder);
		if (new FileInfo(newest) is { Exists: true, Length: >= MaxSize })
			File.Move(newest, older, overwrite: true);
		File.AppendAllBytes(newest, line);
	}
}
