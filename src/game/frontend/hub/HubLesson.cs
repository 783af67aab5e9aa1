/*
 * Decides on opening whether the player still needs the lesson, and if so hides the hub and leads
 * into it. The steps run in a fixed order: a short blocked pause, the welcome text, the game mode
 * with a loading widget, then the lesson.
 */
using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Where a newcomer's lesson begins.</summary>
public sealed class HubLesson : HubPart
{
	/// <summary>Seconds in which he sees the stadium, and in which the lesson loads.</summary>
	const float WelcomeDelay = 0.5f, LoadTime = 1;

	/// <summary>Before the lesson there is nothing but the stadium.</summary>
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (Archive.GetGuidLevel() == GuidLevel.MatchGuide)
			if (PlayerLevelManager.Instance is { Level: > 1 } or { Exp: > 0 })
				Archive.SetGuidLevel(GuidLevel.Over);
			else if (HubGuide.SkipsLesson)
				Archive.SetGuidLevel(GuidLevel.GetDiamond);
			else
				ShowGuideMatch();
		// Read the level again, because the branches above may have moved it on. Opening the hub
		// after that restores its opacity and the character.
		var lesson = Archive.GetGuidLevel() == GuidLevel.MatchGuide;
		Hub.Node.GetOrAdd<CanvasGroup>().Alpha = lesson ? 0 : 1;
		if (myPlayer != null)
			myPlayer.Node.Active = !lesson;
	}

	void ShowGuideMatch()
	{
		Hub.BeginGuide();
		// This window stays open during the welcome pause, and ShowMatchGuide has to close it
		// before the text appears.
		ViewManager.Instance.OpenWindow(WindowID.Win_EmptyBlock);
		StartRoutine(ShowMatchGuide());
	}

	IEnumerator ShowMatchGuide()
	{
		yield return Wait.Seconds(WelcomeDelay);
		ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
		Lesson.Say([TextManager.Instance.Fill(Texts.WelcomeToTraining, Me.Nickname)], () =>
		{
			Game.Instance.Enter(GAME_TYPE.GAME_GUID);
			ViewManager.Instance.ShowWidget(WidgetID.GW_ShowLoading);
			RegisterTimer(LoadTime, () =>
			{
				ViewManager.Instance.DestroyWidget(WidgetID.GW_ShowLoading);
				Lesson.Begin();
			});
		});
	}
}
