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

	protected abstract AutoRun AutoRun { get; }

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
		if (AutoRun.IsStarted && paras.FirstOrDefault() is not AutoKickConfig)
			Finish(reopen: false);
		ShowState();
	}

	void Bind()
	{
		isBound = true;
		localShootTest = GetComponetInView<LocalShootTest>();
		config = Node.FindChildRecursive("Config");
		this.SetButton("Start", null, OnStart);
		this.SetButton("Expander", null, () => SetExpanded(!AutoRun.IsExpanded, FoldTime));
		Node.BindInteger("LoopTime", () => AutoRun.LoopTime, times => AutoRun.LoopTime = times);
		skillDropdown = Node.Get<Dropdown>("SkillName");
		if (skillDropdown != null)
		{
			skillDropdown.Options = [NoSkill, .. SkillChoices.Select(static s => s.SkillName)];
			skillDropdown.Value = AutoRun.SkillIndex;
			skillDropdown.Changed += index => AutoRun.SkillIndex = index;
		}
		if (Node.Get<Dropdown>("SkillLevel") is not { } levels)
			return;
		levels.Options = [.. Enumerable.Range(1, SkillChoices.Max(static s => s.MaxLevel)).Select(static n => $"Level {n}")];
		levels.Value = AutoRun.SkillLevelIndex;
		levels.Changed += index => AutoRun.SkillLevelIndex = index;
	}

	void ShowState()
	{
		if (Node.Get<Button>("Start")?.Label is { } label)
			label.Value = AutoRun.IsStarted ? $"Stop ({AutoRun.FinishedRuns} of {AutoRun.LoopTime})" : "Start";
		SetExpanded(AutoRun.IsExpanded, 0);
	}

	void SetExpanded(bool open, float seconds)
	{
		AutoRun.IsExpanded = open;
		if (config != null)
			Tween.Scale(config, new(open ? 1 : 0, 1, 1), seconds);
	}

	public void OnStart()
	{
		if (AutoRun.IsStarted)
		{
			Finish(reopen: true);
			return;
		}
		if (AutoRun.LoopTime == 0)
			return;
		(AutoRun.IsStarted, AutoRun.IsExpanded, AutoRun.SuccessfulRuns, AutoRun.FinishedRuns) = (true, false, 0, 0);
		var skill = AutoRun.SkillIndex == 0 ? -1 : SkillChoices[AutoRun.SkillIndex - 1].SkillID;
		AutoRun.LastKickConfig = new(skill, AutoRun.SkillLevelIndex + 1, AutoRun.LoopTime, Mode == E_GAME_MODE.EGM_GOALKEEPING);
		ViewManager.Instance.ShowWidget(WidgetID.FrameManageWiget);
		localShootTest!.Reset(AutoRun.LastKickConfig);
		ShowState();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() != OPCODE_GAME.MsgLocalGetGoalResult || !AutoRun.IsStarted || Game.Instance.GameMode != Mode
			|| localShootTest is not { IsJudged: false })
			return;
		AutoRun.FinishedRuns++;
		var won = IsSuccess(ball!.BallResult);
		if (won)
			AutoRun.SuccessfulRuns++;
		OnShotEnded(won);
		if (AutoRun.FinishedRuns == AutoRun.LoopTime)
			Finish(reopen: true);
		else
			ShowState();
	}

	/// <summary>Called after each automatic shot.</summary>
	protected virtual void OnShotEnded(bool won) { }

	/// <summary>Ends a series of automatic test shots and shows the developer how many were successful.</summary>
	void Finish(bool reopen)
	{
		(AutoRun.IsStarted, AutoRun.IsExpanded) = (false, true);
		ViewManager.Instance.CloseWidget(WidgetID.FrameManageWiget);
		FrameManager.Instance.FrameSpeed = 1;
		if (AutoRun.FinishedRuns > 0)
		{
			var report = Report(100f * AutoRun.SuccessfulRuns / AutoRun.FinishedRuns);
			MessageBox.ShowAlertBox(report);
			OnRunEnded(report);
		}
		AutoRun.FinishedRuns = AutoRun.SuccessfulRuns = 0;
		LogicTickTaskManager.Instance.ClearAllTask();
		ShowState();
		if (reopen)
			localShootTest!.Reset();
	}

	protected virtual void OnRunEnded(string report) { }
}
