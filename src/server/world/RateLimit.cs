namespace Server;

/// <summary>How often something may happen: so many times at once, and in the long run once in so many seconds.</summary>
readonly record struct RateLimit(int Burst, double Interval)
{
	/// <param name="next">What the one who is counted keeps of it, in milliseconds; 0 at first.</param>
	/// <returns>False when it is too early. Then it does not count.</returns>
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
