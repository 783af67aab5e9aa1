using Zt4Proto;

namespace Server;

sealed class KeeperStep : RoundRelay<SyncMovingCmdMsg>
{
	protected override Side Sender(Match match) => match.Keeper;

	protected override void Handle(Match match, Side side, SyncMovingCmdMsg step)
	{
		if (side == match.Keeper && match.IsRoundOpen)
			side.Round.MoveSteps.Add(step);
		base.Handle(match, side, step);
	}
}
