using Zt4Proto;

namespace Server;

/// <summary>The game allows one in five seconds; a line may bring two of them together.</summary>
sealed class Emotion() : MatchCommand<EmojiMsg>(Giver.Both, new(Burst: 2, Interval: 5))
{
	protected override bool Accept(Match match, Side side, EmojiMsg emotion) => Enum.IsDefined(emotion.Emoji);

	protected override void Give(Match match, Side side, EmojiMsg emotion)
	{
		side.Statistics.Emotions++;
		emotion.UserId = side.Id;
		if (match.IsRoundOpen)
			side.Round.UseEmojis.Add(emotion);
		base.Give(match, side, emotion);
	}
}
