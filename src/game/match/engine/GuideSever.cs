using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Acts as the game server in the tutorial match. It runs a series of exercises against a weak robot and repeats each one until the player
/// succeeds.
/// </summary>
public sealed class GuideSever : Singleton<GuideSever>
{
	const int CurveExercise = 4, FirstKeeperExercise = 5, LastExercise = 7;

	/// <summary>The number of the kick spot straight in front of the goal.</summary>
	const int CentreSpot = 3;

	/// <summary>How long the result of an exercise is shown, in seconds.</summary>
	const float ResultTime = 2;

	/// <summary>How long the game waits after the last exercise before it returns to the hub, in seconds.</summary>
	const float EndTime = 0.5f;

	/// <summary>Whether the first exercise has explained how to swipe.</summary>
	public bool ground1IsFarst { get; private set; }

	public void MarkSwipeExplained() => ground1IsFarst = true;

	/// <summary>Timers for the next steps of the tutorial. They are cancelled when the player leaves the tutorial.</summary>
	public readonly List<Timer> timeList = [];

	static int CurrentExercise
	{
		get => ViewOperateGuidBase.Round;
		set => ViewOperateGuidBase.Round = value;
	}

	/// <summary>Handles a match message from the local player.</summary>
	public void ReceiveMsg(IMessage message)
	{
		switch (message)
		{
			case PlayerIntroFinishedMsg or ReadyForNextTurnMsg:
				SetConfig();
				break;
			case ShootingResultMsg result:
				ShowMark(IsPassed(result.IsGoal), result.IsGoal);
				After(ResultTime, () => FinishShot(result.IsGoal));
				break;
			case KeepingResultMsg result:
				ShowMark(!result.IsGoal, result.IsGoal);
				After(ResultTime, () => FinishSave(result.IsGoal));
				break;
		}
	}

	// Shows whether the player has passed the exercise. The next exercise starts a moment later, so that the player can see the result.
	static void ShowMark(bool isPassed, bool isGoal)
	{
		var mark = isPassed ? OPCODE_GAME.MsgGreenCross : OPCODE_GAME.MsgRedCross;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(mark).Put("goal", isGoal));
	}

	static bool IsPassed(bool isGoal) => isGoal && (CurrentExercise != CurveExercise || Ball.GetBall()?.ballAccrSpeed is not (null or 0));

	void After(float seconds, Action action) => timeList.Add(Timer.Register(seconds, action));

	static void StartRound(int spot) => Game.Instance.ReciveMessage(
		Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? new StartShootingMsg { ShooterPos = spot } : new StartKeepingMsg { ShooterPos = spot });

	/// <summary>Prepares and starts the current exercise.</summary>
	public void SetConfig()
	{
		if (CurrentExercise is >= 1 and <= LastExercise)
			Game.Instance.SetGameMode(CurrentExercise < FirstKeeperExercise ? E_GAME_MODE.EGM_SHOOTING : E_GAME_MODE.EGM_GOALKEEPING);
		Game.Instance.Enter(GAME_TYPE.GAME_GUID);
		SetUpRobot();
		StartRound(CentreSpot);
		if (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
			Goal.GetGoal()?.ShowNetBack();
		else
			Goal.GetGoal()?.HideNetBack();
	}

	// Sets the name, the strength and the portrait of the tutorial opponent, a robot.
	static void SetUpRobot()
	{
		DataCenter.Instance.SetOpponent(new() { BasicData = new() { IsRobot = true, RobotGrade = 1, Nickname = "Tilda" } });
		ViewManager.Instance.GetWidget(WidgetID.ScoreBoard)?.AllBelow<VC_HeadSculpture>()
			.FirstOrDefault(static head => head.headSculptureType == HeadSculptureTye.OppSculpture)
			?.SetHeadSculpture(HeadSculpture.Instance?.oppHeadRt);

		AnimationManager.Instance.UpdateBothAnimations();
	}

	void FinishShot(bool isGoal)
	{
		HideQuitButtonBriefly();
		var exercise = CurrentExercise;
		if (!IsPassed(isGoal))
		{
			ShowStepResult(exercise, false);
			ShowBlankScreen();
			SetConfig();
			return;
		}

		ShowStepResult(exercise, true);
		// Exercises 2 and 5 no longer exist, so skip them.
		ContinueWith(exercise is 1 or CurveExercise ? exercise + 2 : exercise + 1, isGoal);
	}

	void FinishSave(bool isGoal)
	{
		HideQuitButtonBriefly();
		ShowStepResult(CurrentExercise, !isGoal);
		if (isGoal)
			ShowBlankScreen();
		ContinueWith(isGoal ? CurrentExercise : CurrentExercise + 1, isGoal);
	}

	void ContinueWith(int exercise, bool isGoal)
	{
		if (exercise != CurrentExercise)
			ViewOperateGuidBase.guidRound = 0;
		CurrentExercise = exercise;
		if (exercise > LastExercise)
		{
			After(EndTime, SKipFun);
			return;
		}
		Game.Instance.ReciveMessage(new RoundFinishedMsg { RoundRet = new() { IsGoal = isGoal } });
		SetConfig();
	}

	static void ShowStepResult(int exercise, bool success) => MessageDispatcher.Instance.DispatchMessage(
		new ClientInnerMsg(OPCODE_GAME.MsgShowStart).Put("Index", exercise).Put("Success", success));

	/// <summary>Hides the quit button while the next exercise is being prepared.</summary>
	void HideQuitButtonBriefly()
	{
		if (!Tutorial.CanLeave)
			return;

		ViewManager.Instance.CloseWidget(WidgetID.GW_QuitGuid);
		After(1, static () => ViewManager.Instance.ShowWidget(WidgetID.GW_QuitGuid));
	}

	static void ShowBlankScreen()
	{
		if (Game.Instance.canvas is not { } canvas || ResourceManager.Instance.Load<Node>("Win_BlankScreen")?.Copy(canvas) is not { } screen)
			return;

		screen.LocalScale = System.Numerics.Vector3.One;
		screen.ResetZ();
		screen.ToFront();
	}

	/// <summary>Cancels all scheduled steps of the tutorial.</summary>
	public void CancelTimers()
	{
		foreach (var timer in timeList)
			timer.Cancel();
		timeList.Clear();
	}

	/// <summary>Ends the tutorial at any step and returns to the hub.</summary>
	public void SKipFun()
	{
		if (Game.Instance.TutorialState != TutorialState.Again)
			Archive.SetGuidLevel(GuidLevel.GetDiamond);
		Tutorial.End();
		MonoHelper.StartRoutine(GoHome());
	}

	static IEnumerator GoHome()
	{
		if (Player.GetOppPlayer()?.GetModel() is { } opponent)
			opponent.Active = false;
		yield return ViewManager.Instance.SwitchToChosenScene();
		VC_MainMenu.Open(VC_MainMenu.OpenReason.FromMatch);
	}
}
