using Zt4Proto;

namespace Server;

/// <summary>Receives the shooter's report about whether the shot was a goal.</summary>
sealed class ShotReport : MatchHandler<ShootingResultMsg>
{
	protected override void Handle(Match match, Side side, ShootingResultMsg report)
	{
		if (side == match.Shooter)
			match.Report(side, report.IsGoal);
	}
}
