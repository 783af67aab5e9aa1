using System.Globalization;
using static ZT4.Client.GoalResultText;

namespace ZT4.Client;

/// <summary>Says in a word why a task was lost, and what would have helped.</summary>
public static class PveDefeat
{
	const string Round = "TXT_PVE_Help_Round", Aim = "TXT_PVE_Help_Aim", Habit = "TXT_PVE_Help_Habit";

	/// <summary>How much longer the ball flies for somebody who is told to swipe slower.</summary>
	const float SlowerFactor = 1.5f;

	/// <summary>Power below which a keeper has time for every shot.</summary>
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
		return !task.Kind.AimsAtGoal && FindObstacle(ball) == null ? Text("Missed") : NoGoal(ball);
	}

	/// <summary>Why this shot did not score.</summary>
	public static string NoGoal(Ball ball) => FindObstacle(ball) is { } thing ? Text(thing.type) : TextOf(VC_Shooting7.WhyNoGoal(ball));

	/// <summary>What stood in this shot's way. One that the keeper had in the end was his, whatever it touched before.</summary>
	public static PveObstacle? FindObstacle(Ball ball) => ball.CollideBody ? null : ball.HitObstacle;

	/// <param name="ball">the shot that went wrong; null when there was none</param>
	public static string GetAdvice(PveLevelSetting task, Ball? ball)
	{
		if (task.mode == PveMode.Keeping)
			return GetKeeperAdvice();
		if (ball == null)
			return TextManager.Instance["TXT_PVE_Help_Clock"];
		if (PastObstacle(task, ball) is { } past)
			return Say(past, Round);
		if (PVEServer.Instance.Collide)
			return Say(Texts.FastSwipeTip, Aim);
		if (WasExpected(task, ball))
			return Say(Habit, Texts.CurlTip);
		if (task.Kind.AimsAtGoal && VC_Shooting7.WhyNoGoal(ball) == GoalResult.Saved)
			return ball.TouchSpeedFactor < SoftPower ? Say(Texts.FastSwipeTip, Texts.CornersTip) : Say(Texts.CornersTip, Texts.CurlTip, Texts.DipTip);
		if (task.levelType == PveLevelType.Target_Moved)
			return Say("TXT_PVE_Help_Lead", Aim);
		if (ball.Overhit > 0)
			return Say("TXT_Advice_Wide", Aim);
		return Court.GetCourt()?.WindAcceleration.Y is { } wind && wind != 0 ? Say(Texts.WindTip, Aim) : Say(Aim);

		static string Say(params string[] fitting) => TextManager.Instance[Advice.Choose(fitting)];
	}

	/// <summary>A skill that he has with him and did not use is worth more than any word about diving.</summary>
	static string GetKeeperAdvice()
	{
		const string Skill = "TXT_PVE_Help_Skill";
		var unused = PVEServer.Instance.UsedSkill ? null : SkillManager.Instance.GetGrooves()
			.Where(static slot => slot != null && SkillManager.Instance.GetSkillInfo(slot.KeepSkillId) is { OwnedCount: > 0 })
			.Select(static slot => SkillManager.Instance.GetServerSkill(slot!.KeepSkillId)).FirstOrDefault();
		string[] plain = Advice.ForKeeper(Game.Instance.Session), any = [Texts.HowToSave];
		var advice = Advice.Choose([.. unused != null ? [Skill] : (string[])[], .. plain.Length > 0 ? plain : any]);
		return advice == Skill ? TextManager.Instance.Fill(Skill, (string)TextManager.Instance[unused!.SkillData.Name]) : TextManager.Instance[advice];
	}

	static bool WasExpected(PveLevelSetting task, Ball ball) => task.mode == PveMode.Shooting && PVEServer.Instance.WasShotExpected && VC_Shooting7.WhyNoGoal(ball) == GoalResult.Saved;

	/// <summary>What helps at once in a series, while the next ball comes; null when the word over the goal says enough.</summary>
	public static string? GetHint(PveLevelSetting task, Ball ball) => PastObstacle(task, ball) ?? (WasExpected(task, ball) ? Habit : null);

	/// <summary>How this shot gets past what it hit, as a text's id; null when it hit nothing.</summary>
	static string? PastObstacle(PveLevelSetting task, Ball ball)
	{
		if (FindObstacle(ball) is not { } thing || Goal.GetGoal() is not { } goal)
			return null;
		if (thing.Moves)
			return "TXT_PVE_Help_Wait";
		// With some air between the two: nobody swipes to the inch.
		var (from, line, top) = (Ball.BallRadius, goal.GetPlaneX(), thing.Top + 2 * Ball.BallRadius);
		var spot = Dummys.Instance.GetDummyTransform(ball.DummyType)?.GetPosition().X ?? 0;
		var share = (thing.GetPosition().X - spot) / (line - spot);
		var aim = Math.Max(ball.BallTargetPos.Z, from);
		// A board hangs where it hangs.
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
