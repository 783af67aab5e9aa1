namespace Server;

/// <summary>A time limit for one kind of work, so that the server can continue with another.</summary>
readonly struct TimeSlice(TimeProvider time, double milliseconds)
{
	readonly long start = time.GetTimestamp();

	public bool IsOver => time.GetElapsedTime(start).TotalMilliseconds >= milliseconds;
}
