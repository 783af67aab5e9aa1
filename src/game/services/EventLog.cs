using System.Globalization;
using Base;

namespace ZT4.Client;

/// <summary>Notes what players do in the game's log file, and tells whoever counts it, where there is one.</summary>
public static class EventLog
{
	/// <summary>The counting service has started; what happens earlier stands in the log only.</summary>
	public static bool FirebaseIsReady { get; set; }

	public static void LogEvent(string name) => LogEvent(name, []);

	public static void LogEvent(string name, string parameterName, object parameterValue) => LogEvent(name, [new(parameterName, parameterValue)]);

	public static void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object?>> values) => Tell(CountChannel.Events, name, values);

	/// <summary>A property of this player, for all that is counted from now on.</summary>
	public static void SetPlayerInfo(string key, object value)
	{
		if (FirebaseIsReady)
			Partners.Instance.Counting?.Describe(key, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
	}

	/// <param name="values">one of each name; of two the first counts</param>
	public static void Tell(CountChannel channel, string name, IReadOnlyList<KeyValuePair<string, object?>> values)
	{
		Log.Note(values.Count == 0 ? name : $"{name} {string.Join(' ', values.Select(static v => string.Create(CultureInfo.InvariantCulture, $"{v.Key}={v.Value}")))}");
		if (FirebaseIsReady)
			Partners.Instance.Counting?.Count(channel, name, values.DistinctBy(static v => v.Key).ToDictionary());
	}
}
