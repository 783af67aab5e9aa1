using System.Diagnostics;
using Desktop;
using ZT4.Client;

namespace Tests;

/// <summary>The steps of <see cref="PlayerSteps"/> in a real window, controlled with the mouse.</summary>
static class WindowNavigation
{
	/// <summary>Closes all windows that appear until a condition is met.</summary>
	public static void ContinueUntil(this WindowUnderTest game, Func<bool> condition, string expected) => game.Until(() =>
	{
		if (condition())
			return true;
		if (game.FindNextButton() is not { } nextButton)
			return false;
		if (game.SavesAllScreenshots)
			game.SaveScreenshot(
				game.Report.Widgets.LastOrDefault(w => w.Name.StartsWith("Win_"))?.Name.Replace("(Clone)", "") ?? nextButton.Name);
		// The game may have changed while the screenshot was saved, so look for the button again.
		if (game.FindNextButton() is { } currentButton)
			game.ClickUntilHidden(currentButton);
		return false;
	}, expected);

	/// <summary>
	/// Clicks a button and waits until it disappears, because a second click could hit the widget behind it. The tutorial's button stays for
	/// the next page.
	/// </summary>
	static void ClickUntilHidden(this WindowUnderTest game, WindowReport.Widget button)
	{
		game.Click(button);
		var watch = Stopwatch.StartNew();
		for (var frame = 0;
			button.Name != "GuideButton" && game.CanClick(button.Name) && (frame < 20 || watch.Elapsed.TotalSeconds < 4);
			frame++)
			game.NextFrame();
	}

	static WindowReport.Widget? FindNextButton(this WindowUnderTest game) =>
		PlayerSteps.ContinueButtons.Select(game.FindClickable).FirstOrDefault(w => w != null) ?? game.Report.Finger;

	public static void ToHub(this WindowUnderTest game) => game.ContinueUntil(() => game.CanClick("MatchButton"), "the hub");

	public static void ToNameWindow(this WindowUnderTest game) => game.ContinueUntil(() => game.CanClick("NameFiled"), "the name window");

	/// <summary>Clicks Play until the search starts. A pop-up in the hub may intercept the first click.</summary>
	public static void StartMatch(this WindowUnderTest game) => game.ContinueUntil(() =>
	{
		if (game.FindClickable("MatchButton") is { } playButton)
			game.Click(playButton);
		return game.Report.View != ViewID.MainView;
	}, "the search for an opponent");

	/// <summary>Reads the player's name, coins, fans and energy from the hub.</summary>
	public static (string? Name, string? Coins, string? Fans, string? Energy) ReadProgress(this WindowUnderTest game) =>
		(game.TextOf("PlayerNameText"), game.TextOf("CoinCount"), game.TextOf("FansCount"), game.TextOf("HealthPoint"));
}
