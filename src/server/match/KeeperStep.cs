using Zt4Proto;

namespace Server;

sealed class KeeperStep : MatchHandler<SyncMovingCmdMsg>
{
	protected override void Handle(Match match, Side side, SyncMovingCmdMsg command)
	{
		if (side == match.Keeper && match.IsRoundOpen)
			match.Other(side).Send(command);
	}
}
