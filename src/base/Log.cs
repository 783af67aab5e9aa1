namespace Base;

/// <summary>Writes log messages.</summary>
public static class Log
{
	/// <summary>
	/// Raised for every log message except notes, with its level ("info", "warn" or "error") and its text. Without a subscriber, these
	/// messages are written to the console.
	/// </summary>
	public static event Action<string, string>? Written;

	/// <summary>The log file, or null if messages are only written to the console, as on a standalone server.</summary>
	public static LogFile? File { get; set; }

	public static void Info(string text) => Write("info", text);

	public static void Warn(string text) => Write("warn", text);

	public static void Error(string text) => Write("error", text);

	public static void Error(Exception e, string where) => Write("error", $"{where}: {e}");

	/// <summary>Writes a message to the log file only. Use it for details that would clutter the console.</summary>
	public static void Note(string text) => File?.Append($"note: {text}");

	static void Write(string level, string text)
	{
		if (Written is { } handler)
			handler(level, text);
		else
			Console.Error.WriteLine($"{level}: {text}");
		File?.Append($"{level}: {text}");
	}
}
