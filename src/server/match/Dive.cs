using Zt4Proto;

namespace Server;

sealed class Dive : MatchHandler<SyncGKeepingCmdMsg>
{
	protected override void Handle(Match match, Side side, SyncGKeepingCmdMsg command)
	{
		if (side != match.Keeper || !match.IsRoundOpen)
			return;

		side.Deeds.HasDived = true;
		match.Other(side).Send(command);
	}
}
