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
	readonly List<(string Name, Func<bool> Shows, double After)> moments;

	readonly Dictionary<string, double> shownFor = [];

	public FirstMatchTests() => moments =
	[
		("search", () => game.Shows("ChallengeBackButton"), 0.5),
		("versus", () => game.Shows("HomeOrVisitText"), 2),
		("fly-over", () => In(ViewID.CourtPreview), 1.5),
		("shoot", () => InRound(shooting: true), 2.2),
		("flight", () => InRound(shooting: true) && Ball.GetBall()!.BallState == BallState.Flying, 0.35),
		("goal", () => ShowsResultText("TXT_Word_Goal"), 0.5),
		("keep", () => InRound(shooting: false), 1.8),
		("save", () => ShowsResultText("TXT_Word_GreatSave"), 0.5),
		("replay", () => game.Shows("ReplayIndicator"), 1.5),
		("round-result", () => In(ViewID.RoundResultView), 2),
		("victory", () => game.Shows("Text_Win"), 1),
	];

	static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	[Fact]
	public void The_progress_from_a_new_players_first_matches_is_kept_after_a_restart()
	{
		Register("Ana");
		for (var match = 0; match < MaxMatches && moments.Count > 0; match++)
			PlayMatch(toWin: true);
		Nothing.In(moments.Select(m => m.Name));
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
		game.PlayUntil(() => TakePictures() && game.MatchIsOver(), "the end of the match", toWin);
		var won = Game.Instance.WinGame;
		TakePictureOnce(won ? "win" : "lost", 1.8);
		var shownResult = won
			? (Coins: Read("WinCoinText"), Fans: Read("WinFansText"))
			: (Coins: Read("LoseCoinText"), Fans: Read("LoseFansText"));
		Assert.Equal(won, shownResult.Coins > 0);
		game.LeaveResult();
		if (won)
		{
			TakePictureOnce("coins-fly", 3);
			Assert.InRange(Read("CoinCount"), Me.CoinCount - shownResult.Coins + 1, Me.CoinCount - 1);
		}
		game.Wait(5);
		Assert.Equal(fans + shownResult.Fans, Me.Fans);
		// The chest for a new level may contain coins, too.
		if (PlayerLevelManager.Instance.Exp > 0)
			Assert.Equal(coins + shownResult.Coins, Me.CoinCount);
		Assert.Equal((int)Me.CoinCount, Read("CoinCount"));
		game.ToHub();
		return won;
	}

	bool TakePictures()
	{
		foreach (var moment in moments.ToArray())
			if ((shownFor[moment.Name] = moment.Shows() ? shownFor.GetValueOrDefault(moment.Name) + game.FrameTime : 0) >= moment.After)
			{
				game.SaveScreenshot(moment.Name, 0);
				moments.Remove(moment);
			}
		return true;
	}

	void TakePictureOnce(string screenshotName, double settleTime)
	{
		if (shownFor.TryAdd(screenshotName, 0))
			game.SaveScreenshot(screenshotName, settleTime);
		else
			game.Wait(settleTime);
	}

	/// <summary>
	/// Returns a number from the screen, or 0 if it isn't visible. The result of a match only shows values that have changed.
	/// </summary>
	int Read(string name) => game.Find(name)?.Get<Text>() is { } text ? int.Parse(text.Shown, CultureInfo.InvariantCulture) : 0;

	static bool In(string view) => ViewManager.Instance.CurrentViewID == view;

	static bool InRound(bool shooting) =>
		In(ViewID.GameView7) && !FrameManager.Instance.Replaying && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING == shooting;

	static bool ShowsResultText(string textId) => GoalResultText.GameResult_Text?.GetBelow<Text>()?.Shown == TextManager.Instance[textId];

	public void Dispose() => game.Dispose();
}
