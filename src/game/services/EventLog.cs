using System.Globalization;
using Base;

namespace ZT4.Client;

/// <summary>Tells whoever counts what players do, where there is one. A developer also finds it in the game's log file.</summary>
public static class EventLog
{
	/// <summary>The counting service has started; what happens earlier it does not hear.</summary>
	public static bool FirebaseIsReady { get; set; }

	public static void LogEvent(string name) => LogEvent(name, []);

	public static void LogEvent(string name, string parameterName, object parameterValue) => LogEvent(name, [new(parameterName, parameterValue)]);

	public static void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object?>> values) => Send(AnalyticsChannel.Events, name, values);

	/// <summary>A property of this player, for all that is counted from now on.</summary>
	public static void SetPlayerInfo(string key, object value)
	{
		if (FirebaseIsReady)
			Partners.Instance.Analytics?.SetPlayerProperty(key, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
	}

	/// <param name="values">one of each name; of two the first counts</param>
	public static void Send(AnalyticsChannel channel, string name, IReadOnlyList<KeyValuePair<string, object?>> values)
	{
		if (Constants.DebugMode)
			Log.Note(values.Count == 0 ? name : $"{name} {string.Join(' ', values.Select(static v => string.Create(CultureInfo.InvariantCulture, $"{v.Key}={v.Value}")))}");
		if (FirebaseIsReady)
			Partners.Instance.Analytics?.Track(channel, name, values.DistinctBy(static v => v.Key).ToDictionary());
	}
}
