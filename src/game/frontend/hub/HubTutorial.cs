using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Starts the tutorial match of a new player.</summary>
public sealed class HubTutorial : HubPart
{
	/// <summary>How long a new player sees the stadium before the welcome text appears, in seconds.</summary>
	const float WelcomeDelay = 0.5f;

	/// <summary>How long the loading screen before the tutorial match is visible, in seconds.</summary>
	const float LoadTime = 1;

	/// <summary>For new players, hides the hub and starts the tutorial match.</summary>
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (Archive.GetGuidLevel() == GuidLevel.MatchGuide)
			if (PlayerLevelManager.Instance is { Level: > 1 } or { Exp: > 0 })
				Archive.SetGuidLevel(GuidLevel.Over);
			else if (HubGuide.SkipsTutorial)
				Archive.SetGuidLevel(GuidLevel.GetDiamond);
			else
				ShowGuideMatch();
		var isTutorial = Archive.GetGuidLevel() == GuidLevel.MatchGuide;
		Hub.Node.GetOrAdd<CanvasGroup>().Alpha = isTutorial ? 0 : 1;
		if (myPlayer != null)
			myPlayer.Node.Active = !isTutorial;
	}

	void ShowGuideMatch()
	{
		Hub.BeginGuide();
		ViewManager.Instance.OpenWindow(WindowID.Win_EmptyBlock);
		StartRoutine(ShowMatchGuide());
	}

	IEnumerator ShowMatchGuide()
	{
		yield return Wait.Seconds(WelcomeDelay);
		ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
		Tutorial.Say([TextManager.Instance.Fill(Texts.WelcomeToTraining, Me.Nickname)], () =>
		{
			Game.Instance.Enter(GAME_TYPE.GAME_GUID);
			ViewManager.Instance.ShowWidget(WidgetID.GW_ShowLoading);
			RegisterTimer(LoadTime, () =>
			{
				ViewManager.Instance.DestroyWidget(WidgetID.GW_ShowLoading);
				Tutorial.Begin();
			});
		});
	}
}
