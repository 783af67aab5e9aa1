using Zt4Proto;

namespace Server;

/// <summary>Forwards the keeper's steps to the shooter's client, so that both clients calculate the same position of the keeper.</summary>
sealed class KeeperStep() : MatchCommand<SyncMovingCmdMsg>(CommandSender.Keeper, new(Burst: 30, Interval: 0.1))
{
	/// <summary>
	/// The maximum number of sidesteps that the server records for a keeper in one round. Robots later replay these recordings.
	/// </summary>
	const int MaxRecordedSteps = 200;

	protected override bool TryAccept(Match match, Side side, SyncMovingCmdMsg step) => KeeperLimits.IsPossible(step);

	protected override void Apply(Match match, Side side, SyncMovingCmdMsg step)
	{
		// Remove the keeper's position from the message. Otherwise, a modified client could put the keeper anywhere.
		step.NowKeeperPos = null;
		if (side.Recording.MoveSteps.Count < MaxRecordedSteps)
			side.Recording.MoveSteps.Add(step);
		if (step.StepCount > 0)
			match.Round.Reach.AddStep(isRight: step.Direction == SyncMovingCmdMsg.Types.Direction.Right);
		base.Apply(match, side, step);
	}
}
