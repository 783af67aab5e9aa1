using System.Text;
using Engine;

namespace ZT4.Client;

/// <summary>Fits texts into widths and takes them apart.</summary>
public static class StringHelper
{
	/// <summary>Buffers of one split.</summary>
	public const int max_array_size = 10;

	/// <summary>Signs of one buffer.</summary>
	public const int max_char_size = 200;

	const string Suffix = "...";

	/// <summary>In canvas units, as the label would write it.</summary>
	public static int CalculateLengthOfText(string message, Text text) => (int)Width(message, text);

	static float Width(string message, Text text)
	{
		float width = 0;
		for (var i = 0; i < message.Length; i++)
			width += Advance(message, i, text);
		return width;
	}

	static float Advance(string message, int i, Text text) => TextPicture.Advance(message, i, text.Font) * text.FontSize;

	/// <summary>The start of a text that comes closest to a width.</summary>
	public static string StripLength(string input, float maxWidth, Text text)
	{
		float sum = 0;
		for (var i = 0; i < input.Length; i++)
		{
			var room = maxWidth - sum;
			sum += Advance(input, i, text);
			if (sum <= maxWidth)
				continue;
			var sign = char.IsSurrogatePair(input, i) ? 2 : 1;
			return input[..(sum - maxWidth <= room ? i + sign : i)];
		}
		return input;
	}

	/// <summary>The text itself when it fits, else its start and three dots.</summary>
	public static string StripLengthWithSuffix(string input, float maxWidth, Text text) =>
		Width(input, text) <= maxWidth ? input : StripLength(input, maxWidth - Width(Suffix, text), text) + Suffix;

	/// <summary>Breaks a chat text into lines. Of its own breaks the first two stay.</summary>
	/// <param name="maxTextCount">what stands behind is dropped</param>
	/// <param name="row">how many lines it has become</param>
	public static string StringAutoNewline(string input, float maxWidth, Text text, int maxTextCount, out int row)
	{
		const int KeptBreaks = 2;
		var result = new StringBuilder();
		float width = 0, limit = maxWidth;
		var breaks = 0;
		row = 1;
		for (var i = 0; i < input.Length && i < maxTextCount; i++)
		{
			var advance = Advance(input, i, text);
			if (input[i] != ' ' && width + advance > limit)
			{
				result.Append('\n');
				row++;
				limit += maxWidth;
			}
			if (input[i] != '\n')
				result.Append(input[i]);
			else if (++breaks <= KeptBreaks)
			{
				result.Append('\n');
				row++;
			}
			width += advance;
		}
		return result.ToString();
	}

	/// <summary>Writes the parts between separators into a set of buffers. A separator at the end gives a last empty part.</summary>
	/// <returns>How many parts there are; ten and more are refused.</returns>
	public static int Split(ReadOnlySpan<char> str, char split, TextBuffer[] toFill)
	{
		var ret = 0;
		foreach (var part in str.Split(split))
		{
			if (ret + 1 >= max_array_size)
				throw new ArgumentOutOfRangeException(nameof(ret));
			toFill[ret++].CopyFrom(str[part]);
		}
		return ret;
	}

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
