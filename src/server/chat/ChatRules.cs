using Zt4Proto;

namespace Server;

/// <summary>What may be said, and how often.</summary>
sealed class ChatRules(Settings settings)
{
	const int Longest = 100, Emojis = 10;

	readonly int pause = 1000 * settings.Int("ChatMsg", "seconds"), atOnce = settings.Int("ChatMsg", "lines");

	/// <returns>The line as it may be shown; null if it may not.</returns>
	public string? Check(Session session, string text, ChatContentType type, long now)
	{
		var line = Texts.Clean(text, Longest);
		var free = Math.Max(session.NextLine, now - (atOnce - 1) * pause);
		if (line.Length == 0 || free > now || type == ChatContentType.Emoji && !IsEmoji(line))
			return null;

		session.NextLine = free + pause;
		return line;
	}

	static bool IsEmoji(string name) => Enumerable.Range(1, Emojis).Any(i => name == $"Emoji{i}");
}
