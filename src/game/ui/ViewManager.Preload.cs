using Engine;

namespace ZT4.Client;

// Preloads the UI templates that the player will probably need next.
partial class ViewManager
{
	static readonly Dictionary<string, string[]> next = new()
	{
		[ViewID.LoadView] = [View(ViewID.MainView), View(ViewID.MatchView)],
		[ViewID.MainView] = [View(ViewID.MatchView), Widget(WidgetID.ScoreBoard), vcBasePath + "/CoinAni"],
		[ViewID.MatchView] =
		[
			View(ViewID.CourtPreview), Widget(WidgetID.GW_Emotion), View(ViewID.RoundPreviewView), View(ViewID.GameView7),
			vcBasePath + "/VC_SkillButton", View(ViewID.RoundResultView), Widget("GameResult_Text"), Widget("GameResult_TextSad"),
			View(ViewID.ResultView), Window(WindowID.Win_Lose),
		],
	};

	static string View(string id) => ViewIdToViewPrefabPath(id);

	static string Widget(string id) => globalwidgetPath + id;

	static string Window(string id) => "UIPrefab/Window/" + id;

	static void Prepare(string viewId)
	{
		if (next.TryGetValue(viewId, out var templates))
			Assets.Preload(templates);
	}
}
