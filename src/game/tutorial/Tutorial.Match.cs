using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Starts the tutorial match, in which new players learn to shoot and to keep, and cleans up after it.
static partial class Tutorial
{
	/// <summary>The numbers of the tutorial's exercises, in their order. Exercises 2 and 5 no longer exist.</summary>
	static readonly int[] exercises = [1, 3, 4, 6, 7];

	public static int LastExercise => exercises[^1];

	/// <summary>
	/// Whether the tutorial shows a button to leave it: if the player has started it again from the help window, or if a previous player has
	/// completed it on this device.
	/// </summary>
	public static bool CanLeave => Game.Instance.TutorialState == TutorialState.Again || Running && Archive.TutorialWasCompleted;

	/// <summary>Whether the player left the tutorial before its last exercise. If they start the tutorial again, it continues there.</summary>
	public static bool IsUnfinished => Archive.GetGuideRound() is > 0 and var reachedExercise && reachedExercise < LastExercise;

	public static bool Running => Game.Instance.GameType == GAME_TYPE.GAME_GUID;

	/// <summary>Whether the player is on the pitch in the tutorial or a practice match, where texts must not cover the ball.</summary>
	public static bool OnPitch => Game.Instance.IsBeginner && ViewManager.Instance.CurrentViewID == ViewID.GameView7;

	/// <param name="replay">
	/// Whether the player has started the tutorial from the help window. A completed tutorial then begins with its first exercise again, and
	/// an unfinished one continues
	/// </param>
	public static void Begin(bool replay = false)
	{
		if (Player.GetMyPlayer() is not { } me || Player.GetOppPlayer() is not { } opponent)
			return;
		Game.Instance.StartBeginerTutorial(replay ? TutorialState.Again : TutorialState.First);
		var reachedExercise = replay && !IsUnfinished ? 0 : Archive.GetGuideRound();
		(ViewOperateGuidBase.Round, ViewOperateGuidBase.guidRound) = (exercises.FirstOrDefault(p => p >= reachedExercise, exercises[^1]), 0);
		// Remove the cached view of the match, because each exercise adds its own hints to it.
		ViewManager.Instance.RemoveNeedCacheView(ViewID.GameView7);

		me.Node.Active = true;
		Game.Instance.BeginMatch(new());
		DataCenter.Instance.ResetMatchState();
		DataCenter.Instance.SetOpponent(new() { BasicData = new PlayerData { IsRobot = true, RobotGrade = 1 } });
		opponent.ChangeModel(EntityGenerator.Instance.GuideOppPlayer(), false);
		opponent.GetModel().SetShown(true);
		HeadSculpture.Instance?.CaptureMyPlayerHead();
		me.RecalBaseAbilities();
		opponent.RecalBaseAbilities();
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		ViewManager.Instance.SwitchView(ViewID.CourtPreview);
	}

	/// <summary>Ends the tutorial match, including its timers, its pause and its buttons. The caller has to open the next view.</summary>
	public static void End()
	{
		GuideSever.Instance.CancelTimers();
		Game.Instance.EndMatch();
		if (Application.Instance.Live() is { } application)
			application.ApplicationState = ApplicationState.Running;
		Ball.GetBall()?.ResetBallState();
		Connection.Instance.ResetTimeoutCheck();
		foreach (var widget in (ReadOnlySpan<string>)[WidgetID.GW_GuidStart, WidgetID.GW_QuitGuid, WidgetID.ScoreBoard])
			ViewManager.Instance.DestroyWidget(widget);
		StopPracticeMatch();
		if (Game.Instance.IsBeginner)
			Game.Instance.StopBeginerTutorial();
	}
}
