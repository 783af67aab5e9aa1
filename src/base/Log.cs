namespace Base;

/// <summary>The one way to write what happened. The program decides where the lines go.</summary>
public static class Log
{
	/// <summary>Takes every line: its kind ("info", "warn", "error") and its text.</summary>
	public static event Action<string, string>? Written;

	/// <summary>Gets every line too; null while there is no place for one.</summary>
	public static LogFile? File { get; set; }

	public static void Info(string text) => Write("info", text);

	public static void Warn(string text) => Write("warn", text);

	public static void Error(string text) => Write("error", text);

	public static void Error(Exception e, string where) => Write("error", $"{where}: {e}");

	/// <summary>Into the file only: what helps whoever reads it later, and would be noise while the program runs.</summary>
	public static void Note(string text) => File?.Append($"note: {text}");

	static void Write(string kind, string text)
	{
		if (Written is { } taker)
			taker(kind, text);
		else
			Console.Error.WriteLine($"{kind}: {text}");
		File?.Append($"{kind}: {text}");
	}
}
