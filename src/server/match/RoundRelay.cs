using Google.Protobuf;

namespace Server;

/// <summary>A command of the running round that goes to the other player. Between rounds it would act in the wrong one.</summary>
abstract class RoundRelay<T> : MatchHandler<T> where T : class, IMessage<T>, new()
{
	/// <summary>Who may give this command.</summary>
	protected abstract Side Sender(Match match);

	protected override void Handle(Match match, Side side, T command)
	{
		if (side == Sender(match) && match.IsRoundOpen)
			match.Other(side).Send(command);
	}
}
