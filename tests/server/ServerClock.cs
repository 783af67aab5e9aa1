namespace Tests;

/// <summary>Time that moves only when a test says so.</summary>
sealed class ServerClock : TimeProvider
{
	DateTimeOffset now = new(2026, 3, 2, 12, 0, 0, TimeSpan.Zero);
	TimeSpan passed;

	public override DateTimeOffset GetUtcNow() => now;

	public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

	public override long TimestampFrequency => TimeSpan.TicksPerSecond;

	public override long GetTimestamp() => passed.Ticks;

	/// <summary>Somebody puts the clock of the day; no time passes.</summary>
	public void Set(DateTimeOffset time) => now = time;

	public void Advance(double seconds)
	{
		now += TimeSpan.FromSeconds(seconds);
		passed += TimeSpan.FromSeconds(seconds);
	}
}
