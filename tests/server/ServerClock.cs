namespace Tests;

/// <summary>Time that moves only when a test says so.</summary>
sealed class ServerClock : TimeProvider
{
	DateTimeOffset now = new(2026, 3, 2, 12, 0, 0, TimeSpan.Zero);
	TimeSpan passed;

	public override DateTimeOffset GetUtcNow() => now;

	public override TimeZoneInfo LocalTimeZone => Zone;

	public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

	public override long TimestampFrequency => TimeSpan.TicksPerSecond;

	/// <summary>What each look at the clock takes: on a busy machine time goes by while the server works.</summary>
	public TimeSpan Look { get; set; }

	public override long GetTimestamp() => (passed += Look).Ticks;

	/// <summary>Somebody puts the clock of the day; no time passes.</summary>
	public void Set(DateTimeOffset time) => now = time;

	public void Advance(double seconds)
	{
		now += TimeSpan.FromSeconds(seconds);
		passed += TimeSpan.FromSeconds(seconds);
	}
}
