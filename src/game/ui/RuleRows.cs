using System.Globalization;

namespace ZT4.Client;

/// <summary>Shows a text with rules, one line per row.</summary>
static class RuleRows
{
	/// <summary>All colons that the translations use.</summary>
	public static readonly char[] Colons = [':', '：'];

	/// <summary>
	/// Writes each line of text into its own row. If the row has a node for a heading ("What1", "What2" and so on), the part before the colon
	/// is written there. The rest goes into the nodes "Line1", "Line2" and so on.
	/// </summary>
	public static void WriteRules(this Engine.Component page, IEnumerable<string> lines)
	{
		var row = 0;
		foreach (var line in lines)
		{
			var colonIndex = page.Node.TryFind($"What{++row}") == null ? -1 : line.IndexOfAny(Colons);
			if (colonIndex > 0)
				page.ReplaceText($"What{row}", line[..colonIndex].Trim());
			page.ReplaceText($"Line{row}", Capitalise(line[(colonIndex + 1)..].Trim()));
		}
	}

	static string Capitalise(string text) => text.Length == 0 ? text : char.ToUpper(text[0], CultureInfo.CurrentCulture) + text[1..];
}
