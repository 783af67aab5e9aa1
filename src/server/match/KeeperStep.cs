using Zt4Proto;

namespace Server;

/// <summary>Both games know where he stands. Nobody is told another place, or he could be wherever the ball comes.</summary>
sealed class KeeperStep() : MatchCommand<SyncMovingCmdMsg>(CommandSender.Keeper, new(Burst: 30, Interval: 0.1))
{
	/// <summary>More than a hand can make before the ball is there. A round against a robot has no end of its own.</summary>
	const int MostInRound = 200;

	protected override bool Accept(Match match, Side side, SyncMovingCmdMsg step) => KeeperLimits.Allow(step);

	protected override void Apply(Match match, Side side, SyncMovingCmdMsg step)
	{
		step.NowKeeperPos = null;
		if (side.Round.MoveSteps.Count < MostInRound)
			side.Round.MoveSteps.Add(step);
		if (step.StepCount > 0)
			side.Reach.AddStep(isRight: step.Direction == SyncMovingCmdMsg.Types.Direction.Right);
		base.Apply(match, side, step);
	}
}
