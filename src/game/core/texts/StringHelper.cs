namespace ZT4.Client;

/// <summary>Takes texts apart.</summary>
public static class StringHelper
{
	/// <summary>Tells of each stretch that ends in a separator: the text, where it begins, where it ends. What follows the last one is left out.</summary>
	/// <returns>How many separators there are.</returns>
	public static int MakeSeparatorList(string str, string?[] separators, Action<string, int, int>? cb)
	{
		var count = 0;
		for (int at = 0, start = 0; at < str.Length; at++)
			foreach (var separator in separators)
				if (separator is { Length: > 0 } && str.AsSpan(at).StartsWith(separator))
				{
					cb?.Invoke(str, start, at);
					count++;
					start = at + separator.Length;
					at = start - 1;
					break;
				}
		return count;
	}
}
