using System.Globalization;
using System.Text.RegularExpressions;

namespace ZT4.Client;

/// <summary>A type of item that a chest can contain, with the chance of each rarity.</summary>
/// <param name="Sure">The minimum numbers of rare and of epic cards, in this order, for example "5+" and "2+". May be empty</param>
/// <param name="Chances">The name of each rarity and its chance in percent. Empty if the items have no rarity</param>
public sealed partial record ChestPart(string Icon, string Name, string Count, IReadOnlyList<string> Sure,
	IReadOnlyList<(int Percent, string Rarity)> Chances)
{
	const int NumberRarities = 3;

	/// <summary>Parses a chest's description, which lists the types of items in the chest and the chance of each rarity.</summary>
	public static List<ChestPart> Parse(string text)
	{
		List<ChestPart> parts = [];
		foreach (var line in text.Split('\n'))
		{
			var colon = line.IndexOfAny(RuleRows.Colons);
			var segments = line[(colon + 1)..].Split('(', '（');
			List<(int, string)> chances = [.. ChancePattern().Matches(line)
				.Select(static m => (int.Parse(m.Groups[1].Value + m.Groups[2].Value, CultureInfo.InvariantCulture), m.Groups[3].Value.Trim()))];
			if (segments.Length == 1 && chances.Count > 0 && parts.Count > 0)
				parts[^1] = parts[^1] with { Icon = "icon-boots", Chances = chances };
			else
				parts.Add(new(chances.Count == 0 ? "icon-skills" : chances.Count == NumberRarities ? "icon-number" : "icon-hat",
					line[..Math.Max(0, colon)].Trim(), segments[0].Trim(),
					[.. MinimumPattern().Matches(line).Select(static m => m.Value)], chances));
		}
		return parts;
	}

	/// <summary>Matches a rarity and its chance, for example "66% common" or "%66 sıradan".</summary>
	[GeneratedRegex(@"(?:%(\d+)|(\d+)\s?%)([^,，、)）]*)")]
	private static partial Regex ChancePattern();

	[GeneratedRegex(@"\d+\+")]
	private static partial Regex MinimumPattern();
}
