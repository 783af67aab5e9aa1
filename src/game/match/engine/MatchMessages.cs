using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Recognises the messages that belong to a match. In offline matches, these messages are handled on this machine, and only other messages
/// are sent to the game server.
/// </summary>
public static class MatchMessages
{
	public static bool BelongsToMatch(this IMessage message) =>
		message.Descriptor.File is var file && (file == GameCoreReflection.Descriptor || file == GameClientReflection.Descriptor)
		// A CancelChallengeMsg without a name cancels the search for an opponent. With a name, it declines a friend's invitation, so the game
		// server must receive it even during an offline match.
		|| message is ChallengeMsg or CancelChallengeMsg { Default: "" } or HandleStadiumsMsg or PlayerIntroFinishedMsg or ReadyForNextTurnMsg
			or SkipRoundResultAnimation or RaiseMoneyMsg or RaiseResultMsg or TwoPlayerPing or TwoPlayerPong;
}
