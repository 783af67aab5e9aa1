using Zt4Proto;

namespace Server;

/// <summary>Receives the keeper's report about whether the shot was a goal, and forwards it to the shooter's client.</summary>
sealed class SaveReport() : MatchCommand<KeepingResultMsg>(CommandSender.Keeper, new(Burst: 1, Interval: 0))
{
	protected override bool Accept(Match match, Side side, KeepingResultMsg report) => match.MayReport(side);

	protected override void Apply(Match match, Side side, KeepingResultMsg report)
	{
		// Normally, the keeper's client has already chosen the logic frame in which the ball starts to fly. If not, use its current frame,
		// because the shooter's client can't show the shot without one.
		match.ReturnShot(side.Frame);
		base.Apply(match, side, report);
		match.Report(side, report.IsGoal);
	}
}
