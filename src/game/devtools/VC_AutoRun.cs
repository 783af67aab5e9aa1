using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Starts a number of shots in the range, counts them and says how they went.</summary>
public abstract class VC_AutoRun : ViewComponetBase
{
	const string NoSkill = "No skill";
	const float FoldTime = 0.2f;

	LocalShootTest? localShootTest;
	Node? config;
	Dropdown? skillName;
	bool bound;

	protected abstract AutoRun Run { get; }

	protected abstract E_GAME_MODE Mode { get; }

	/// <summary>Skills for this role, besides those for both.</summary>
	protected abstract SkillType Skills { get; }

	protected abstract bool Counts(BallResult result);

	/// <summary>What stands in the report, which names the opponent's errors too.</summary>
	protected abstract string Report(float rate);

	List<Skill> Choice => SkillManager.Instance.allSkills.FindAll(s => s.SkillType == SkillType.CommonSkill || s.SkillType == Skills);

	protected static string Plain(float number) => number.ToString("0.####", CultureInfo.InvariantCulture);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Node.Active = Constants.TestAutoKickOrKeep && Game.Instance.GameMode == Mode;
		if (!bound)
			Bind();
		// The link broke, or the sides were changed.
		if (Run.isStart && paras.FirstOrDefault() is not AutoKickConfig)
			Finish(reopen: false);
		ShowState();
	}

	void Bind()
	{
		bound = true;
		localShootTest = GetComponetInView<LocalShootTest>();
		config = Node.FindChildRecursive("Config");
		this.SetButton("Start", null, OnStart);
		this.SetButton("Expander", null, () => Fold(!Run.isExpande, FoldTime));
		Node.BindWhole("LoopTime", () => Run.loopTime, times => Run.loopTime = times);
		skillName = Node.Get<Dropdown>("SkillName");
		if (skillName != null)
		{
			skillName.Options = [NoSkill, .. Choice.Select(static s => s.SkillName)];
			skillName.Value = Run.skillDropDwonIndex;
			skillName.Changed += index => Run.skillDropDwonIndex = index;
		}
		if (Node.Get<Dropdown>("SkillLevel") is not { } levels)
			return;
		levels.Options = [.. Enumerable.Range(1, Choice.Max(static s => s.MaxLevel)).Select(static n => $"Level {n}")];
		levels.Value = Run.skillLevelDownIndex;
		levels.Changed += index => Run.skillLevelDownIndex = index;
	}

	void ShowState()
	{
		if (Node.Get<Button>("Start")?.Label is { } label)
			label.Value = Run.isStart ? $"Stop ({Run.totalTime} of {Run.loopTime})" : "Start";
		Fold(Run.isExpande, 0);
	}

	void Fold(bool open, float seconds)
	{
		Run.isExpande = open;
		if (config != null)
			Tween.Scale(config, new(open ? 1 : 0, 1, 1), seconds);
	}

	public void OnStart()
	{
		if (Run.isStart)
		{
			Finish(reopen: true);
			return;
		}
		if (Run.loopTime == 0)
			return;
		(Run.isStart, Run.isExpande, Run.winTime, Run.totalTime) = (true, false, 0, 0);
		var skill = Run.skillDropDwonIndex == 0 ? -1 : Choice[Run.skillDropDwonIndex - 1].SkillID;
		Run.lastKickConfig = new(skill, Run.skillLevelDownIndex + 1, Run.loopTime, Mode == E_GAME_MODE.EGM_GOALKEEPING);
		ViewManager.Instance.ShowWidget(WidgetID.FrameManageWiget);
		localShootTest!.Reset(Run.lastKickConfig);
		ShowState();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() != OPCODE_GAME.MsgLocalGetGoalResult || !Run.isStart || Game.Instance.GameMode != Mode || localShootTest is not { IsJudged: false })
			return;
		Run.totalTime++;
		var won = Counts(ball!.BallResult);
		if (won)
			Run.winTime++;
		Note(won);
		if (Run.totalTime == Run.loopTime)
			Finish(reopen: true);
		else
			ShowState();
	}

	/// <summary>A shot of the run has ended.</summary>
	protected virtual void Note(bool won) { }

	/// <summary>All its shots are done, or as many as there were.</summary>
	void Finish(bool reopen)
	{
		(Run.isStart, Run.isExpande) = (false, true);
		ViewManager.Instance.CloseWidget(WidgetID.FrameManageWiget);
		FrameManager.Instance.FrameSpeed = 1;
		if (Run.totalTime > 0)
		{
			var report = Report(100f * Run.winTime / Run.totalTime);
			MessageBox.ShowAlertBox(report);
			Ended(report);
		}
		Run.totalTime = Run.winTime = 0;
		LogicTickTaskManager.Instance.ClearAllTask();
		ShowState();
		if (reopen)
			localShootTest!.Reset();
	}

	protected virtual void Ended(string report) { }
}
