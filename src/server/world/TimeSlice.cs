namespace Server;

/// <summary>
/// A short time limit for one kind of work, such as handling messages. When it is over, the server continues with other work.
/// </summary>
readonly struct TimeSlice(TimeProvider time, double milliseconds)
{
	readonly long start = time.GetTimestamp();

	public bool IsOver => time.GetElapsedTime(start).TotalMilliseconds >= milliseconds;
}
