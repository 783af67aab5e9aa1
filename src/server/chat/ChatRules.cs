using Zt4Proto;

namespace Server;

/// <summary>Removes invisible characters from chat messages, and limits how many messages each player can send.</summary>
sealed class ChatRules(World world)
{
	const int MaxLength = 100, EmojiCount = 10;

	readonly RateLimiter<uint> playerLimiter = new(world,
		new(world.Settings.Int("ChatMsg", "lines"), world.Settings.Int("ChatMsg", "seconds")));
	readonly RateLimiter<uint> advertLimiter = new(world, new(1, world.Settings.Int("ChatMsg", "advert_seconds")));

	/// <summary>Limits chat messages per network address, because one person may use several accounts.</summary>
	readonly RateLimiter<(uint Channel, string Address)> addressLimiter = new(world,
		new(world.Settings.Int("ChatMsg", "address_lines"), world.Settings.Int("ChatMsg", "address_seconds")));

	/// <summary>
	/// Returns the cleaned text of a chat message, or null if the player may not send it. Also counts the message towards the player's
	/// limit.
	/// </summary>
	/// <param name="club">Id of the club whose chat the message is for, or 0 for the world chat</param>
	public string? CleanIfAllowed(Session session, uint club, string text, ChatContentType type)
	{
		var line = TextFilter.Clean(text, MaxLength);
		var isAllowed = line.Length > 0 && (type != ChatContentType.Emoji || IsEmoji(line))
			&& playerLimiter.TryAcquire(session.PlayerId) && TryAcquireForAddress(session, club);
		return isAllowed ? line : null;
	}

	/// <summary>Limits how many chat messages players can send from the same network address.</summary>
	public bool TryAcquireForAddress(Session session, uint club) => addressLimiter.TryAcquire((club, session.Address));

	/// <summary>Limits how often a club's members can post chat messages that invite other players to join the club.</summary>
	public bool TryAcquireAdvert(Club club) => advertLimiter.TryAcquire(club.Id);

	static bool IsEmoji(string name) => Enumerable.Range(1, EmojiCount).Any(i => name == $"Emoji{i}");
}
