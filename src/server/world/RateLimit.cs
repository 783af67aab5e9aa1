namespace Server;

/// <summary>Limits how often something may happen, for example how often a player can send chat messages.</summary>
readonly record struct RateLimit(int Burst, double Interval)
{
	/// <param name="next">The state of this limit, which the caller must store. Initially 0</param>
	/// <returns>False if the limit is exceeded. Refused attempts don't count</returns>
	public bool TryAcquire(ref long next, long now)
	{
		var pause = (long)(1000 * Interval);
		var free = Math.Max(next, now - (Burst - 1) * pause);
		if (free > now)
			return false;

		next = free + pause;
		return true;
	}
}
