using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Who may give a command, and when.</summary>
enum CommandSender
{
	/// <summary>Both players, as long as the match lasts.</summary>
	Both,

	/// <summary>Both while a ball is played. Between rounds it would act in the wrong one.</summary>
	BothInRound,

	Shooter,
	Keeper,
}

/// <summary>
/// A command that goes to the other player's game. Here, and nowhere else, it is decided whether it does: whose turn it is, near which
/// moment, within which limits, and how often. So nobody's messages make another one's game do, show or answer more than a match asks for.
/// </summary>
abstract class MatchCommand<T>(CommandSender giver, RateLimit pace) : MatchHandler<T> where T : class, IMessage<T>, new()
{
	protected sealed override void Handle(Match match, Side side, T command)
	{
		if (!IsAllowedNow(match, side))
			return;

		// Nobody can mean a frame that no game has reached.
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

	/// <summary>Sees each one that comes in its turn, however many there are.</summary>
	/// <returns>False for what no game sends.</returns>
	protected virtual bool Accept(Match match, Side side, T command) => true;

	protected virtual void Apply(Match match, Side side, T command) => match.Forward(side, command);
}
