namespace ZT4.Client;

/// <summary>Helpers for strings.</summary>
public static class StringHelper
{
	/// <summary>
	/// Splits a string and passes the start and end index of each part to a callback. Text after the last separator is ignored.
	/// </summary>
	/// <returns>The number of separators in the string</returns>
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
