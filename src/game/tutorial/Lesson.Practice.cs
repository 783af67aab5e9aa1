using System.Collections;

namespace ZT4.Client;

// A whole match with hints, against a weak robot and with nothing at stake.
static partial class Lesson
{
	/// <summary>What was chosen for real matches.</summary>
	static (uint Stadium, GAME_TYPE Type) previousSelection;

	public static bool IsPracticeMatch => Game.Instance.Lesson == LessonState.Practice;

	public static void StartPracticeMatch()
	{
		previousSelection = (StadiumManager.Instance.SelectedStadiumId, Game.Instance.CurrSelectGameType);
		// The first stadium is the only one that can be chosen: the row has to stand there.
		StadiumManager.Instance.SetSelectedStadiumId(1);
		Game.Instance.StartBeginerTutorial(LessonState.Practice);
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		// Each round has guides of its own in this view.
		ViewManager.Instance.RemoveNeedCacheView(ViewID.GameView7);
		ViewManager.Instance.SwitchView(ViewID.StadiumsView);
	}

	public static void StopPracticeMatch()
	{
		if (!IsPracticeMatch)
			return;
		StadiumManager.Instance.SetSelectedStadiumId(previousSelection.Stadium);
		Game.Instance.CurrSelectGameType = previousSelection.Type;
		Game.Instance.StopBeginerTutorial();
		MonoHelper.StartRoutine(ReturnToChosen());
	}

	static IEnumerator ReturnToChosen()
	{
		yield return ViewManager.Instance.SwitchToChosenScene();
		GameSceneManager.Instance.ActiveFlag(Constants.ArtSceneName.Contains("Art"));
	}
}
