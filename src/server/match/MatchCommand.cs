using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Which player can send a match command, and when.</summary>
enum CommandSender
{
	/// <summary>Both players, at any time during the match.</summary>
	Both,

	/// <summary>Both players, but only during a round. Between two rounds, the command would take effect in the wrong one.</summary>
	BothInRound,

	Shooter,
	Keeper,
}

/// <summary>
/// Handles a command that one client sends to the other during a match. The server only forwards it if the player may send it now, its
/// values are possible, and it doesn't arrive too often. This protects players from modified clients.
/// </summary>
abstract class MatchCommand<T>(CommandSender giver, RateLimit pace) : MatchHandler<T> where T : class, IMessage<T>, new()
{
	protected sealed override void Handle(Match match, Side side, T command)
	{
		if (!IsAllowedNow(match, side))
			return;

		// No client can have reached a later frame.
		if (command is IGameCoreMessage timed)
			timed.FrameId = Math.Min(timed.FrameId, match.LastFrame);
		if (Accept(match, side, command) && side.IsWithinRate(typeof(T), pace))
			Apply(match, side, command);
	}

	bool IsAllowedNow(Match match, Side side) => giver switch
	{
		CommandSender.Both => true,
		CommandSender.BothInRound => match.IsRoundOpen,
		CommandSender.Shooter => match.IsRoundOpen && side == match.Shooter,
		_ => match.IsRoundOpen && side == match.Keeper,
	};

	/// <summary>Checks the values of a command. Called before the rate limit applies.</summary>
	/// <returns>False if the command can't come from an unmodified client</returns>
	protected virtual bool Accept(Match match, Side side, T command) => true;

	protected virtual void Apply(Match match, Side side, T command) => match.Forward(side, command);
}
