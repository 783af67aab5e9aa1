using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for series of automatic shots in the practice range.</summary>
public abstract class VC_AutoRun : ViewComponetBase
{
	const string NoSkill = "No skill";
	const float FoldTime = 0.2f;

	LocalShootTest? localShootTest;
	Node? config;
	Dropdown? skillDropdown;
	bool isBound;

	protected abstract AutoRun Run { get; }

	protected abstract E_GAME_MODE Mode { get; }

	protected abstract SkillType RoleSkillType { get; }

	protected abstract bool IsSuccess(BallResult result);

	/// <summary>
	/// Returns the report that developers see after a series of automatic shots. It contains the success rate and the robot's tuning values.
	/// </summary>
	/// <param name="rate">The share of successful shots, in percent</param>
	protected abstract string Report(float rate);

	List<Skill> SkillChoices =>
		SkillManager.Instance.allSkills.FindAll(s => s.SkillType == SkillType.CommonSkill || s.SkillType == RoleSkillType);

	protected static string Format(float number) => number.ToString("0.####", CultureInfo.InvariantCulture);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Node.Active = Constants.TestAutoKickOrKeep && Game.Instance.GameMode == Mode;
		if (!isBound)
			Bind();
		// The practice range is reopened for each automatic shot. If it was reopened for another reason, such as a reconnect or a change of
		// roles, end the series of automatic shots.
		if (Run.IsStarted && paras.FirstOrDefault() is not AutoKickConfig)
			Finish(reopen: false);
		ShowState();
	}

	void Bind()
	{
		isBound = true;
		localShootTest = GetComponetInView<LocalShootTest>();
		config = Node.FindChildRecursive("Config");
		this.SetButton("Start", null, OnStart);
		this.SetButton("Expander", null, () => SetExpanded(!Run.IsExpanded, FoldTime));
		Node.BindInteger("LoopTime", () => Run.LoopTime, times => Run.LoopTime = times);
		skillDropdown = Node.Get<Dropdown>("SkillName");
		if (skillDropdown != null)
		{
			skillDropdown.Options = [NoSkill, .. SkillChoices.Select(static s => s.SkillName)];
			skillDropdown.Value = Run.SkillIndex;
			skillDropdown.Changed += index => Run.SkillIndex = index;
		}
		if (Node.Get<Dropdown>("SkillLevel") is not { } levels)
			return;
		levels.Options = [.. Enumerable.Range(1, SkillChoices.Max(static s => s.MaxLevel)).Select(static n => $"Level {n}")];
		levels.Value = Run.SkillLevelIndex;
		levels.Changed += index => Run.SkillLevelIndex = index;
	}

	void ShowState()
	{
		if (Node.Get<Button>("Start")?.Label is { } label)
			label.Value = Run.IsStarted ? $"Stop ({Run.FinishedRuns} of {Run.LoopTime})" : "Start";
		SetExpanded(Run.IsExpanded, 0);
	}

	void SetExpanded(bool open, float seconds)
	{
		Run.IsExpanded = open;
		if (config != null)
			Tween.Scale(config, new(open ? 1 : 0, 1, 1), seconds);
	}

	public void OnStart()
	{
		if (Run.IsStarted)
		{
			Finish(reopen: true);
			return;
		}
		if (Run.LoopTime == 0)
			return;
		(Run.IsStarted, Run.IsExpanded, Run.SuccessfulRuns, Run.FinishedRuns) = (true, false, 0, 0);
		var skill = Run.SkillIndex == 0 ? -1 : SkillChoices[Run.SkillIndex - 1].SkillID;
		Run.LastKickConfig = new(skill, Run.SkillLevelIndex + 1, Run.LoopTime, Mode == E_GAME_MODE.EGM_GOALKEEPING);
		ViewManager.Instance.ShowWidget(WidgetID.FrameManageWiget);
		localShootTest!.Reset(Run.LastKickConfig);
		ShowState();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() != OPCODE_GAME.MsgLocalGetGoalResult || !Run.IsStarted || Game.Instance.GameMode != Mode
			|| localShootTest is not { IsJudged: false })
			return;
		Run.FinishedRuns++;
		var won = IsSuccess(ball!.BallResult);
		if (won)
			Run.SuccessfulRuns++;
		OnShotEnded(won);
		if (Run.FinishedRuns == Run.LoopTime)
			Finish(reopen: true);
		else
			ShowState();
	}

	/// <summary>Called after each automatic shot.</summary>
	protected virtual void OnShotEnded(bool won) { }

	/// <summary>Ends a series of automatic test shots and shows the developer how many were successful.</summary>
	void Finish(bool reopen)
	{
		(Run.IsStarted, Run.IsExpanded) = (false, true);
		ViewManager.Instance.CloseWidget(WidgetID.FrameManageWiget);
		FrameManager.Instance.FrameSpeed = 1;
		if (Run.FinishedRuns > 0)
		{
			var report = Report(100f * Run.SuccessfulRuns / Run.FinishedRuns);
			MessageBox.ShowAlertBox(report);
			OnRunEnded(report);
		}
		Run.FinishedRuns = Run.SuccessfulRuns = 0;
		LogicTickTaskManager.Instance.ClearAllTask();
		ShowState();
		if (reopen)
			localShootTest!.Reset();
	}

	protected virtual void OnRunEnded(string report) { }
}
