using System.Runtime.InteropServices;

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

/// <summary>Counts by who somebody is, and not by his link: to hang up and call again wins nothing.</summary>
/// <typeparam name="T">What tells him from others.</typeparam>
sealed class Paced<T>(World world, Pace pace) where T : notnull
{
	readonly Dictionary<T, long> next = [];
	int mostKept = 1000;

	public bool Allows(T who)
	{
		if (next.Count >= mostKept)
			Forget();
		return pace.Allows(ref CollectionsMarshal.GetValueRefOrAddDefault(next, who, out _), world.Milliseconds);
	}

	/// <summary>Those for whom everything is free again.</summary>
	void Forget()
	{
		foreach (var (who, _) in next.Where(n => n.Value <= world.Milliseconds).ToArray())
			next.Remove(who);
		mostKept = Math.Max(1000, 2 * next.Count);
	}
}
