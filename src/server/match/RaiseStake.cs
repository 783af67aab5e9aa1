using Zt4Proto;

namespace Server;

sealed class RaiseStake : MatchHandler<RaiseMoneyMsg>
{
	protected override void Handle(Match match, Side side, RaiseMoneyMsg ask) => match.Stakes.Ask(World, match, side);
}
