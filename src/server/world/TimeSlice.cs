namespace Server;

/// <summary>So much of the server's time is for one kind of work before others have their turn.</summary>
readonly struct TimeSlice(TimeProvider time, double milliseconds)
{
	readonly long start = time.GetTimestamp();

	public bool IsOver => time.GetElapsedTime(start).TotalMilliseconds >= milliseconds;
}
