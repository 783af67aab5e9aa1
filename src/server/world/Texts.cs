namespace Server;

/// <summary>What players write to each other.</summary>
static class Texts
{
	/// <summary>Without control characters and blanks at the edges, and no longer than allowed.</summary>
	public static string Clean(string text, int longest)
	{
		var plain = string.Concat(text.Where(c => !char.IsControl(c))).Trim();
		if (plain.Length <= longest)
			return plain;

		// Never half of a character.
		return plain[..(char.IsHighSurrogate(plain[longest - 1]) ? longest - 1 : longest)];
	}
}
