using Zt4Proto;

namespace Server;

/// <summary>What may be said, and how often.</summary>
sealed class ChatRules(Settings settings)
{
	const int Longest = 100, Emojis = 10;

	readonly int pause = settings.Int("ChatMsg", "seconds");

	/// <returns>The line as it may be shown; null if it may not.</returns>
	public string? Check(Session session, string text, ChatContentType type, long now)
	{
		var line = Texts.Clean(text, Longest);
		if (line.Length == 0 || now - session.LastLine < pause * 1000 || type == ChatContentType.Emoji && !IsEmoji(line))
			return null;

		session.LastLine = now;
		return line;
	}

	static bool IsEmoji(string name) => name.StartsWith("Emoji") && int.TryParse(name.AsSpan(5), out var number) && number is >= 1 and <= Emojis;
}
