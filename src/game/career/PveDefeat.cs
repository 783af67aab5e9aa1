using System.Globalization;
using static ZT4.Client.GoalResultText;

namespace ZT4.Client;

/// <summary>Explains why the player has lost a career task, and what would have helped.</summary>
public static class PveDefeat
{
	const string Round = "TXT_PVE_Help_Round", Aim = "TXT_PVE_Help_Aim", Habit = "TXT_PVE_Help_Habit";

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
			return string.Format(CultureInfo.InvariantCulture, Text("Time"), career.Points, task.RequiredCount);
		if (task.mode == PveMode.Keeping)
			return Ball.GetBall() is { CollideBody: true, BallResult: BallResult.Goal } ? TextOf(GoalResult.Slipped) : Text("In");
		if (career.Collide)
			return Text("Stands");
		if (Ball.GetBall() is not { } ball)
			return "";
		return !task.Kind.AimsAtGoal && FindObstacle(ball) == null ? Text("Missed") : GetMissText(ball);
	}

	/// <summary>Returns a text that explains why a shot didn't score.</summary>
	public static string GetMissText(Ball ball) =>
		FindObstacle(ball) is { } thing ? Text(thing.type) : TextOf(VC_Shooting7.GetMissResult(ball));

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
		if (GetObstacleHint(task, ball) is { } past)
			return Say(past, Round);
		if (PVEServer.Instance.Collide)
			return Say(Texts.FastSwipeTip, Aim);
		if (WasExpected(task, ball))
			return Say(Habit, Texts.CurlTip);
		if (task.Kind.AimsAtGoal && VC_Shooting7.GetMissResult(ball) == GoalResult.Saved)
			return ball.TouchSpeedFactor < SoftPower ? Say(Texts.FastSwipeTip, Texts.CornersTip) : Say(Texts.CornersTip, Texts.CurlTip, Texts.DipTip);
		if (task.levelType == PveLevelType.Target_Moved)
			return Say("TXT_PVE_Help_Lead", Aim);
		if (ball.Overhit > 0)
			return Say("TXT_Advice_Wide", Aim);
		return Court.GetCourt()?.WindAcceleration.Y is { } wind && wind != 0 ? Say(Texts.WindTip, Aim) : Say(Aim);

		static string Say(params string[] fitting) => TextManager.Instance[Advice.Choose(fitting)];
	}

	/// <summary>Returns advice for a keeper who has lost.</summary>
	static string GetKeeperAdvice()
	{
		const string Skill = "TXT_PVE_Help_Skill";
		var unused = PVEServer.Instance.UsedSkill ? null : SkillManager.Instance.GetGrooves()
			.Where(static slot => slot != null && SkillManager.Instance.GetSkillInfo(slot.KeepSkillId) is { OwnedCount: > 0 })
			.Select(static slot => SkillManager.Instance.GetServerSkill(slot!.KeepSkillId)).FirstOrDefault();
		string[] plain = Advice.ForKeeper(Game.Instance.Session), any = [Texts.HowToSave];
		var advice = Advice.Choose([.. unused != null ? [Skill] : (string[])[], .. plain.Length > 0 ? plain : any]);
		return advice == Skill
			? TextManager.Instance.Fill(Skill, (string)TextManager.Instance[unused!.SkillData.Name])
			: TextManager.Instance[advice];
	}

	static bool WasExpected(PveLevelSetting task, Ball ball) =>
		task.mode == PveMode.Shooting && PVEServer.Instance.WasShotExpected && VC_Shooting7.GetMissResult(ball) == GoalResult.Saved;

	/// <summary>Returns the ID of a hint for the next ball in a timed career task, or null if the player needs no hint.</summary>
	public static string? GetHint(PveLevelSetting task, Ball ball) =>
		GetObstacleHint(task, ball) ?? (WasExpected(task, ball) ? Habit : null);

	/// <summary>
	/// Returns the ID of a text that explains how to get past the obstacle that has stopped the ball. Null if there is no such obstacle.
	/// </summary>
	static string? GetObstacleHint(PveLevelSetting task, Ball ball)
	{
		if (FindObstacle(ball) is not { } thing || Goal.GetGoal() is not { } goal)
			return null;
		if (thing.Moves)
			return "TXT_PVE_Help_Wait";
		// Only suggest shots that leave some space between the ball and the obstacle, because players can't aim precisely.
		var (from, line, top) = (Ball.BallRadius, goal.GetPlaneX(), thing.Top + 2 * Ball.BallRadius);
		var spot = Dummys.Instance.GetDummyTransform(ball.DummyType)?.GetPosition().X ?? 0;
		var share = (thing.GetPosition().X - spot) / (line - spot);
		var aim = Math.Max(ball.BallTargetPos.Z, from);
		// If the player has to hit a target, don't suggest a higher shot, because the ball would fly over the target.
		var highest = task.mode == PveMode.Target ? aim : Math.Max(aim, goal.GoalBounds.Max.Y * Constants.COORDINATE_SCALE - 2 * from);
		var shot = ball.GetLastShootPara();
		var time = (line - spot) / (shot.Speed * shot.Direction[0]);
		var longer = Math.Max(time, Math.Min(time * SlowerFactor, SwipeShot.SlowestTime(line - spot)));
		return ClearsIt(aim, longer) ? "TXT_PVE_Help_Over" : ClearsIt(highest, time) ? "TXT_PVE_Help_Higher"
			: ClearsIt(highest, longer) ? "TXT_PVE_Help_HigherSlower" : Round;

		bool ClearsIt(float to, float flight) =>
			from + (to - from) * share + Player.GetShooterConfig<float>("BallGravity") * flight * flight / 2 * share * (1 - share) > top;
	}

	static string Text(string reason) => TextManager.Instance["TXT_PVE_Lost_" + reason];
}
