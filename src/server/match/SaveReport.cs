using Zt4Proto;

namespace Server;

/// <summary>What the keeper saw of the shot. The shooter's clock waits for it.</summary>
sealed class SaveReport() : MatchCommand<KeepingResultMsg>(CommandSender.Keeper, new(Burst: 1, Interval: 0))
{
	protected override bool Accept(Match match, Side side, KeepingResultMsg report) => match.MayReport(side);

	protected override void Apply(Match match, Side side, KeepingResultMsg report)
	{
		// Who judges a ball has seen it fly. The shooter is to see it too, whether or not the keeper has told him when.
		match.ReturnShot(side.Frame);
		base.Apply(match, side, report);
		match.Report(side, report.IsGoal);
	}
}
