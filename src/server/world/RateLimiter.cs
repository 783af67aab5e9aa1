using System.Runtime.InteropServices;

namespace Server;

/// <summary>Counts by who somebody is, and not by his link: to hang up and call again wins nothing.</summary>
/// <typeparam name="T">What tells him from others.</typeparam>
sealed class RateLimiter<T>(World world, RateLimit limit) where T : notnull
{
	readonly Dictionary<T, long> next = [];
	int cleanupSize = 1000;

	public bool TryAcquire(T key)
	{
		if (next.Count >= cleanupSize)
			RemoveExpired();
		return limit.TryAcquire(ref CollectionsMarshal.GetValueRefOrAddDefault(next, key, out _), world.Milliseconds);
	}

	/// <summary>Those for whom everything is free again.</summary>
	void RemoveExpired()
	{
		foreach (var (key, _) in next.Where(n => n.Value <= world.Milliseconds).ToArray())
			next.Remove(key);
		cleanupSize = Math.Max(1000, 2 * next.Count);
	}
}
