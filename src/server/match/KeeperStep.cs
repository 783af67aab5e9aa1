using Zt4Proto;

namespace Server;

/// <summary>
/// Forwards the keeper's steps to the shooter. Both clients calculate the keeper's position from these steps. The position in the message
/// is removed, or a modified client could put the keeper anywhere.
/// </summary>
sealed class KeeperStep() : MatchCommand<SyncMovingCmdMsg>(CommandSender.Keeper, new(Burst: 30, Interval: 0.1))
{
	/// <summary>
	/// Limits the size of a recorded round. Nobody makes this many steps before a shot, but a round against a robot can last forever.
	/// </summary>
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
