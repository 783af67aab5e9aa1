using System.Globalization;
using static ZT4.Client.GoalResultText;

namespace ZT4.Client;

/// <summary>Explains why the player has lost a career task, and what would have helped.</summary>
public static class PveDefeat
{
	const string AroundObstacleTip = "TXT_PVE_Help_Round", AimTip = "TXT_PVE_Help_Aim", HabitTip = "TXT_PVE_Help_Habit";

	/// <summary>
	/// The flight time of the slower shot that the game may suggest after a defeat, as a multiple of the flight time of the player's last
	/// shot. Slower shots rise higher, so they can fly over an obstacle.
	/// </summary>
	const float SlowerFactor = 1.5f;

	/// <summary>The power below which a shot counts as weak, from 0 to 1. The player is then advised to swipe faster.</summary>
	const float SoftPower = 0.4f;

	public static string GetReason(PveLevelSetting task)
	{
		var career = PVEServer.Instance;
		if (task.IsSeries)
			return string.Format(CultureInfo.InvariantCulture, GetDefeatText("Time"), career.Points, task.RequiredCount);
		if (task.mode == PveMode.Keeping)
			return Ball.GetBall() is { CollideBody: true, BallResult: BallResult.Goal } ? TextOf(GoalResult.Slipped) : GetDefeatText("In");
		if (career.Collide)
			return GetDefeatText("Stands");
		if (Ball.GetBall() is not { } ball)
			return "";
		return !task.Kind.AimsAtGoal && FindObstacle(ball) == null ? GetDefeatText("Missed") : GetMissText(ball);
	}

	/// <summary>Returns a text that explains why a shot didn't score.</summary>
	public static string GetMissText(Ball ball) =>
		FindObstacle(ball) is { } obstacle ? GetDefeatText(obstacle.type) : TextOf(VC_Shooting7.GetMissResult(ball));

	/// <summary>
	/// Returns the obstacle that has stopped a shot. Returns null if the ball hit no obstacle, or if it still reached the keeper.
	/// </summary>
	public static PveObstacle? FindObstacle(Ball ball) => ball.CollideBody ? null : ball.HitObstacle;

	/// <summary>Returns advice for a player who has lost a career task.</summary>
	/// <param name="ball">The player's last shot that didn't score, or null if there was none</param>
	public static string GetAdvice(PveLevelSetting task, Ball? ball)
	{
		if (task.mode == PveMode.Keeping)
			return GetKeeperAdvice();
		if (ball == null)
			return TextManager.Instance["TXT_PVE_Help_Clock"];
		if (GetObstacleHint(task, ball) is { } obstacleHint)
			return ChooseText(obstacleHint, AroundObstacleTip);
		if (PVEServer.Instance.Collide)
			return ChooseText(Texts.FastSwipeTip, AimTip);
		if (KeeperExpectedShot(task, ball))
			return ChooseText(HabitTip, Texts.CurlTip);
		if (task.Kind.AimsAtGoal && VC_Shooting7.GetMissResult(ball) == GoalResult.Saved)
			return ball.TouchSpeedFactor < SoftPower
				? ChooseText(Texts.FastSwipeTip, Texts.CornersTip)
				: ChooseText(Texts.CornersTip, Texts.CurlTip, Texts.DipTip);
		if (task.levelType == PveLevelType.Target_Moved)
			return ChooseText("TXT_PVE_Help_Lead", AimTip);
		if (ball.Overhit > 0)
			return ChooseText("TXT_Advice_Wide", AimTip);
		return Court.GetCourt()?.WindAcceleration.Y is { } wind && wind != 0 ? ChooseText(Texts.WindTip, AimTip) : ChooseText(AimTip);

		static string ChooseText(params string[] textIds) => TextManager.Instance[Advice.Choose(textIds)];
	}

	/// <summary>Returns advice for a keeper who has lost.</summary>
	static string GetKeeperAdvice()
	{
		const string SkillTip = "TXT_PVE_Help_Skill";
		var unusedSkill = PVEServer.Instance.UsedSkill ? null : SkillManager.Instance.GetGrooves()
			.Where(static slot => slot != null && SkillManager.Instance.GetSkillInfo(slot.KeepSkillId) is { OwnedCount: > 0 })
			.Select(static slot => SkillManager.Instance.GetServerSkill(slot!.KeepSkillId)).FirstOrDefault();
		string[] mistakeTips = Advice.ForKeeper(Game.Instance.Session), generalTips = [Texts.HowToSave];
		var advice = Advice.Choose(
			[.. unusedSkill != null ? [SkillTip] : (string[])[], .. mistakeTips.Length > 0 ? mistakeTips : generalTips]);
		return advice == SkillTip
			? TextManager.Instance.Fill(SkillTip, (string)TextManager.Instance[unusedSkill!.SkillData.Name])
			: TextManager.Instance[advice];
	}

	static bool KeeperExpectedShot(PveLevelSetting task, Ball ball) =>
		task.mode == PveMode.Shooting && PVEServer.Instance.WasShotExpected && VC_Shooting7.GetMissResult(ball) == GoalResult.Saved;

	/// <summary>Returns the ID of a hint for the next ball in a timed career task, or null if the player needs no hint.</summary>
	public static string? GetHint(PveLevelSetting task, Ball ball) =>
		GetObstacleHint(task, ball) ?? (KeeperExpectedShot(task, ball) ? HabitTip : null);

	/// <summary>
	/// Returns the ID of a text that explains how to get past the obstacle that has stopped the ball. Null if there is no such obstacle.
	/// </summary>
	static string? GetObstacleHint(PveLevelSetting task, Ball ball)
	{
		if (FindObstacle(ball) is not { } obstacle || Goal.GetGoal() is not { } goal)
			return null;
		if (obstacle.Moves)
			return "TXT_PVE_Help_Wait";
		// Only suggest shots that leave some space between the ball and the obstacle, because players can't aim precisely.
		var (ballRadius, goalLineX, requiredHeight) = (Ball.BallRadius, goal.GetPlaneX(), obstacle.Top + 2 * Ball.BallRadius);
		var ballX = Dummys.Instance.GetDummyTransform(ball.DummyType)?.GetPosition().X ?? 0;
		var obstacleShare = (obstacle.GetPosition().X - ballX) / (goalLineX - ballX);
		var aimHeight = Math.Max(ball.BallTargetPos.Z, ballRadius);
		// If the player has to hit a target, don't suggest a higher shot, because the ball would fly over the target.
		var maxAimHeight = task.mode == PveMode.Target
			? aimHeight
			: Math.Max(aimHeight, goal.GoalBounds.Max.Y * Constants.COORDINATE_SCALE - 2 * ballRadius);
		var shot = ball.GetLastShootPara();
		var flightTime = (goalLineX - ballX) / (shot.Speed * shot.Direction[0]);
		var slowerFlightTime = Math.Max(flightTime, Math.Min(flightTime * SlowerFactor, SwipeShot.MaxFlightTime(goalLineX - ballX)));
		return ClearsObstacle(aimHeight, slowerFlightTime) ? "TXT_PVE_Help_Over"
			: ClearsObstacle(maxAimHeight, flightTime) ? "TXT_PVE_Help_Higher"
			: ClearsObstacle(maxAimHeight, slowerFlightTime) ? "TXT_PVE_Help_HigherSlower" : AroundObstacleTip;

		bool ClearsObstacle(float targetHeight, float seconds)
		{
			var arcHeight = Player.GetShooterConfig<float>("BallGravity") * seconds * seconds / 2 * obstacleShare * (1 - obstacleShare);
			return ballRadius + (targetHeight - ballRadius) * obstacleShare + arcHeight > requiredHeight;
		}
	}

	static string GetDefeatText(string textName) => TextManager.Instance["TXT_PVE_Lost_" + textName];
}
