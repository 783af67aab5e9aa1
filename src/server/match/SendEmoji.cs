using Zt4Proto;

namespace Server;

/// <summary>Passes on an emoji. The client allows one every five seconds; after a delay on the network, two may arrive together.</summary>
sealed class SendEmoji() : MatchCommand<EmojiMsg>(Giver.Both, new(Burst: 2, Interval: 5))
{
	protected override bool Accept(Match match, Side side, EmojiMsg emoji) => Enum.IsDefined(emoji.Emoji);

	protected override void Give(Match match, Side side, EmojiMsg emoji)
	{
		side.Statistics.Emojis++;
		emoji.UserId = side.Id;
		if (match.IsRoundOpen)
			side.Round.UseEmojis.Add(emoji);
		base.Give(match, side, emoji);
	}
}
