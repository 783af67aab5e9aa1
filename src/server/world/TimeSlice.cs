namespace Server;

/// <summary>Limits how long the server spends on one kind of work before it continues with another.</summary>
readonly struct TimeSlice(TimeProvider time, double milliseconds)
{
	readonly long start = time.GetTimestamp();

	public bool IsOver => time.GetElapsedTime(start).TotalMilliseconds >= milliseconds;
}
