/*
 * Each enumeration gets its own list of ten numbers, so simultaneous loops don't interfere.
 */
using System.Collections;

namespace ZT4.Client;

/// <summary>The numbers 0 to 9.</summary>
public sealed class CountingEnumerable : IEnumerable<int>
{
	public IEnumerator<int> GetEnumerator() => Enumerable.Range(0, 10).ToList().GetEnumerator();

	IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
