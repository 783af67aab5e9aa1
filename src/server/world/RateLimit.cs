namespace Server;

/// <summary>Limits how often something may happen: a few times in a row, and otherwise once per interval, in seconds.</summary>
readonly record struct RateLimit(int Burst, double Interval)
{
	/// <param name="next">The state of the limit, which the caller stores; 0 at first</param>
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
