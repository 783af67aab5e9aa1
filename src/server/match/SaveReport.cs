using Zt4Proto;

namespace Server;

/// <summary>Receives the keeper's report about whether the shot was a goal, and forwards it to the shooter's client.</summary>
sealed class SaveReport() : MatchCommand<KeepingResultMsg>(CommandSender.Keeper, new(Burst: 1, Interval: 0))
{
	protected override bool TryAccept(Match match, Side side, KeepingResultMsg report) => match.MayReport(side);

	protected override void Apply(Match match, Side side, KeepingResultMsg report)
	{
		// The shooter's client can't show the shot until it knows in which logic frame the ball starts to fly. If the keeper's client
		// hasn't chosen this frame yet, use the last frame that it has reported.
		match.Round.ConfirmShot(match.Round.Frames.KeeperFrame);
		base.Apply(match, side, report);
		match.Report(side, report.IsGoal);
	}
}
