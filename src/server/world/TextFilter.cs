using System.Globalization;
using System.Text;

namespace Server;

/// <summary>Removes invisible characters from texts that players write, and detects names that look alike.</summary>
static class TextFilter
{
	/// <summary>Invisible characters that Unicode classifies as letters, marks or symbols instead of format characters.</summary>
	const string InvisibleLetters = "\u034F\u115F\u1160\u17B4\u17B5\u2800\u3164\uFFA0";

	/// <summary>
	/// Letters that players could use to imitate another player's name, such as Cyrillic letters that look like Latin ones.
	/// </summary>
	const string Lookalikes = "АВЕКМНОРСТУХІӀЈЅаеорсухіӏјѕһЀЁЇӐӒӦѐёїӑӓӧΑΒΕΖΗΙΚΜΝΟΡΤΥΧοヘ工力口二夕卜八才一";

	/// <summary>
	/// The ordinary letters that the characters in <see cref="Lookalikes"/> imitate, in the same order. Before player names are compared,
	/// each lookalike is replaced with its ordinary letter.
	/// </summary>
	const string Replacements = "ABEKMHOPCTYXIIJSaeopcyxiljshÈËÏĂÄÖèëïăäöABEZHIKMNOPTYXoへエカロニタトハオー";

	/// <summary>
	/// Converts a text so that all texts that look alike become the same. The database stores the converted player names, so a change to
	/// this method requires a database migration.
	/// </summary>
	public static string Skeleton(string text) =>
		string.Concat(text.Normalize(NormalizationForm.FormKC)
			.Select(static c => Lookalikes.IndexOf(c) is >= 0 and var i ? Replacements[i] : c)).ToLowerInvariant();

	/// <summary>Whether a character is an invisible variation selector, which only changes how the previous character looks.</summary>
	static bool IsVariationSelector(Rune rune) =>
		rune.Value is >= 0xFE00 and <= 0xFE0F or >= 0x180B and <= 0x180F or >= 0xE0100 and <= 0xE01EF;

	/// <summary>Removes invisible characters from a text and shortens it to the maximum length.</summary>
	public static string Clean(string text, int maxLength)
	{
		StringBuilder visibleText = new();
		foreach (var rune in text.EnumerateRunes())
			switch (Rune.GetUnicodeCategory(rune))
			{
				case UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator:
					break;
				// Replace special kinds of spaces, such as narrow ones, with normal spaces. Otherwise, two different club names could look
				// the same.
				case UnicodeCategory.SpaceSeparator when rune.Value != IdeographicSpace:
					visibleText.Append(' ');
					break;
				default:
					if (!InvisibleLetters.Contains(rune.ToString()) && !IsVariationSelector(rune))
						visibleText.Append(rune);
					break;
			}
		// Insert a space into colour tags that players have written. Otherwise, the client would hide the tags and change the colour of the
		// text.
		var plain = visibleText.Replace("<color", "< color").Replace("</color", "< /color").ToString().Trim();
		if (plain.Length <= maxLength)
			return plain;

		// Don't split a surrogate pair.
		return plain[..(char.IsHighSurrogate(plain[maxLength - 1]) ? maxLength - 1 : maxLength)];
	}

	const int IdeographicSpace = 0x3000;
}
