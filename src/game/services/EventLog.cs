using Base;

namespace ZT4.Client;

/// <summary>Notes what players do in the game's log file. Nothing leaves the machine.</summary>
public static class EventLog
{
	public static void LogEvent(string name) => Note(name);

	public static void LogEvent(string name, string parameterName, object parameterValue) => Note($"{name} {parameterName}={parameterValue}");

	static void Note(string text) => Log.Note(text);
}
