using System.Diagnostics;
using Desktop;
using ZT4.Client;

namespace Tests;

/// <summary>The steps of <see cref="PlayerSteps"/> in a real window, controlled with the mouse.</summary>
static class WindowNavigation
{
	/// <summary>Closes all windows that appear until a condition is met.</summary>
	public static void GoOn(this WindowUnderTest game, Func<bool> until, string what) => game.Until(() =>
	{
		if (until())
			return true;
		if (game.FindNextButton() is not { } way)
			return false;
		if (game.SavesAllScreenshots)
			game.SaveScreenshot(game.Report.Widgets.LastOrDefault(w => w.Name.StartsWith("Win_"))?.Name.Replace("(Clone)", "") ?? way.Name);
		// The game may have changed while the screenshot was saved, so look for the button again.
		if (game.FindNextButton() is { } still)
			game.Answer(still);
		return false;
	}, what);

	/// <summary>
	/// Clicks a button and waits until it disappears, because a second click could hit the widget behind it. The tutorial's button stays for
	/// the next page.
	/// </summary>
	static void Answer(this WindowUnderTest game, WindowReport.Widget key)
	{
		game.Click(key);
		var watch = Stopwatch.StartNew();
		for (var frame = 0; key.Name != "GuideButton" && game.CanClick(key.Name) && (frame < 20 || watch.Elapsed.TotalSeconds < 4); frame++)
			game.NextFrame();
	}

	static WindowReport.Widget? FindNextButton(this WindowUnderTest game) =>
		PlayerSteps.ContinueButtons.Select(game.FindClickable).FirstOrDefault(w => w != null) ?? game.Report.Finger;

	public static void ToHub(this WindowUnderTest game) => game.GoOn(() => game.CanClick("MatchButton"), "the hub");

	public static void ToNameWindow(this WindowUnderTest game) => game.GoOn(() => game.CanClick("NameFiled"), "the name window");

	/// <summary>Clicks Play until the search starts. A pop-up in the hub may intercept the first click.</summary>
	public static void StartMatch(this WindowUnderTest game) => game.GoOn(() =>
	{
		if (game.FindClickable("MatchButton") is { } play)
			game.Click(play);
		return game.Report.View != ViewID.MainView;
	}, "the search for an opponent");

	/// <summary>Reads the player's name, coins, fans and energy from the hub.</summary>
	public static (string? Name, string? Coins, string? Fans, string? Energy) ReadProgress(this WindowUnderTest game) =>
		(game.TextOf("PlayerNameText"), game.TextOf("CoinCount"), game.TextOf("FansCount"), game.TextOf("HealthPoint"));
}
