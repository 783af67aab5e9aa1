namespace Tests;

/// <summary>Time that moves only when a test says so.</summary>
sealed class ServerClock : TimeProvider
{
	DateTimeOffset now = new(2026, 3, 2, 12, 0, 0, TimeSpan.Zero);

	public override DateTimeOffset GetUtcNow() => now;

	public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

	public void Set(DateTimeOffset time) => now = time;

	public void Advance(double seconds) => now += TimeSpan.FromSeconds(seconds);
}
