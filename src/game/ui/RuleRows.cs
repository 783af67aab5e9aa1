using System.Globalization;

namespace ZT4.Client;

/// <summary>A text of rules on its page, each line in a row of its own.</summary>
static class RuleRows
{
	/// <summary>A colon, as each script writes it.</summary>
	public static readonly char[] Colons = [':', '：'];

	/// <summary>The first line goes into "Line1" and so on. Where the row has a "What1", that takes what the line explains, before its colon.</summary>
	public static void WriteRules(this Engine.Component page, IEnumerable<string> lines)
	{
		var row = 0;
		foreach (var line in lines)
		{
			var explained = page.Node.TryFind($"What{++row}") == null ? -1 : line.IndexOfAny(Colons);
			if (explained > 0)
				page.Write($"What{row}", line[..explained].Trim());
			page.Write($"Line{row}", Begin(line[(explained + 1)..].Trim()));
		}
	}

	static string Begin(string words) => words.Length == 0 ? words : char.ToUpper(words[0], CultureInfo.CurrentCulture) + words[1..];
}
