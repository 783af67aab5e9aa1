using Zt4Proto;

namespace Server;

/// <summary>What may be said, and how often.</summary>
sealed class ChatRules(World world)
{
	const int MaxLength = 100, EmojiCount = 10;

	readonly RateLimiter<uint> lines = new(world, new(world.Settings.Int("ChatMsg", "lines"), world.Settings.Int("ChatMsg", "seconds")));
	readonly RateLimiter<uint> adverts = new(world, new(1, world.Settings.Int("ChatMsg", "advert_seconds")));

	/// <summary>Many accounts at one address may be one person, who must not fill a channel by himself.</summary>
	readonly RateLimiter<(uint Channel, string Address)> byAddress = new(world, new(world.Settings.Int("ChatMsg", "address_lines"), world.Settings.Int("ChatMsg", "address_seconds")));

	/// <summary>Counts a player's line.</summary>
	/// <param name="club">whose members hear it; 0 for the world</param>
	/// <returns>The line as it may be shown; null if it may not.</returns>
	public string? Check(Session session, uint club, string text, ChatContentType type)
	{
		var line = TextFilter.Clean(text, MaxLength);
		return line.Length > 0 && (type != ChatContentType.Emoji || IsEmoji(line)) && lines.TryAcquire(session.PlayerId) && HasRoom(session, club) ? line : null;
	}

	/// <summary>Counts what a channel hears from one address.</summary>
	public bool HasRoom(Session session, uint club) => byAddress.TryAcquire((club, session.Address));

	/// <summary>Counts an advert of a club, whoever posts it.</summary>
	public bool MayAdvertise(Club club) => adverts.TryAcquire(club.Id);

	static bool IsEmoji(string name) => Enumerable.Range(1, EmojiCount).Any(i => name == $"Emoji{i}");
}
