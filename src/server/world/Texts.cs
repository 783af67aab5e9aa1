using System.Globalization;
using System.Text;

namespace Server;

/// <summary>What players write to each other.</summary>
static class Texts
{
	/// <summary>Letters by their kind, but nobody sees them.</summary>
	const string Fillers = "\u034F\u115F\u1160\u17B4\u17B5\u2800\u3164\uFFA0";

	/// <summary>Without blanks at the edges and signs that only hide, turn or break what stands beside them, and no longer than allowed.</summary>
	public static string Clean(string text, int longest)
	{
		StringBuilder seen = new();
		foreach (var sign in text.EnumerateRunes())
			switch (Rune.GetUnicodeCategory(sign))
			{
				case UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator:
					break;
				// Narrow ones of every kind look like the usual one.
				case UnicodeCategory.SpaceSeparator when sign.Value != WideBlank:
					seen.Append(' ');
					break;
				default:
					if (!Fillers.Contains(sign.ToString()))
						seen.Append(sign);
					break;
			}
		var plain = seen.ToString().Trim();
		if (plain.Length <= longest)
			return plain;

		// Never half of a character.
		return plain[..(char.IsHighSurrogate(plain[longest - 1]) ? longest - 1 : longest)];
	}

	const int WideBlank = 0x3000;
}
