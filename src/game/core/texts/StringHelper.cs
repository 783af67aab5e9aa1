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
		for (int index = 0, start = 0; index < str.Length; index++)
			foreach (var separator in separators)
				if (separator is { Length: > 0 } && str.AsSpan(index).StartsWith(separator))
				{
					cb?.Invoke(str, start, index);
					count++;
					start = index + separator.Length;
					index = start - 1;
					break;
				}
		return count;
	}
}
