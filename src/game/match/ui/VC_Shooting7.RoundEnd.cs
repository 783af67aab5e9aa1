using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Ends the round after a shot: result text, sounds, sometimes a replay, then the result view.
public sealed partial class VC_Shooting7
{
	const int MaxReplays = 4;

	const float PauseAfterReplay = 0.5f;

	/// <summary>The maximum duration of a replay, in seconds.</summary>
	const float MaxReplayTime = 10;

	Text? replayIndicatorText;
	Button? replayStopButton;
	Node? logo;

	/// <summary>Whether the local player's shot has hit a post or the bar. This says nothing about whether it was a goal.</summary>
	[NoCopy]
	public bool IsGoalIn { get => roundState.HitPostOrBar; private set => roundState.HitPostOrBar = value; }

	static FrameManager Frames => FrameManager.Instance;

	void FindReplayParts()
	{
		replayIndicatorText = Node.FindChildRecursive("ReplayIndicator")?.GetBelow<Text>();
		replayStopButton = Node.Child("ReplayStopButton")?.Get<Button>();
		if (replayStopButton == null)
			return;
		replayStopButton.SetClick(() => StartRoutine(JumpReplay()));
		if (replayStopButton.Label is { } label)
			label.Value = TextManager.Instance[Texts.Skip];
	}

	internal static void ShowGoalFireworks(bool show)
	{
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_GoalFireWork) is not { } fireworks)
			return;
		foreach (var group in fireworks.Children)
			if (!show || group.Name == "forward")
				foreach (var effect in group.Children)
				{
					effect.Active = show;
					foreach (var particles in effect.AllBelow<Particles>())
						if (show)
							particles.Play();
						else
							particles.Stop();
				}
	}

	void GoToRoundResultView(RoundFinishedMsg round)
	{
		if (Constants.LocalTest)
			return;
		roundState.PendingResult = round;
		ReactWhenBallArrives();
	}

	void ShowResultText(bool scored)
	{
		ShowPower(false);
		ShowTension(false);
		// Remove the smoke of a skill, so that the player can see how the shot ended.
		Effects.Instance.Disperse(EffectID.Effect_NinjaSmokeShell);
		var result = GetGoalResult(scored);
		GoalResultText.Show(result);
		if (result is not (GoalResultText.GoalResult.High or GoalResultText.GoalResult.Wide))
			return;
		Game.Session.WideShots++;
		if (ball!.Overhit > 0)
			Game.Session.OverhitShots++;
	}

	void ReportGoalForTasks()
	{
		if (roundState.ScoredInSideArea)
			DataCenter.Instance.RequestCompleteTask(TaskType.InBallDeadSpace, 1);
		if (roundState.ScoredInTopArea)
			DataCenter.Instance.RequestCompleteTask(TaskType.InBallHigh, 1);
		if (IsGoalIn)
			DataCenter.Instance.RequestCompleteTask(TaskType.InBallPost, 1);
	}

	void EndRound(RoundFinishedMsg round)
	{
		if (IsWorthReplay(round.RoundRet.IsGoal) && !Game.IsBeginner && Game.Session.ReplayCount < MaxReplays)
			StartReplay();
		else
			ViewManager.Instance.SwitchView(ViewID.RoundResultView);
	}

	bool IsWorthReplay(bool goalScored)
	{
		if (!oppPlayer!.IsRobot)
			return false;
		if (!IsMine)
			return !goalScored && ball!.CollideHand;
		return goalScored && (ball!.BallIntersetPlayerVolume
			|| !string.IsNullOrEmpty(ball.CollideTecArea) && ball.CollideTecArea is not ("col_trigger_Left" or "col_trigger_Right"));
	}

	// Replay

	void StartReplay()
	{
		ShowGoalFireworks(false);
		Game.Session.ReplayCount++;
		logo = ResourceManager.Instance.Load<Node>("GamePlay/GameLogoAni")?.Copy(ViewManager.Instance.MainCanvas);
		if (keeper.Node.Get<PlayerHeadMaskBallSetting>() is { } hair)
			hair.ResetKeeperHair();
		After(ReplayLogo.Duration, () =>
		{
			// Close the pause menu before the replay starts, because its "Give up" button wouldn't work. During a replay, the client sends no match
			// messages to the server.
			ViewManager.Instance.CloseWindow(Win_MatchMenu.Id);
			roundState.Replaying = true;
			RegisterTimer(MaxReplayTime, EndReplay);
			Frames.ReplayPreRoundResult();
			StartReplayCamera();
			logo?.Get<ReplayLogo>()?.Leave();
			ViewManager.Instance.DestroyWidget(WidgetID.GW_Emotion);
		});
	}

	void ShowReplay(bool show)
	{
		if (replayIndicatorText?.Node.Parent is { } indicator)
			indicator.Active = show;
		if (replayStopButton != null)
			replayStopButton.Node.Active = show;
	}

	void StartReplayCamera()
	{
		ShowReplay(true);
		foreach (var part in new[] { replayIndicatorText?.Node.Parent, replayStopButton?.Node })
			foreach (var node in part?.Tree() ?? [])
				node.Layer = Layers.ReplayInditor;
		if (replayIndicatorText != null)
			replayIndicatorText.Value = TextManager.Instance[Texts.Replay];
		if (Canvas.Main is { } mainCanvas)
			mainCanvas.OnlyLayer = Layers.ReplayInditor;
	}

	void StopReplayCamera()
	{
		ShowReplay(false);
		Cameras.StopReplayCamera();
		if (Canvas.Main is { } mainCanvas)
			mainCanvas.OnlyLayer = null;
		if (!IsCareer && !Tutorial.Running && !Constants.LocalTest && !ViewManager.Instance.IsWidgetShow(WidgetID.GW_Emotion))
			ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
	}

	IEnumerator JumpReplay()
	{
		Frames.FrameSpeed = Frames.GetPreRoundMaxFrameId();
		yield return null;
		yield return null;
	}

	void EndReplay()
	{
		Frames.FrameSpeed = 1;
		if (!roundState.Replaying)
			return;
		roundState.Replaying = false;
		After(PauseAfterReplay, () =>
		{
			Frames.FrameSpeed = 1;
			Cameras.StopReplayCamera();
			if (Constants.LocalTest)
				return;
			Frames.EndReplay();
			SimpleLog.Instance.WriteRoundBuffer();
			ViewManager.Instance.SwitchView(ViewID.RoundResultView, VC_RoundResult.AfterReplay);
		});
	}

	/// <summary>
	/// Highlights the area of the goal where the ball went in, such as a corner, and records it for tasks that ask for goals in this area.
	/// </summary>
	public void PlayerTecAreaEffect()
	{
		var (effect, area) = ball!.CollideTecArea switch
		{
			"col_trigger_Left" => (EffectID.GoalLeftRegion, TecArea.Left),
			"col_trigger_LeftTop" => (EffectID.GoalTopLeftRegion, TecArea.LeftTop),
			"col_trigger_Top" => (EffectID.GoalUpRegion, TecArea.Top),
			"col_trigger_RightTop" => (EffectID.GoalTopRightRegion, TecArea.RightTop),
			"col_trigger_Right" or "col_trigger_AdCollider" => (EffectID.GoalRightRegion, TecArea.Right),
			_ => default,
		};
		if (effect == default || !goal!.IsStandardGoal)
			return;

		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGoalAwardRegion) is { } marker)
			Effects.Instance.Play(roundState.AreaGlow = effect, marker.Position, goal!.Net!.Scale.X, marker.Rotation, false);
		if (area == TecArea.Top)
			roundState.ScoredInTopArea = true;
		else
			roundState.ScoredInSideArea = true;
	}
}
