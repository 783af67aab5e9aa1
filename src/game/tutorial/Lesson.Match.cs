using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The match in which a new player learns to shoot and to keep. It begins and ends here, whatever ends it.
static partial class Lesson
{
	/// <summary>The practices in their order; two have been dropped.</summary>
	static readonly int[] exercises = [1, 3, 4, 6, 7];

	public static int LastExercise => exercises[^1];

	/// <summary>By a key on the screen. Who is new to the game has none.</summary>
	public static bool CanLeave => Game.Instance.Lesson == LessonState.Again || Running && Archive.LessonWasCompleted;

	/// <summary>Whether the player left the lesson before its last practice. Starting it again then continues there.</summary>
	public static bool IsUnfinished => Archive.GetGuideRound() is > 0 and var reached && reached < LastExercise;

	public static bool Running => Game.Instance.GameType == GAME_TYPE.GAME_GUID;

	/// <summary>Somebody is taught in a match, and has to see the pitch while he reads.</summary>
	public static bool OnPitch => Game.Instance.IsBeginner && ViewManager.Instance.CurrentViewID == ViewID.GameView7;

	/// <param name="replay">Started from the help window. Begins with the first practice, unless the lesson is unfinished</param>
	public static void Begin(bool replay = false)
	{
		if (Player.GetMyPlayer() is not { } me || Player.GetOppPlayer() is not { } opponent)
			return;
		Game.Instance.StartBeginerTutorial(replay ? LessonState.Again : LessonState.First);
		var reached = replay && !IsUnfinished ? 0 : Archive.GetGuideRound();
		(ViewOperateGuidBase.Round, ViewOperateGuidBase.guidRound) = (exercises.FirstOrDefault(p => p >= reached, exercises[^1]), 0);
		// Each practice has a guide of its own in this view.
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

	/// <summary>Leaves no trace of the lesson in what follows. It opens no view.</summary>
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
