namespace Server;

/// <summary>Limits how often something may happen, for example how often a player can send chat messages.</summary>
readonly record struct RateLimit(int Burst, double Interval)
{
	/// <param name="next">
	/// The earliest time of the next allowed attempt, in milliseconds. The caller must store it between calls, and start with 0
	/// </param>
	/// <returns>Whether this attempt is allowed. Refused attempts don't count towards the limit</returns>
	public bool TryAcquire(ref long next, long now)
	{
		var earliestTime = Math.Max(next, BurstStart(now));
		if (earliestTime > now)
			return false;

		next = earliestTime + IntervalMilliseconds;
		return true;
	}

	/// <summary>
	/// Whether earlier attempts no longer count towards the limit. If so, the caller can delete the time that it has stored for them.
	/// </summary>
	public bool IsReset(long next, long now) => next <= BurstStart(now);

	long IntervalMilliseconds => (long)(1000 * Interval);

	long BurstStart(long now) => now - (Burst - 1) * IntervalMilliseconds;
}
