using System.Globalization;
using System.Text;

namespace Server;

/// <summary>What players write to each other.</summary>
static class TextFilter
{
	/// <summary>Letters by their kind, but nobody sees them.</summary>
	const string InvisibleLetters = "\u034F\u115F\u1160\u17B4\u17B5\u2800\u3164\uFFA0";

	/// <summary>Letters of other alphabets that nobody can tell from those in the second line.</summary>
	const string
		Lookalikes = "АВЕКМНОРСТУХІӀЈЅаеорсухіӏјѕһЀЁЇӐӒӦѐёїӑӓӧΑΒΕΖΗΙΚΜΝΟΡΤΥΧοヘ工力口二夕卜八才一",
		Replacements = "ABEKMHOPCTYXIIJSaeopcyxiljshÈËÏĂÄÖèëïăäöABEZHIKMNOPTYXoへエカロニタトハオー";

	/// <summary>The same for all texts that look alike. The store keeps it of every player's name: who changes it here lifts those there too.</summary>
	public static string Skeleton(string text) =>
		string.Concat(text.Normalize(NormalizationForm.FormKC).Select(static c => Lookalikes.IndexOf(c) is >= 0 and var i ? Replacements[i] : c)).ToLowerInvariant();

	/// <summary>They only choose how the sign before them is drawn.</summary>
	static bool IsVariationSelector(Rune sign) => sign.Value is >= 0xFE00 and <= 0xFE0F or >= 0x180B and <= 0x180F or >= 0xE0100 and <= 0xE01EF;

	/// <summary>Without blanks at the edges and signs that only hide, turn, break or colour what stands beside them, and no longer than allowed.</summary>
	public static string Clean(string text, int maxLength)
	{
		StringBuilder seen = new();
		foreach (var sign in text.EnumerateRunes())
			switch (Rune.GetUnicodeCategory(sign))
			{
				case UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator:
					break;
				// Narrow ones of every kind look like the usual one.
				case UnicodeCategory.SpaceSeparator when sign.Value != IdeographicSpace:
					seen.Append(' ');
					break;
				default:
					if (!InvisibleLetters.Contains(sign.ToString()) && !IsVariationSelector(sign))
						seen.Append(sign);
					break;
			}
		// The game would take it for a colour, and not show it.
		var plain = seen.Replace("<color", "< color").Replace("</color", "< /color").ToString().Trim();
		if (plain.Length <= maxLength)
			return plain;

		// Never half of a character.
		return plain[..(char.IsHighSurrogate(plain[maxLength - 1]) ? maxLength - 1 : maxLength)];
	}

	const int IdeographicSpace = 0x3000;
}
