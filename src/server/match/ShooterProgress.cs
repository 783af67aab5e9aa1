using Zt4Proto;

namespace Server;

sealed class ShooterProgress : MatchHandler<ShooterProgressMsg>
{
	protected override void Handle(Match match, Side side, ShooterProgressMsg command)
	{
		if (side == match.Shooter && match.IsRoundOpen)
			match.Other(side).Send(command);
	}
}
