/*
 * Reports to the match that a side is ready for the next turn; only the message's arrival counts.
 */
using Zt4Proto;

namespace Server;

sealed class ResultShown : MatchHandler<ReadyForNextTurnMsg>
{
	protected override void Handle(Match match, Side side, ReadyForNextTurnMsg message) => match.OnResultShown(side);
}
