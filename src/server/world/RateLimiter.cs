using System.Runtime.InteropServices;

namespace Server;

/// <summary>Counts by who somebody is, and not by his link: to hang up and call again wins nothing.</summary>
/// <typeparam name="T">What tells him from others.</typeparam>
sealed class RateLimiter<T>(World world, RateLimit pace) where T : notnull
{
	readonly Dictionary<T, long> next = [];
	int cleanupSize = 1000;

	public bool TryAcquire(T who)
	{
		if (next.Count >= cleanupSize)
			RemoveExpired();
		return pace.TryAcquire(ref CollectionsMarshal.GetValueRefOrAddDefault(next, who, out _), world.Milliseconds);
	}

	/// <summary>Those for whom everything is free again.</summary>
	void RemoveExpired()
	{
		foreach (var (who, _) in next.Where(n => n.Value <= world.Milliseconds).ToArray())
			next.Remove(who);
		cleanupSize = Math.Max(1000, 2 * next.Count);
	}
}
