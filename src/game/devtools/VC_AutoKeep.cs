using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets a robot take a series of shots at the local player's goal, and reports how many of them were saved or missed.</summary>
public sealed class VC_AutoKeep : VC_AutoRun
{
	static readonly AutoRun run = new();

	protected override AutoRun AutoRun => run;

	protected override E_GAME_MODE Mode => E_GAME_MODE.EGM_GOALKEEPING;

	protected override SkillType RoleSkillType => SkillType.KeepSkill;

	protected override bool IsSuccess(BallResult result) => result != BallResult.Goal;

	protected override string Report(float rate)
	{
		const int BestLevel = 50;
		var levelsBelowBest = BestLevel - (int)(DataCenter.Instance.OppPlayerMsg?.BasicData?.RobotGrade ?? 0);
		return $"keep sucess rate:{Format(rate)}%\n total:{run.FinishedRuns},saved:{run.SuccessfulRuns}\n"
			+ $" stand probility:{Format(levelsBelowBest * levelsBelowBest / 5000f)}"
			+ $"\n offset:{Format(Player.GetShooterConfig<float>("ShootRobLoseProbilityOffset"))}"
			+ $"\n desPosOffset:{Format(Player.GetShooterConfig<float>("ShootRobDesPosOffset"))}";
	}
}
