using Zt4Proto;

namespace Server;

sealed class KeeperStep : RoundRelay<SyncMovingCmdMsg>
{
	/// <summary>More than a hand can make before the ball is there. A round against a robot has no end of its own.</summary>
	const int MostInRound = 200;

	protected override Side Sender(Match match) => match.Keeper;

	protected override void Handle(Match match, Side side, SyncMovingCmdMsg step)
	{
		if (!KeeperLimits.Allow(step))
			return;
		if (side == match.Keeper && match.IsRoundOpen && side.Round.MoveSteps.Count < MostInRound)
			side.Round.MoveSteps.Add(step);
		base.Handle(match, side, step);
	}
}
