/*
 * Looks up the view being opened in a fixed table and hands the template paths listed there to
 * Assets.Preload. SwitchView triggers this just before it loads the view, whereas OpenView
 * doesn't.
 */
using Engine;

namespace ZT4.Client;

// Preloads the UI templates that the player will probably need next.
partial class ViewManager
{
	/// <summary>
	/// Keyed by the view that is opening; a view without an entry preloads nothing. Unlike
	/// globalwidgetPath, vcBasePath has no trailing slash, so its entries add one.
	/// </summary>
	static readonly Dictionary<string, string[]> nextTemplates = new()
	{
		[ViewID.LoadView] = [GetViewPath(ViewID.MainView), GetViewPath(ViewID.MatchView)],
		[ViewID.MainView] = [GetViewPath(ViewID.MatchView), GetWidgetPath(WidgetID.ScoreBoard), vcBasePath + "/CoinAni"],
		[ViewID.MatchView] =
		[
			GetViewPath(ViewID.CourtPreview), GetWidgetPath(WidgetID.GW_Emotion), GetViewPath(ViewID.RoundPreviewView),
			GetViewPath(ViewID.GameView7), vcBasePath + "/VC_SkillButton",
			GetViewPath(ViewID.RoundResultView), GetWidgetPath("GameResult_Text"), GetWidgetPath("GameResult_TextSad"),
			GetViewPath(ViewID.ResultView), GetWindowPath(WindowID.Win_Lose),
		],
	};

	static string GetViewPath(string id) => ViewIdToViewPrefabPath(id);

	static string GetWidgetPath(string id) => globalwidgetPath + id;

	static string GetWindowPath(string id) => "UIPrefab/Window/" + id;

	static void PreloadNext(string viewId)
	{
		if (nextTemplates.TryGetValue(viewId, out var templates))
			Assets.Preload(templates);
	}
}
