using System.Collections;

namespace ZT4.Client;

// The practice match, which is a complete match with hints, against a weak robot and without a stake.
static partial class Tutorial
{
	/// <summary>The stadium and the game type that the player had selected before the practice match.</summary>
	static (uint Stadium, GAME_TYPE Type) previousSelection;

	public static bool IsPracticeMatch => Game.Instance.TutorialState == TutorialState.Practice;

	public static void StartPracticeMatch()
	{
		previousSelection = (StadiumManager.Instance.SelectedStadiumId, Game.Instance.CurrSelectGameType);
		// Select the first stadium, because the player can't choose any other in the practice match.
		StadiumManager.Instance.SetSelectedStadiumId(1);
		Game.Instance.StartBeginerTutorial(TutorialState.Practice);
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		// Remove the cached view of the match, because each round adds its own hints to it.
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
		MonoHelper.StartRoutine(ReturnToSelectedScene());
	}

	static IEnumerator ReturnToSelectedScene()
	{
		yield return ViewManager.Instance.SwitchToChosenScene();
		GameSceneManager.Instance.ActiveFlag(Constants.ArtSceneName.Contains("Art"));
	}
}
