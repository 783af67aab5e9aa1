using Zt4Proto;

namespace Server;

/// <summary>
/// Forwards a player's emoji to the opponent. The client sends at most one every five seconds, but a network delay can make two arrive
/// together, so the server accepts both.
/// </summary>
sealed class SendEmoji() : MatchCommand<EmojiMsg>(CommandSender.Both, new(Burst: 2, Interval: 5))
{
	protected override bool TryAccept(Match match, Side side, EmojiMsg emoji) => Enum.IsDefined(emoji.Emoji);

	protected override void Apply(Match match, Side side, EmojiMsg emoji)
	{
		side.Statistics.Emojis++;
		emoji.UserId = side.Id;
		if (match.IsRoundOpen)
			side.Recording.UseEmojis.Add(emoji);
		base.Apply(match, side, emoji);
	}
}
