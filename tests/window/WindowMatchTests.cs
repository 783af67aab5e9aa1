/*
 * Plays a whole match with mouse and keyboard, restarts the game and checks that the result was
 * kept. PlayOn is called until the result window shows, and it calls Act in frames where the
 * player may move. Act counts the swipes that worked in shots and dives, and these counts choose
 * the direction of the next swipe.
 */
using Desktop;
using Engine;
using ZT4.Client;

namespace Tests;

[Collection(nameof(WindowMatchTests))]
public sealed class WindowMatchTests : IDisposable
{
	/// <summary>The logic frame in which the countdown ends and the shot is taken automatically.</summary>
	const int TimeUp = 300;

	/// <summary>The coins for a win in the first stadium, which has no entry fee.</summary>
	const int Prize = 500;

	/// <summary>How many shots are aimed at the goal. Later ones go wide, because sudden death could otherwise continue forever.</summary>
	const int AimedShots = 4;

	readonly WindowUnderTest game = new("window") { SavesAllScreenshots = true };
	int shots, dives;

	public void Dispose() => game.Dispose();

	[Fact]
	public void Progress_from_a_completed_match_is_kept_after_restarting_the_game()
	{
		game.Start();
		game.SaveScreenshot("start", settle: false);
		game.ToNameWindow();
		TypeName();
		game.ToHub();
		ClickOnAnotherWindow();
		game.SaveScreenshot("hub");
		Assert.Equal(ViewID.MainView, game.Report.View);
		var before = game.ReadProgress();
		Assert.Equal("Anabel", before.Name);

		game.StartMatch();
		game.SaveScreenshot("search");
		game.Until(() => game.Report.Round != null, "the first round");
		SwitchToAnotherWindow();
		while (!game.Shows("Win_Lose(Clone)"))
			PlayOn();
		// The countdown shoots by itself, so a match could end even if no swipe worked.
		Assert.True(shots > 0 && dives > 0, $"The swipes caused {shots} shots and {dives} dives. {game.Program.Diagnostics}");
		game.WaitForWidget("BackButton");
		game.SaveScreenshot("end");
		var won = game.Shows("WinWord");
		// With 250 coins before, a win must give 750 and a defeat must leave 250.
		var coins = won ? $"{int.Parse(before.Coins!) + Prize}" : before.Coins;
		game.Resize(1024, 768);
		game.ToHub();
		if (won)
			game.ContinueUntil(() => game.TextOf("CoinCount") == coins, "the match reward");
		game.SaveScreenshot("hub-after-the-match");
		game.Close();

		game.Start();
		game.ToHub();
		game.SaveScreenshot("hub-after-a-restart");
		var after = game.ReadProgress();
		// The fans must have changed if the match was won, and must be the same if not.
		Assert.Equal((before.Name, coins, won, "14"), (after.Name, after.Coins, after.Fans != before.Fans, after.Energy));
		game.Close();
		Nothing.In(game.Errors);
		Assert.Single(game.Program.Log, line => line.Contains("No sound device"));
	}

	void TypeName()
	{
		// The click and the keys arrive in one frame, so this checks that no key is lost while the
		// field gets the focus. BackSpace removes the x, which leaves "Anabel".
		game.IsVerySlow = true;
		game.Click(game.WaitForWidget("NameFiled"), nextCommands: "key --delay 0 A n x BackSpace a b e l");
		game.IsVerySlow = false;
		game.Until(() => game.ShowsText("Anabel"), "the typed name");
		game.Screen.RunCommands("key shift+Home ctrl+x");
		game.Until(() => !game.ShowsText("Anabel"), "the name cut out");
		game.Screen.RunCommands("key ctrl+v");
		game.Until(() => game.ShowsText("Anabel"), "the name pasted");
		game.SaveScreenshot("name");
		game.Click("EnsureButton");
	}

	void ClickOnAnotherWindow()
	{
		var play = game.WaitForWidget("MatchButton");
		// Cover takes screen positions, but the button's are relative to the window, which Start
		// moved to 40, 30. The button's position is therefore 100 pixels right of the square's
		// left edge and 90 below its top, and the click hits the other window.
		game.Screen.Cover(play.X - 60, play.Y - 60, 200, () => game.Click(play));
	}

	/// <summary>Hides the game for a moment, so that it loses the focus, and continues the match from its pause menu.</summary>
	void SwitchToAnotherWindow()
	{
		var window = game.Screen.Windows(Device.ProductName).Single();
		game.Screen.RunCommands($"windowunmap --sync {window} windowmap --sync {window}");
		game.WaitForWidget("GoOnButton");
		game.SaveScreenshot("paused");
		game.Screen.RunCommands($"windowfocus --sync {window}");
		game.Click("GoOnButton");
		game.Until(() => !game.Shows("GoOnButton"), "the match");
	}

	/// <summary>Plays a round, or waits for the next view.</summary>
	void PlayOn()
	{
		var view = game.Report.View;
		game.Until(() =>
		{
			// Checked in every frame, so a swipe without effect is tried again.
			if (game.Report.Round is { MayAct: true, Frame: > 40 } round)
				Act(round);
			else if (game.Shows("VS"))
				game.SaveScreenshot("versus");
			else if (view == game.Report.View && screenshotNames.TryGetValue(view, out var name))
				game.SaveScreenshot(name);
			return game.Report.View != view || game.Shows("Win_Lose(Clone)");
		}, $"the end of {view}");
	}

	static readonly Dictionary<string, string> screenshotNames = new()
	{
		[ViewID.CourtPreview] = "fly-over",
		[ViewID.RoundResultView] = "round-result",
		[ViewID.ResultView] = "result",
	};

	void Act(WindowReport.Play round)
	{
		game.SaveScreenshot(round.Shoots ? "shooting" : "keeping", settle: false);
		// The sum of shots and dives gives right for 0 and 1, left for 2 and 3, then right again.
		var side = (shots + dives) % 4 < 2 ? 1 : -1;
		game.IsVerySlow = round.Shoots && shots == 0;
		// Swipe takes a distance, so the ball's position is subtracted from the target. The first
		// four shots aim at x = 760 or 520, later ones at 1140 or 140.
		if (round.Shoots)
			game.Swipe(round.BallX, round.BallY, 640 + side * (shots < AimedShots ? 120 : 500) - round.BallX, 300);
		else
			game.Swipe(640, 420, side * 200, 120);
		game.IsVerySlow = false;
		// If the player may still act, or the round is gone, the swipe isn't counted.
		if (game.Report.Round is not { MayAct: false } after)
			return;
		// From frame 300 on, the countdown may have taken the shot, so only earlier ones count as
		// swiped.
		if (!round.Shoots)
			dives++;
		else if (after.Frame < TimeUp)
			shots++;
	}
}
