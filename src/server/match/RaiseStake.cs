/*
 * Lets a side propose a higher stake; the message's contents go unread.
 */
using Zt4Proto;

namespace Server;

sealed class RaiseStake : MatchHandler<RaiseMoneyMsg>
{
	protected override void Handle(Match match, Side side, RaiseMoneyMsg ask) => match.Stakes.ProposeRaise(World, match, side);
}
