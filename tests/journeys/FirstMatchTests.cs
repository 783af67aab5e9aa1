using System.Globalization;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Plays from the first start until the player has won and lost a match, and saves a screenshot of every view.</summary>
public sealed class FirstMatchTests : IDisposable
{
	/// <summary>Robots are sometimes lucky, so the player may need several matches to see every view.</summary>
	const int MaxMatches = 12;

	readonly GameUnderTest game = new("first-duel");

	/// <summary>The screenshots that are still missing: the name, the condition, and how long the condition must be met, in seconds.</summary>
	readonly List<(string Name, Func<bool> IsShown, double MinSeconds)> missingScreenshots;

	readonly Dictionary<string, double> secondsShown = [];

	public FirstMatchTests() => missingScreenshots =
	[
		("search", () => game.Shows("ChallengeBackButton"), 0.5),
		("versus", () => game.Shows("HomeOrVisitText"), 2),
		("fly-over", () => IsOpen(ViewID.CourtPreview), 1.5),
		("shoot", () => IsInRound(shooting: true), 2.2),
		("flight", () => IsInRound(shooting: true) && Ball.GetBall()!.BallState == BallState.Flying, 0.35),
		("goal", () => ShowsResultText("TXT_Word_Goal"), 0.5),
		("keep", () => IsInRound(shooting: false), 1.8),
		("save", () => ShowsResultText("TXT_Word_GreatSave"), 0.5),
		("replay", () => game.Shows("ReplayIndicator"), 1.5),
		("round-result", () => IsOpen(ViewID.RoundResultView), 2),
		("victory", () => game.Shows("Text_Win"), 1),
	];

	static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	[Fact]
	public void The_progress_from_a_new_players_first_matches_is_kept_after_a_restart()
	{
		Register("Ana");
		for (var match = 0; match < MaxMatches && missingScreenshots.Count > 0; match++)
			PlayMatch(toWin: true);
		Nothing.In(missingScreenshots.Select(m => m.Name));
		Assert.Contains(false, Enumerable.Range(0, MaxMatches).Select(_ => PlayMatch(toWin: false)));
		Nothing.In(game.Errors);

		var progress = ("Ana", Me.CoinCount, Me.Fans);
		game.Restart();
		game.ToHub();
		Assert.Equal(progress, (Me.Nickname, Me.CoinCount, Me.Fans));
	}

	void Register(string name)
	{
		game.Until(() => game.Find("MySlider")?.Get<Slider>()!.Value > 0.5f, "the half-full loading bar");
		game.SaveScreenshot("loading", 0);
		game.Until(() => game.CanTap("NameFiled"), "the name window");
		game.SaveScreenshot("name");
		game.Register(name);
		game.SaveScreenshot("hub");
	}

	/// <summary>Plays a match and returns to the hub, which must show the changes that the result has announced.</summary>
	/// <returns>Whether the player has won</returns>
	bool PlayMatch(bool toWin)
	{
		var (coins, fans) = (Me.CoinCount, Me.Fans);
		game.PlayUntil(() => SaveDueScreenshots() && game.MatchIsOver(), "the end of the match", toWin);
		var won = Game.Instance.WinGame;
		SaveScreenshotOnce(won ? "win" : "lost", 1.8);
		var shownResult = won
			? (Coins: ReadNumber("WinCoinText"), Fans: ReadNumber("WinFansText"))
			: (Coins: ReadNumber("LoseCoinText"), Fans: ReadNumber("LoseFansText"));
		Assert.Equal(won, shownResult.Coins > 0);
		game.LeaveResult();
		if (won)
		{
			SaveScreenshotOnce("coins-fly", 3);
			Assert.InRange(ReadNumber("CoinCount"), Me.CoinCount - shownResult.Coins + 1, Me.CoinCount - 1);
		}
		game.Wait(5);
		Assert.Equal(fans + shownResult.Fans, Me.Fans);
		// The chest for a new level may contain coins, too.
		if (PlayerLevelManager.Instance.Exp > 0)
			Assert.Equal(coins + shownResult.Coins, Me.CoinCount);
		Assert.Equal((int)Me.CoinCount, ReadNumber("CoinCount"));
		game.ToHub();
		return won;
	}

	bool SaveDueScreenshots()
	{
		foreach (var screenshot in missingScreenshots.ToArray())
		{
			var seconds = screenshot.IsShown() ? secondsShown.GetValueOrDefault(screenshot.Name) + game.FrameTime : 0;
			secondsShown[screenshot.Name] = seconds;
			if (seconds >= screenshot.MinSeconds)
			{
				game.SaveScreenshot(screenshot.Name, 0);
				missingScreenshots.Remove(screenshot);
			}
		}
		return true;
	}

	void SaveScreenshotOnce(string screenshotName, double settleTime)
	{
		if (secondsShown.TryAdd(screenshotName, 0))
			game.SaveScreenshot(screenshotName, settleTime);
		else
			game.Wait(settleTime);
	}

	/// <summary>
	/// Returns a number from the screen, or 0 if it isn't visible. The result of a match only shows values that have changed.
	/// </summary>
	int ReadNumber(string name) => game.Find(name)?.Get<Text>() is { } text ? int.Parse(text.DisplayedText, CultureInfo.InvariantCulture) : 0;

	static bool IsOpen(string view) => ViewManager.Instance.CurrentViewID == view;

	static bool IsInRound(bool shooting) =>
		IsOpen(ViewID.GameView7) && !FrameManager.Instance.Replaying && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING == shooting;

	static bool ShowsResultText(string textId) => GoalResultText.GameResult_Text?.GetBelow<Text>()?.DisplayedText == TextManager.Instance[textId];

	public void Dispose() => game.Dispose();
}
