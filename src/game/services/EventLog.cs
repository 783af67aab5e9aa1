using Base;

namespace ZT4.Client;

/// <summary>Notes what players do in the game's log file, and tells whoever counts it.</summary>
public static class EventLog
{
	static readonly Dictionary<string, object?> none = [];

	public static void LogEvent(string name)
	{
		Log.Note(name);
		Partners.Instance.Counting?.Count(CountChannel.Events, name, none);
	}

	public static void LogEvent(string name, string parameterName, object parameterValue)
	{
		Log.Note($"{name} {parameterName}={parameterValue}");
		Partners.Instance.Counting?.Count(CountChannel.Events, name, new Dictionary<string, object?> { [parameterName] = parameterValue });
	}
}
