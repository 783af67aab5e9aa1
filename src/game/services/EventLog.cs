using System.Globalization;
using Base;

namespace ZT4.Client;

/// <summary>Sends events to the analytics service, if there is one.</summary>
public static class EventLog
{
	/// <summary>Whether the analytics service has started. Earlier events aren't sent.</summary>
	public static bool FirebaseIsReady { get; set; }

	public static void LogEvent(string name) => LogEvent(name, []);

	public static void LogEvent(string name, string parameterName, object parameterValue) => LogEvent(name, [new(parameterName, parameterValue)]);

	public static void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object?>> values) => Send(AnalyticsChannel.Events, name, values);

	/// <summary>Sets a property of the player that the analytics service adds to all later events.</summary>
	public static void SetPlayerInfo(string key, object value)
	{
		if (FirebaseIsReady)
			Partners.Instance.Analytics?.SetPlayerProperty(key, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
	}

	/// <summary>
	/// Sends an event to one of the analytics services. If several of the event's values have the same name, only the first one is sent.
	/// </summary>
	public static void Send(AnalyticsChannel channel, string name, IReadOnlyList<KeyValuePair<string, object?>> values)
	{
		if (Constants.DebugMode)
			Log.Note(values.Count == 0
				? name
				: $"{name} {string.Join(' ', values.Select(static v => string.Create(CultureInfo.InvariantCulture, $"{v.Key}={v.Value}")))}");
		if (FirebaseIsReady)
			Partners.Instance.Analytics?.Track(channel, name, values.DistinctBy(static v => v.Key).ToDictionary());
	}
}
