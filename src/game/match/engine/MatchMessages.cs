using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells what concerns a match alone. Where no server leads it, that stays on this machine, and all the rest goes out.</summary>
public static class MatchMessages
{
	public static bool BelongsToMatch(this IMessage message) =>
		message.Descriptor.File is var file && (file == GameCoreReflection.Descriptor || file == GameClientReflection.Descriptor)
		|| message is ChallengeMsg or CancelChallengeMsg or HandleStadiumsMsg or PlayerIntroFinishedMsg or ReadyForNextTurnMsg
			or SkipRoundResultAnimation or RaiseMoneyMsg or RaiseResultMsg or TwoPlayerPing or TwoPlayerPong;
}
