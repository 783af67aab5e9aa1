/*
 * Forwards a player's emotion to the opponent and counts it.
 */
using Zt4Proto;

namespace Server;

sealed class Emotion : MatchHandler<EmojiMsg>
{
	const int Pause = 5000;

	protected override void Handle(Match match, Side side, EmojiMsg emotion)
	{
		// Dropped emotions don't extend the pause: after one at 0 ms, 4999 is dropped but 5000
		// passes.
		if (World.Milliseconds - side.LastEmotion < Pause)
			return;

		side.LastEmotion = World.Milliseconds;
		side.Deeds.Emotions++;
		emotion.UserId = side.Id;
		if (match.IsRoundOpen)
			side.Round.UseEmojis.Add(emotion);
		match.Other(side).Send(emotion);
	}
}
