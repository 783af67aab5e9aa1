using Zt4Proto;

namespace Server;

sealed class KeeperProgress : MatchHandler<KeeperProgressMsg>
{
	protected override void Handle(Match match, Side side, KeeperProgressMsg command)
	{
		if (side == match.Keeper && match.IsRoundOpen)
			match.Other(side).Send(command);
	}
}
