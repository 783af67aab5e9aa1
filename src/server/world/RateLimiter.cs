using System.Runtime.InteropServices;

namespace Server;

/// <summary>Applies a rate limit to each player or network address, so that reconnecting doesn't reset it.</summary>
sealed class RateLimiter<T>(World world, RateLimit limit) where T : notnull
{
	readonly Dictionary<T, long> nextAllowed = [];
	int cleanupSize = 1000;

	public bool TryAcquire(T key)
	{
		if (nextAllowed.Count >= cleanupSize)
			RemoveExpired();
		return limit.TryAcquire(ref CollectionsMarshal.GetValueRefOrAddDefault(nextAllowed, key, out _), world.ActiveMilliseconds);
	}

	/// <summary>Removes players and addresses whose earlier attempts no longer count towards the limit, to save memory.</summary>
	void RemoveExpired()
	{
		foreach (var (key, _) in nextAllowed.Where(n => limit.IsReset(n.Value, world.ActiveMilliseconds)).ToArray())
			nextAllowed.Remove(key);
		cleanupSize = Math.Max(1000, 2 * nextAllowed.Count);
	}
}
