using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The task board of the career, with the current task, the points, the remaining time and the progress.</summary>
public sealed class GW_PveBoard : WidgetBase
{
	const int TasksPerLevel = 5;

	/// <summary>How long the ball on the task board takes to roll to the next task, in seconds.</summary>
	public const float RollTime = 0.5f;

	/// <summary>How long before the end of a timed career task the clock on the task board starts to pulse, in seconds.</summary>
	const float LastSeconds = 5;

	/// <summary>How long the reason for a missed shot is visible, in seconds.</summary>
	const float MissTextTime = 1;

	/// <summary>
	/// How many icons for goals or saves fit on the task board at full size. If a career task requires more, the icons are smaller.
	/// </summary>
	const int MarksAtFullSize = 6;

	/// <summary>How full the progress bar is at each task of a level.</summary>
	static readonly float[] progressRatio = [0, 0.184f, 0.377f, 0.57f, 0.763f];

	readonly List<Node> scoreItems = [];
	Node scoreBox = null!, timeBox = null!;
	Image timeMask = null!;
	bool levelStart;
	int lastPulseSecond;
	Timer? missTextTimer;
	Vector2? missTextPosition;

	static PVEServer Career => PVEServer.Instance;

	/// <summary>The visible task board, or null outside career mode.</summary>
	public static GW_PveBoard? Shown => ViewManager.Instance.GetWidget(WidgetID.GW_PveBoard)?.GetBelow<GW_PveBoard>();

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		scoreBox = Node.FindChildRecursive("ScoreBox")!.Children[0];
		timeBox = Node.FindChildRecursive("TimeBox")!;
		timeMask = timeBox.Get<Image>("Mask")!;
		var backButton = Node.Get<Button>("BackButton")!;
		backButton.Interactable = true;
		backButton.SetClick(Leave);
		ShowTask(true);
		this.SetShown("DebugModeButton", Career.localTest);
		this.SetButton("DebugModeButton", null, static () => DeveloperTools.Toggle(WidgetID.GW_PveDebugMode));
		if (Career.CurrLevelInfo is { } level)
			Refresh(level);
		ViewStartCourtine(ExplainTaskBoard());
	}

	public override bool EscKeyBack => false;

	/// <summary>Shows or hides everything on the task board except the button to leave.</summary>
	public void ShowTask(bool shown)
	{
		foreach (var part in new[] { "Shade", "LeftTopBox", "ProgressBox", "ScoreBox" })
			this.SetShown(part, shown);
		timeBox.Active &= shown;
		this.SetShown("OneBall", shown && Career.CurrLevelInfo is { IsSeries: false });
		this.SetShown("MissText", false);
	}

	// Tutorial for the first tasks

	// Explains the task board to new players, with a finger that points at it. The next click or swipe removes the finger.
	IEnumerator ExplainTaskBoard()
	{
		yield return Wait.Seconds(0.5f);
		if (PVEManager.Instance.IsPVElocked() || PVEManager.Instance.ShowPVEGuide() is not (> 0 and < 4))
			yield break;
		Archive.SetPVEGuide(4);
		Tutorial.Point(Node.FindChildRecursive("LeftTopBox"), null, FingerGuide.MyDirection.rightFinger, false,
			() => ViewStartCourtine(ExplainMarks()));
		Tutorial.ShowTip(Texts.CareerSignSaysTask, place: PromptStrip.Place.Bottom);
	}

	/// <summary>After the player's shot, explains the icons on the task board.</summary>
	IEnumerator ExplainMarks()
	{
		yield return Wait.Until(static () => !Pointer.Down);
		yield return null;
		yield return Wait.Until(static () => Player.GetMyPlayer()?.haveOperateChance == true);
		if (!levelStart)
			yield break;
		Tutorial.Point(scoreItems.FirstOrDefault(), null, FingerGuide.MyDirection.leftFinger, false, static () => { });
		Tutorial.ShowTip(Texts.CareerMarks, place: PromptStrip.Place.Bottom);
	}

	// An attempt

	public void LevelStart()
	{
		if (PVEManager.Instance.IsPVElocked() || Career.CurrLevelInfo is not { } level)
			return;
		DoLevelStart(level);
		if (level.subNum == 4 && PVEManager.Instance.ShowPVEGuide() == 4)
		{
			Tutorial.ShowTip(Texts.FiveTasksMakeLevel, place: PromptStrip.Place.Bottom);
			Archive.SetPVEGuide(5);
		}
	}

	void DoLevelStart(PveLevelSetting level)
	{
		Refresh(level);
		levelStart = true;
		ShowTimeWarning(false);
	}

	public void LevelFinished() => levelStart = false;

	void Refresh(PveLevelSetting level)
	{
		this.ReplaceText("LevelDescText", level.GetDesc());
		this.ReplaceText("LevelText", $"{(string)TextManager.Instance["TXT_PVE_Level"]} {level.baseNum}-{level.subNum}");
		foreach (var icon in Node.FindChildRecursive("IconBox")!.Children)
			icon.Active = icon.Name == level.Kind.IconNodeName;
		ShowProgressMarks(level);
		timeBox.Active = level.IsSeries;
		this.SetShown("OneBall", !level.IsSeries);
		ShowTime(level.data.Get<float>("time"));
		ShowProgress(level);
	}

	void ShowProgressMarks(PveLevelSetting level)
	{
		foreach (var oldMark in scoreItems)
			oldMark.Destroy();
		scoreItems.Clear();
		var template = scoreBox.Children[0];
		template.Active = false;
		var count = level.RequiredCount;
		var points = level.IsSeries && level == Career.CurrLevelInfo ? Career.Points : 0;
		for (var i = 0; i < count; i++)
		{
			var mark = template.Copy(scoreBox);
			mark.Active = true;
			SetMark(mark, level.Kind, i < points);
			if (count > MarksAtFullSize)
				Shrink(mark, (float)MarksAtFullSize / count);
			scoreItems.Add(mark);
		}
	}

	static void Shrink(Node mark, float scale)
	{
		foreach (var part in mark.Tree())
		{
			part.Rect!.Size *= scale;
			part.Rect.AnchoredPosition *= scale;
		}
	}

	/// <summary>Returns the icon of a career task, which is highlighted if the task is done.</summary>
	public static Sprite? LoadTaskIcon(PveKind kind, bool done) =>
		ResourceManager.Instance.Load<Sprite>($"UI/Pve/{kind.MarkName}{(done ? "01" : "02")}");

	static void SetMark(Node mark, PveKind kind, bool done)
	{
		mark.Get<Image>()!.Sprite = LoadTaskIcon(kind, done);
		if (mark.Children is [var tick, ..])
			tick.Active = done;
	}

	void ShowProgress(PveLevelSetting level)
	{
		var step = Math.Clamp(level.subNum, 1, TasksPerLevel);
		for (var i = 1; i <= TasksPerLevel; i++)
			Node.Get<Image>($"Pos{i}")!.Sprite = ResourceManager.Instance.Load<Sprite>(i < step ? "UI/kit/pip-goal" : "UI/kit/pip-empty");
		var ball = Node.FindChildRecursive("BallImage")!;
		ball.SetParent(Node.FindChildRecursive($"Pos{step}"), keepWorldPose: false);
		ball.Rect!.AnchoredPosition = default;
		ball.LocalEuler = default;
		if (Node.Get<Image>("ProgressImage") is { } progressBar)
			progressBar.FillAmount = progressRatio[step - 1];
		var prizes = Career.GetRewards(level.baseNum);
		this.SetShown("Prize", prizes.Count > 0);
		var isLastLevel = level.baseNum == Career.MaxBaseNum();
		if (prizes is [.., var prize])
			this.SetSprite("Prize", isLastLevel ? "UI/kit/cup" : GiftLook.Of((uint)prize.id, prize.count).ImagePath);
		if (Node.FindChildRecursive("NextLevelImage")?.GetBelow<Text>() is { } nextLevelText)
			nextLevelText.Value = isLastLevel
				? TextManager.Instance["TXT_PVE_CompleteLevel"]
				: TextManager.Instance.Fill("TXT_PVE_Level2", level.baseNum + 1);
	}

	void ShowTime(float seconds) => this.ReplaceText("TimeText", MathF.Max(0, seconds).ToString("0", CultureInfo.InvariantCulture));

	public override void OnRenderUpdate()
	{
		if (!levelStart || Career.CurrLevelInfo is not { IsSeries: true })
			return;
		ShowTime(Career.RemainTime);
		timeMask.FillAmount = Career.RemainingTimeShare;
		if (Career.RemainTime > LastSeconds || lastPulseSecond == (int)Career.RemainTime)
			return;
		ShowTimeWarning(true);
		lastPulseSecond = (int)Career.RemainTime;
		timeBox.LocalScale = new(1.25f);
		Tween.Scale(timeBox, Vector3.One, 0.4f);
	}

	void ShowTimeWarning(bool show)
	{
		lastPulseSecond = -1;
		// When the time is nearly up, also colour the background of the clock. The ring that shows the remaining time is hardly visible by then.
		timeBox.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(show ? "UI/kit/skill-red" : "UI/kit/skill-off");
		timeMask.Sprite = ResourceManager.Instance.Load<Sprite>(show ? "UI/kit/skill-red" : "UI/kit/skill-green");
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() != OPCODE_GAME.MsgPveGainScore || Career.CurrLevelInfo is not { } level)
			return;
		var score = level.IsSeries ? Career.Points : 1;
		if (score > 0 && score <= scoreItems.Count)
			SetMark(scoreItems[score - 1], level.Kind, true);
	}

	/// <summary>Moves the ball on the task board to the next task or the next level.</summary>
	public void MoveToNextLevel()
	{
		if (Career.NextLevelInfo is not { } next || Career.CurrLevelInfo is not { } current)
			return;
		Node.Get<Image>($"Pos{Math.Clamp(current.subNum, 1, TasksPerLevel)}")!.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/pip-goal");
		var ball = Node.FindChildRecursive("BallImage")!;
		var targetName = next.baseNum == current.baseNum ? $"Pos{Math.Clamp(next.subNum, 1, TasksPerLevel)}" : "NextLevelImage";
		ball.SetParent(Node.FindChildRecursive(targetName));
		Tween.MoveAnchored(ball, default, RollTime);
		Tween.Value(0, -360, RollTime, angle => ball.LocalEuler = new(0, 0, angle), ball);
		if (Node.Get<Image>("ProgressImage") is { } progressBar)
		{
			var progress = next.baseNum == current.baseNum ? progressRatio[Math.Clamp(next.subNum, 1, TasksPerLevel) - 1] : 1;
			Tween.Value(progressBar.FillAmount, progress, RollTime, amount => progressBar.FillAmount = amount, progressBar.Node);
		}
		if (next.baseNum == current.baseNum)
			RegisterTimer(RollTime, () => Refresh(next));
	}

	/// <summary>Shows why a shot didn't count. The text appears above the obstacle that the ball has hit, or above the goal.</summary>
	public void ShowMissReason(string reason, Ball ball)
	{
		const float HeightAboveBall = 0.7f;
		this.SetText("MissText", reason, show: true);
		var missText = Node.FindChildRecursive("MissText")!;
		missText.Rect!.AnchoredPosition = missTextPosition ??= missText.Rect.AnchoredPosition;
		if (PveDefeat.FindObstacle(ball) != null && Canvas.Main is { } canvas && CameraManager.Instance?.ShootCamera is { } camera
			&& CoordinateSysExt.ToEngineVector3(ball.JudgedPosition) + new Vector3(0, HeightAboveBall, 0) is var textPosition
			&& camera.WorldToScreen(textPosition) is var screenPoint)
			missText.Position = canvas.ScreenToWorld(new(screenPoint.X, screenPoint.Y));
		Timer.Cancel(missTextTimer);
		missTextTimer = RegisterTimer(MissTextTime, () => this.SetShown("MissText", false));
	}

	void Leave()
	{
		if (Career.LosesProgressOnLeave)
			ViewManager.Instance.OpenWindow(Win_MatchMenu.Id);
		else
			EndGame();
	}

	/// <summary>Leaves the current task and the career.</summary>
	public void EndGame()
	{
		Node.Get<Button>("BackButton")!.Interactable = false;
		Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgPveBackMainview));
		EventLog.LogEvent("failed_sub_level", "level_id", Career.Level_id);
		Career.ForceFinishLevel();
		VC_PveBack.Open();
	}

	public override void OnClose()
	{
		LevelFinished();
		base.OnClose();
	}
}
