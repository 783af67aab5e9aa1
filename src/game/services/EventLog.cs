using Engine;

namespace ZT4.Client;

/// <summary>Counts what players do, by name. Nothing leaves the machine.</summary>
public static class EventLog
{
	public static void LogEvent(string name) => Note(name);

	public static void LogEvent(string name, string parameterName, object parameterValue) => Note($"{name} {parameterName}={parameterValue}");

	static void Note(string text) => SimpleLog.Instance.LogInfo(text);
}
