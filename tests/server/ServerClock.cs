namespace Tests;

/// <summary>A clock that only advances when a test tells it to.</summary>
sealed class ServerClock : TimeProvider
{
	DateTimeOffset now = new(2026, 3, 2, 12, 0, 0, TimeSpan.Zero);
	TimeSpan elapsed;

	public override DateTimeOffset GetUtcNow() => now;

	public override TimeZoneInfo LocalTimeZone => Zone;

	public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

	public override long TimestampFrequency => TimeSpan.TicksPerSecond;

	/// <summary>How much time passes each time the server reads the timestamp, to simulate a busy machine.</summary>
	public TimeSpan TimePerRead { get; set; }

	public override long GetTimestamp() => (elapsed += TimePerRead).Ticks;

	/// <summary>Changes the system time without letting time pass.</summary>
	public void Set(DateTimeOffset time) => now = time;

	public void Advance(double seconds)
	{
		now += TimeSpan.FromSeconds(seconds);
		elapsed += TimeSpan.FromSeconds(seconds);
	}
}
