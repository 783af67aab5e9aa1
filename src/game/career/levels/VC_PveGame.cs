using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Applies the special conditions of a career task: wind, a rotated goal, tomatoes on the screen, or a skill that is used automatically.
/// Also shows the result after each attempt.
/// </summary>
public sealed class VC_PveGame : VC_PveBase
{
	/// <summary>How long after the start of an attempt the player uses the skill that the task lends them, in milliseconds.</summary>
	const uint SkillDelay = 500;

	/// <summary>How long after the end of an attempt the game shows the result, in milliseconds.</summary>
	const uint ResultDelay = 1000;

	readonly List<Node> effectGos = [];
	int skillId;
	Vector3 windDir;

	/// <summary>How far the goal is currently rotated, in degrees.</summary>
	float goalRotation;

	LogicFrameTask? resultTask;

	static bool ThrowsTomatoes => Level.levelType == PveLevelType.Keeping_SightBlocked && Level.data.Get<string>("type") == "tomato";

	static bool GivesSkill => Level.levelType is PveLevelType.Shooting_Skill or PveLevelType.Keeping_Skill;

	public override void LevelInit()
	{
		foreach (var setting in Level.advancedSettings)
			if (setting.type == PveAdvancedModeType.Wind)
				windDir = GetWindDir(setting.data.Get<float>("speed"));
		if (GivesSkill)
			PveSkillInit();
	}

	static Vector3 GetWindDir(float speed)
	{
		var (z, x) = MathF.SinCos(Chance.Game.NextSingle() * MathF.Tau);
		return new Vector3(x, 0, z) * speed;
	}

	void PveSkillInit()
	{
		Predicate<Skill> isSuitable = Level.mode == PveMode.Shooting ? SuitsShooterTask : SuitsKeeperTask;
		skillId = Level.data.HasKey("id")
			? Level.data.Get<int>("id")
			: CoordinateSysExt.RandomGet(SkillManager.Instance.allSkills.FindAll(isSuitable), Chance.Game)?.SkillID ?? 0;
	}

	// If a career task lends the player a skill without specifying which one, the game chooses a random skill. Exclude skills that are
	// unsuitable for career tasks, and skills that need a keeper if the task has none.
	static bool SuitsShooterTask(Skill skill) => !skill.IsItemSKill && skill.TurnType != 2 && skill.SkillID is not (24 or 27)
		&& (Career.NeedRobot() || skill.SkillID is not (4 or 9 or 16 or 21 or 26 or 29));

	static bool SuitsKeeperTask(Skill skill) => !skill.IsItemSKill && skill.TurnType != 1 && skill.SkillID is not (15 or 18);

	public override void LevelStart()
	{
		if (GivesSkill)
			LogicTickTaskManager.Instance.AddTask(new() { Duration = SkillDelay, Task = UseSkill });
		if (ThrowsTomatoes)
			ThrowTomatoes();
		foreach (var setting in Level.advancedSettings)
			if (setting.type == PveAdvancedModeType.Wind)
				Game.Instance.SetWind(windDir);
			else if (setting.type == PveAdvancedModeType.GoalRotate)
				RotateGoal(setting.data.Get<float>("angle"));
		GW_PveBoard.Shown?.LevelStart();
	}

	void RotateGoal(float degrees)
	{
		goalRotation = degrees;
		Goal.GetGoal()?.Rotate(degrees);
	}

	void UseSkill()
	{
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE || Career.LevelFinished)
			return;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgRequestUseSkill).Put("skill_id", (uint)skillId));
		Game.Instance.SendExternalMsg(new UseSkillMsg
		{
			SkillId = skillId, SkillLevel = 1, PlayerId = (int)DataCenter.Instance.MyId, FrameId = FrameManager.Instance.FrameId + 1,
		});
	}

	void ThrowTomatoes()
	{
		for (var i = 0; i < Level.difficulty; i++)
			if (Assets.Spawn("SkillPrefabs/UIEffects/ScreenTomato") is { } tomato)
			{
				effectGos.Add(tomato);
				tomato.Get<IUIEffect>()?.ApplyEffect(1, SkillUser.OppPlayer);
			}
	}

	public override void LevelFinished(bool win, bool force)
	{
		Goal.GetGoal()?.RefreshCollider();
		GW_PveBoard.Shown?.LevelFinished();
		// Explain to the shooter why the shot missed.
		if (!win && !force && Level is { IsSeries: false, mode: not PveMode.Keeping } && Ball.GetBall() is { } ball)
			GW_PveBoard.Shown?.ShowMissReason(Career.DefeatReason, ball);
		if (force)
			CleanUp();
		else
			ShowResult(win);
	}

	void ShowResult(bool win)
	{
		resultTask = new()
		{
			Duration = ResultDelay,
			Task = () =>
			{
				resultTask = null;
				CleanUp();
				ViewManager.Instance.SwitchView(ViewID.PveLevelResultView, win);
			},
		};
		LogicTickTaskManager.Instance.AddTask(resultTask);
	}

	void CleanUp()
	{
		for (var i = effectGos.Count - 1; i >= 0; i--)
		{
			effectGos[i].Get<IUIEffect>()?.CancelEffect();
			effectGos[i].Destroy();
		}
		effectGos.Clear();
		Career.AfterLevelFinished();
		SkillManager.Instance.ReleaseSkill();
	}

	public override void LevelExit()
	{
		Game.Instance.SetWind(Vector3.Zero);
		if (goalRotation != 0)
			RotateGoal(0);
		if (resultTask == null)
			return;
		// If the player has left the level, its result must not appear later.
		LogicTickTaskManager.Instance.CancelTask(resultTask);
		resultTask = null;
		CleanUp();
	}
}
