using System.Globalization;

namespace ZT4.Client;

/// <summary>Shows a text with rules, one line per row.</summary>
static class RuleRows
{
	/// <summary>All colons that the translations use.</summary>
	public static readonly char[] Colons = [':', '：'];

	/// <summary>
	/// Writes lines of text into the nodes "Line1", "Line2" and so on. If there is a node "What1", it shows the part of the first line
	/// before the colon.
	/// </summary>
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
