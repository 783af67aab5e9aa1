using Zt4Proto;

namespace Server;

/// <summary>Measures the way between both players, at any time.</summary>
sealed class Ping : MatchHandler<TwoPlayerPing>
{
	protected override void Handle(Match match, Side side, TwoPlayerPing message) => match.Other(side).Send(message);
}
