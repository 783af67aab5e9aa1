using Zt4Proto;

namespace Server;

/// <summary>Receives the keeper's report about a shot and forwards it to the shooter's client, which waits for it.</summary>
sealed class SaveReport() : MatchCommand<KeepingResultMsg>(CommandSender.Keeper, new(Burst: 1, Interval: 0))
{
	protected override bool Accept(Match match, Side side, KeepingResultMsg report) => match.MayReport(side);

	protected override void Apply(Match match, Side side, KeepingResultMsg report)
	{
		// The shooter's client still has to show the shot if the keeper's client never chose a frame for it. Use the current frame.
		match.ReturnShot(side.Frame);
		base.Apply(match, side, report);
		match.Report(side, report.IsGoal);
	}
}
