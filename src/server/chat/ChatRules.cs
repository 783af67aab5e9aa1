using Zt4Proto;

namespace Server;

/// <summary>What may be said, and how often.</summary>
sealed class ChatRules(World world)
{
	const int Longest = 100, Emojis = 10;

	readonly Paced<uint> lines = new(world, new(world.Settings.Int("ChatMsg", "lines"), world.Settings.Int("ChatMsg", "seconds")));
	readonly Paced<uint> adverts = new(world, new(1, world.Settings.Int("ChatMsg", "advert_seconds")));

	/// <summary>Counts a player's line.</summary>
	/// <returns>The line as it may be shown; null if it may not.</returns>
	public string? Check(Player player, string text, ChatContentType type)
	{
		var line = Texts.Clean(text, Longest);
		return line.Length > 0 && (type != ChatContentType.Emoji || IsEmoji(line)) && lines.Allows(player.Id) ? line : null;
	}

	/// <summary>Counts an advert of a club, whoever posts it.</summary>
	public bool MayAdvertise(Club club) => adverts.Allows(club.Id);

	static bool IsEmoji(string name) => Enumerable.Range(1, Emojis).Any(i => name == $"Emoji{i}");
}
