namespace Server;

/// <summary>How often something may happen: so many times at once, and in the long run once in so many seconds.</summary>
readonly record struct Pace(int AtOnce, double Seconds)
{
	/// <param name="next">What the one who is counted keeps of it, in milliseconds; 0 at first.</param>
	/// <returns>False when it is too early. Then it does not count.</returns>
	public bool Allows(ref long next, long now)
	{
		var pause = (long)(1000 * Seconds);
		var free = Math.Max(next, now - (AtOnce - 1) * pause);
		if (free > now)
			return false;

		next = free + pause;
		return true;
	}
}
