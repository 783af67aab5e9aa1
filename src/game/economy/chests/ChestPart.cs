using System.Globalization;
using System.Text.RegularExpressions;

namespace ZT4.Client;

/// <summary>One kind of thing in a chest, as the chest's text tells it.</summary>
/// <param name="Count">as "24–38"</param>
/// <param name="Sure">how many of them are at least rare, and how many epic, as "5+"</param>
/// <param name="Chances">of each sort in percent, the common one first; none where all are alike</param>
public sealed partial record ChestPart(string Icon, string Name, string Count, IReadOnlyList<string> Sure, IReadOnlyList<(int Percent, string Sort)> Chances)
{
	/// <summary>Shirt numbers have three colours, things to dress up with more sorts.</summary>
	const int NumberRarities = 3;

	/// <summary>
	/// Reads the text of any language. Each line names a kind of thing, how many there are, and in brackets how often each sort
	/// of it comes. Only cards of equipment have their chances in a line of their own, and in brackets how many rare ones are sure.
	/// </summary>
	public static List<ChestPart> Parse(string text)
	{
		List<ChestPart> parts = [];
		foreach (var line in text.Split('\n'))
		{
			var colon = line.IndexOfAny(RuleRows.Colons);
			var told = line[(colon + 1)..].Split('(', '（');
			List<(int, string)> chances = [.. ChancePattern().Matches(line).Select(static m => (int.Parse(m.Groups[1].Value + m.Groups[2].Value, CultureInfo.InvariantCulture), m.Groups[3].Value.Trim()))];
			if (told.Length == 1 && chances.Count > 0 && parts.Count > 0)
				parts[^1] = parts[^1] with { Icon = "icon-boots", Chances = chances };
			else
				parts.Add(new(chances.Count == 0 ? "icon-skills" : chances.Count == NumberRarities ? "icon-number" : "icon-hat",
					line[..Math.Max(0, colon)].Trim(), told[0].Trim(), [.. MinimumPattern().Matches(line).Select(static m => m.Value)], chances));
		}
		return parts;
	}

	/// <summary>"66% common", "%66 sıradan": the number, and the word behind it.</summary>
	[GeneratedRegex(@"(?:%(\d+)|(\d+)\s?%)([^,，、)）]*)")]
	private static partial Regex ChancePattern();

	[GeneratedRegex(@"\d+\+")]
	private static partial Regex MinimumPattern();
}
