using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Which player can send a command to the opponent's client, and when.</summary>
enum CommandSender
{
	/// <summary>Both players can send the command, such as an emoji, at any time during the match.</summary>
	Both,

	/// <summary>
	/// Both players can send the command, but only during a round, for example to use a skill. Late commands are ignored, because they
	/// could take effect in the next round.
	/// </summary>
	BothInRound,

	Shooter,
	Keeper,
}

/// <summary>Base class for commands, such as a dive, that the server checks and then forwards to the opponent's client.</summary>
abstract class MatchCommand<T>(CommandSender sender, RateLimit rateLimit) : MatchHandler<T> where T : class, IMessage<T>, new()
{
	protected sealed override void Handle(Match match, Side side, T command)
	{
		if (!IsAllowedNow(match, side))
			return;

		// A modified client could send a command for a logic frame far in the future. Reduce the frame number to the highest plausible one.
		if (command is IGameCoreMessage timed)
			timed.FrameId = Math.Min(timed.FrameId, match.Round.Frames.LastFrame);
		if (TryAccept(match, side, command) && side.TryAcquireCommand(typeof(T), rateLimit))
			Apply(match, side, command);
	}

	bool IsAllowedNow(Match match, Side side) => sender switch
	{
		CommandSender.Both => true,
		CommandSender.BothInRound => match.IsRoundOpen,
		CommandSender.Shooter => match.IsRoundOpen && side == match.Shooter,
		_ => match.IsRoundOpen && side == match.Keeper,
	};

	/// <summary>Returns false if the values of a command are impossible. Modified clients can send such commands.</summary>
	protected virtual bool TryAccept(Match match, Side side, T command) => true;

	protected virtual void Apply(Match match, Side side, T command) => match.Round.Frames.Forward(side, command);
}
