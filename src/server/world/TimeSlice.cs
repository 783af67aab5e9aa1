namespace Server;

/// <summary>Limits the time that the server spends on one kind of work.</summary>
readonly struct TimeSlice(TimeProvider time, double milliseconds)
{
	readonly long start = time.GetTimestamp();

	public bool IsOver => time.GetElapsedTime(start).TotalMilliseconds >= milliseconds;
}
