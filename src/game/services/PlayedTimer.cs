namespace ZT4.Client;

/// <summary>Reports to analytics how long players play, with one event per minute.</summary>
public static class PlayedTimer
{
	static Timer? minuteTimer;

	public static void Begin()
	{
		if (minuteTimer is null or { isDone: true })
			minuteTimer = Timer.Register(60, () => EventLog.LogEvent("user_duration"), isLooped: true);
	}
}
