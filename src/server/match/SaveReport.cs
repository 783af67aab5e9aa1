using Zt4Proto;

namespace Server;

/// <summary>Receives the keeper's report about whether the shot was a goal, and forwards it to the shooter's client.</summary>
sealed class SaveReport() : MatchCommand<KeepingResultMsg>(CommandSender.Keeper, new(Burst: 1, Interval: 0))
{
	protected override bool Accept(Match match, Side side, KeepingResultMsg report) => match.MayReport(side);

	protected override void Apply(Match match, Side side, KeepingResultMsg report)
	{
		// If the keeper's client hasn't chosen a frame for the shot, use the current one. Otherwise, the shooter's client couldn't show the
		// shot.
		match.ReturnShot(side.Frame);
		base.Apply(match, side, report);
		match.Report(side, report.IsGoal);
	}
}
