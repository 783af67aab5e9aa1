using Zt4Proto;

namespace Server;

/// <summary>Measures the way between both players, at any time.</summary>
sealed class Pong : MatchHandler<TwoPlayerPong>
{
	protected override void Handle(Match match, Side side, TwoPlayerPong message) => match.Other(side).Send(message);
}
