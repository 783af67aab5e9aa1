namespace ZT4.Client;

/// <summary>Reports every minute that the player is still there. While a page covers the game no time passes.</summary>
public static class PlayedTimer
{
	static Timer? minutes;

	public static void Begin()
	{
		if (minutes is null or { isDone: true })
			minutes = Timer.Register(60, () => EventLog.LogEvent("user_duration"), isLooped: true);
	}
}
