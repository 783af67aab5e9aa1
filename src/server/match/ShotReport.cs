using Zt4Proto;

namespace Server;

/// <summary>What the shooter saw of his shot.</summary>
sealed class ShotReport : MatchHandler<ShootingResultMsg>
{
	protected override void Handle(Match match, Side side, ShootingResultMsg report)
	{
		if (side == match.Shooter)
			match.Report(side, report.IsGoal);
	}
}
