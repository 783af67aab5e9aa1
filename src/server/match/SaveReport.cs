using Zt4Proto;

namespace Server;

/// <summary>What the keeper saw of the shot. The shooter's clock waits for it.</summary>
sealed class SaveReport : MatchHandler<KeepingResultMsg>
{
	protected override void Handle(Match match, Side side, KeepingResultMsg report)
	{
		if (side != match.Keeper || !match.IsRoundOpen)
			return;

		match.Shooter.Send(report);
		match.Report(side, report.IsGoal);
	}
}
