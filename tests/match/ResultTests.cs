/*
 * Checks the result screen after a match: the prize and its doubling, level and stadium
 * announcements, advice, refunds and what happens when the next match starts. Some tests play a
 * real match through PlayMatch or PlayUntil. Others skip it by calling BeginMatch with a prepared
 * outcome and then opening Win_Lose directly. Client and server keep their own data about the
 * player, so tests change the server's copy with ChangePlayer or OnServer and then restart, wait,
 * or set the client's copy too.
 */
using System.Globalization;
using System.Numerics;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public sealed class ResultTests : IDisposable
{
	/// <summary>
	/// xUnit creates a new instance of this class for each test case, so no two cases share a game.
	/// </summary>
	readonly GameUnderTest game = new("result");

	public ResultTests() => Chance.Seed(1);

	public void Dispose() => game.Dispose();

	static PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	[Fact]
	public void The_match_result_shows_how_many_coins_were_won_or_lost()
	{
		game.Register("Ana");
		// Choose a player who isn't close to the next level, because the reward for a new level would also contain coins.
		ChangePlayer(player => (player.Stadium, player.StadiumShown, player.Fans, player.Coins, player.Level) = (2, 2, 500, 5000, 20));
		// ChangePlayer only pushes energy and coins to the client. The restart makes it load the
		// stadium, fans and level as well.
		game.Restart();
		game.ToHub();

		var coins = Me.CoinCount;
		// PlayMatch can end in a defeat even if a win is wanted. Each defeat is checked as well,
		// and then the loop tries again with a new starting value for the coins.
		while (!PlayMatch(toWin: true))
		{
			// The number on the screen has a sign. If the defeat costs 20 coins, the text must say
			// -20 for this sum to be right.
			Assert.Equal(coins + ReadNumber("LoseCoinText"), Me.CoinCount);
			game.LeaveResult();
			game.ToHub();
			coins = Me.CoinCount;
		}
		var wonCoins = ReadNumber("WinCoinText");
		Assert.True(wonCoins > 0);
		Assert.Equal(coins + wonCoins, Me.CoinCount);

		// A tutorial finger points to the free offer to double the prize.
		Assert.Same(game.Find("LastPrize"), ViewManager.Instance.TryGetWindow<FingerGuide>()?.Target);
		game.Tap("AdsButton");
		game.Until(() => ReadNumber("WinCoinText") == 2 * wonCoins && !game.Shows("AdsButton"), "the doubled prize", 5);
		game.SaveScreenshot("doubled", 0);
		Assert.True(game.CanTap("AgainButton"));
		// The doubled prize replaces the first one. After winning 100 coins, the player must own
		// 200 more than before the match, not 300.
		Assert.Equal(coins + 2 * wonCoins, Me.CoinCount);
		game.LeaveResult();
		game.ToHub();

		ChangePlayer(player => player.Energy = 0);
		// The change is made on the server, so the client only knows about it after the pushed
		// update arrives.
		game.Until(() => Me.Energy == 0, "the energy to run out");
		coins = Me.CoinCount;
		// Without energy, this button first opens a window instead of a match. The player can
		// still return to the hub and play, but not for coins.
		game.Tap("MatchButton");
		game.Until(() => game.Shows("Win_Energy(Clone)"), "the window about missing energy");
		game.ToHub();
		var hasWon = PlayMatch(toWin: false);
		game.SaveScreenshot("without-energy");
		// The match can end either way. A win must show the label about the missing prize, and a
		// defeat must not cost anything.
		Assert.True(hasWon ? game.Shows("Text_NoPrize") : ReadNumber("LoseCoinText") == 0);
		Assert.Equal(coins, Me.CoinCount);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_match_result_offers_to_double_the_prize_with_an_ad_ticket()
	{
		game.Register("Ana");
		ChangePlayer(player => player.SpecialTickets[(int)SpecialAdTicketType.MatchWin] = -1);
		game.Restart();
		game.ToHub();
		Archive.SetFirstAfterMatchAdsReward();
		Game.Instance.BeginMatch(new() { Won = true });
		// The first three arguments are the changes in fans, coins and league points: here 70, 450
		// and 12.
		Win_Lose.Open(70, 450, 12, 0);

		game.Until(() => game.CanTap("RemoveAdsButton(Clone)"), "the button for the ticket");
		game.SaveScreenshot("ticket");
		Assert.Equal((string)TextManager.Instance[Texts.DoubleReward], game.Find("RemoveAdsButton(Clone)")!.Get<Text>("DescText")!.Value);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_daily_limit_for_doubling_match_prizes_resets_at_midnight()
	{
		game.Register("Ana");
		// The number in the key is the same ad ID that is passed to GetAdsNextResetTime below. Ten
		// videos use up the daily limit.
		ChangePlayer(player => player.Today.Counts["ad 3"] = 10);
		game.Restart();
		game.ToHub();
		Archive.SetFirstAfterMatchAdsReward();
		((ServerClock)Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(AdsManager.Instance.GetAdsNextResetTime(3) - 15));
		Game.Instance.BeginMatch(new() { Won = true });
		Win_Lose.Open(70, 450, 12, 0);

		bool CanDouble() => game.Find("AdsButton")!.Get<Button>()!.Interactable;
		game.Until(() => game.Shows("AdsButton"), "the offer");
		game.SaveScreenshot("used-up", 2);
		Assert.False(CanDouble());
		// The clock was set to 15 seconds before the reset, so midnight passes while the result
		// screen is open. The button must become active without reopening the screen.
		game.Until(CanDouble, "the new day's videos", 40);
		game.SaveScreenshot("new-day", 1);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(0, true, true)]
	[InlineData(1, true, false)]
	[InlineData(0, false, false)]
	public void The_match_result_highlights_the_players_level_only_after_a_level_up(int matchesAtLevel, bool countsForLevel, bool isHighlighted)
	{
		PlayerLevelRecord level = new() { Level = 2, CurLvMatchCount = matchesAtLevel };
		game.Register("Ana");
		// If the client already knows this level before the match begins, the same message after
		// it brings no news, so nothing may be highlighted.
		if (!countsForLevel)
			PlayerLevelManager.Instance.ReciveMessage(level);
		Game.Instance.BeginMatch(new() { Won = true });
		// A level counts as new if it has no matches yet. With CurLvMatchCount = 1, the player had
		// already reached level 2 earlier, so the highlight must be missing.
		PlayerLevelManager.Instance.ReciveMessage(level);
		Win_Lose.Open(70, 450, 12, 0);

		game.Until(() => game.CanTap("AgainButton"), "the buttons on the result screen");
		game.SaveScreenshot($"level-{matchesAtLevel}-{countsForLevel}");
		Assert.Equal(($"{TextManager.Instance[Texts.LevelShort]} 2", isHighlighted),
			(game.Find("LevelText")!.Get<Text>()!.Value, game.Shows("Risen")));
	}

	[Fact]
	public void Losing_the_next_match_cancels_the_pending_coin_animation_of_the_previous_win()
	{
		game.Register("Ana");
		Game.Instance.BeginMatch(new() { Won = true });
		Win_Lose.Open(70, 450, 12, 0);
		// Start the next match before the hub can show the coin animation.
		ViewManager.Instance.CloseAllWindow();
		game.PlayUntil(() => FrameManager.Instance.InBattle, "the next match", toWin: false);
		// End the match with the server's message instead of playing it to the end.
		Game.Instance.ReciveMessage(new YouLoseMsg());
		game.Until(() => game.CanTap("BackButton"), "the button to the hub");
		game.LeaveResult();
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		// The first win left 70 fans and 450 coins for the hub to animate. Neither number may
		// survive the defeat.
		Assert.Equal((0, 0), MainView.Instance!.PendingWinnings);
	}

	[Fact]
	public void The_match_result_announces_a_newly_unlocked_stadium()
	{
		game.Register("Ana");
		// Fans are raised on the server first, and FanUnlocks then derives the unlocked stadium
		// from them. Setting the client's number alone wouldn't unlock anything on the server.
		game.OnServer(static (world, me) =>
		{
			me.Player.Fans = 750;
			world.FanUnlocks.Update(me);
		});
		// The result screen calculates with the client's copy, which OnServer doesn't change here.
		Me.Fans = 750;
		Game.Instance.BeginMatch(new() { Won = true });
		Win_Lose.Open(70, 450, 12, 0);

		string RequiredFans() =>
			ViewManager.Instance.TryGetWindow<Win_Lose>()!.Node.FindChildRecursive("NextStadium")!.FindChildRecursive("Fans")!.Get<Text>()!.Value;
		// The screen starts with the fans from before the match: 750 - 70 = 680. This must be read
		// right after opening, because the text changes once the count passes 700.
		Assert.Equal("680 / 700", RequiredFans());
		game.Until(() => game.CanTap("AgainButton"), "the buttons on the result screen");
		game.SaveScreenshot("next-stadium");
		Assert.Equal(TextManager.Instance.Fill(Texts.StadiumUnlocked, 2), RequiredFans());
		game.Tap("AgainButton");
		game.Until(static () => ViewManager.Instance.IsWindowOpen(WindowID.Win_StadiumUpdate), "the celebration before the next match", 5);
	}

	[Theory]
	[InlineData(-20, 0, 0, false)]
	[InlineData(-20, -100, 0, true)]
	[InlineData(0, 0, -3, true)]
	[InlineData(66, 75, 0, false)]
	public void After_a_defeat_a_refund_is_only_offered_if_coins_or_league_points_were_lost(int fans, int coins, int leaguePoints, bool isOffered)
	{
		game.Register("Ana");
		// Won isn't set, so this match counts as a defeat.
		Game.Instance.BeginMatch(new());
		Win_Lose.Open(fans, coins, leaguePoints);

		game.Until(() => game.CanTap("BackButton"), "the button to the hub");
		game.SaveScreenshot($"defeat{fans}{coins}", 2);
		Assert.Equal(isOffered, game.Shows("AdsButton"));
	}

	/// <summary>
	/// The most frequent mistake decides: two late dives and an early one lead to the advice about
	/// late dives. For wide shots, the share of overhit ones matters: 2 of 3 give TXT_Advice_Wide,
	/// but 1 of 3 gives TXT_PVE_Help_Aim. A missing nextAdviceId means that the second advice only
	/// has to differ from the first.
	/// </summary>
	[Theory]
	[InlineData(new[] { KeeperMistake.StoodStill, KeeperMistake.StoodStill, KeeperMistake.TooLate }, 0, 0, 0, Texts.HowToSave, "TXT_Advice_Hands")]
	[InlineData(new[] { KeeperMistake.TooEarly, KeeperMistake.None, KeeperMistake.TooEarly }, 0, 0, 0, Texts.DiveLaterTip, Texts.HowToSave)]
	[InlineData(new[] { KeeperMistake.TooLate, KeeperMistake.TooEarly, KeeperMistake.TooLate }, 0, 0, 0, "TXT_Advice_Late", "TXT_Advice_Far")]
	[InlineData(new[] { KeeperMistake.WrongPlace }, 0, 0, 0, Texts.HowToSave, "TXT_Advice_Hands")]
	[InlineData(null, 3, 2, 0, "TXT_Advice_Wide", null)]
	[InlineData(null, 3, 1, 0, "TXT_PVE_Help_Aim", null)]
	[InlineData(null, 1, 0, 2, "TXT_Advice_Clock", null)]
	public void Advice_after_a_defeat_matches_the_players_mistakes(KeeperMistake[]? keeperMistakes, int wideShots,
		int overhitShots, int timedOutShots, string adviceId, string? nextAdviceId)
	{
		game.Register("Ana");
		Game.Instance.BeginMatch(new()
		{
			WideShots = wideShots,
			OverhitShots = overhitShots,
			TimedOutShots = timedOutShots,
			KeeperMistakes = [.. keeperMistakes ?? []],
		});
		Game.Instance.ClearRoundResult();
		// With keeper mistakes, both sides score in all three rounds, so only the keeping can be
		// blamed. Without them, both sides miss each time, which leaves the shots as the reason.
		for (var round = 0; round < 3; round++)
		{
			Game.Instance.SetMyCurRoundGoal(keeperMistakes != null);
			Game.Instance.SetOppCurRoundGoal(keeperMistakes != null);
		}
		Win_Lose.Open(0, 0, 0);
		game.Until(() => game.CanTap("BackButton"), "the button to the hub");
		Assert.Equal((string)TextManager.Instance[adviceId], game.Find("TipText")!.Get<Text>()!.Value);

		// Opening the screen again for the same match must give different advice, so that players
		// don't read the same sentence twice in a row.
		Win_Lose.Open(0, 0, 0);
		var nextAdvice = ViewManager.Instance.TryGetWindow<Win_Lose>()!.Node.FindChildRecursive("TipText")!.Get<Text>()!.Value;
		Assert.NotEqual((string)TextManager.Instance[adviceId], nextAdvice);
		if (nextAdviceId != null)
			Assert.Equal((string)TextManager.Instance[nextAdviceId], nextAdvice);
	}

	[Fact]
	public void Clicking_advice_on_the_result_screen_opens_the_page_it_mentions()
	{
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (2, 2));
		Game.Instance.BeginMatch(new());
		// If a missed shot has no obvious cause, the game recommends better equipment.
		Game.Instance.SetMyCurRoundGoal(false);
		Win_Lose.Open(-20, 0, 0);
		game.Tap("Advice");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.PlayerShowView, "the equipment view", 10);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Buttons_on_the_result_screen_keep_their_positions_when_an_offer_expires()
	{
		game.Register("Ana");
		Archive.SetFirstAfterMatchAdsReward();
		Game.Instance.BeginMatch(new() { Won = true });
		Win_Lose.Open(70, 450, 12, 0);
		game.Until(() => game.CanTap("AgainButton"), "the buttons on the result screen");
		// Wait before both measurements, so that a button that is still moving can't distort the
		// comparison.
		game.Wait(1);
		// The nodes are looked up on each call, so the comparison also holds if the layout
		// replaces them.
		Vector2[] ButtonPositions() => [.. new[] { "BackButton", "AgainButton" }.Select(name => GameUnderTest.CenterOf(game.Find(name)!))];
		var before = ButtonPositions();
		Assert.True(game.CanTap("AdsButton"));
		game.Until(() => !game.CanTap("AdsButton"), "the offer to expire");
		game.Wait(1);
		Assert.Equal(before, ButtonPositions());
	}

	[Fact]
	public void The_result_screen_shows_emojis_from_the_opponent()
	{
		game.Register("Ana");
		// Wait for a shooting round, so that the defeat arrives in the middle of a running match.
		game.PlayUntil(() => FrameManager.Instance.InBattle && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING, "my round",
			toWin: false);
		Game.Instance.ReciveMessage(new YouLoseMsg());
		game.Wait(0.5);
		RobotServerAgent.Instance.ReceiveOppMsg(new EmojiMsg { Emoji = EmojiType.Emotext3 });
		game.Until(() => game.Shows("myTextEmoBg_3"), "the opponent's emoji", 1);
		Assert.False(game.Shows("EmotionBtn"));

		// The player's own ID as the inviter makes this the answer to their own challenge. In this
		// phase the inviter has to confirm, which is why the button to start the match must
		// appear.
		MessageDispatcher.Instance.DispatchMessage(new InviteFightMsg
		{
			Sucess = true,
			MessageId = "1",
			InviterId = DataCenter.Instance.MyId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.WaitInviterConfirm },
		});
		game.Until(static () => SoundsManger.Instance.IsSoundPlaying(SoundID.Matched), "the sound of the accepted challenge", 1);
		game.Until(() => game.CanTap("StartMatch"), "the button to start the match", 3);
	}

	[Fact]
	public void A_friendly_match_started_from_the_result_screen_begins_with_a_score_of_zero()
	{
		game.Register("Ana");
		game.PlayUntil(static () => ViewManager.Instance.CurrentViewID == ViewID.ResultView, "the result");
		// This makes the last check meaningful. If the first match had ended 0 : 0, a leftover
		// score would look the same as a reset one.
		Assert.NotEqual("0 : 0", Game.Instance.Score);
		game.OnServer(static (_, me) => me.Send(new StartInviteMatch { StadiumId = 1, RoundCount = 3 }));
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "the friendly match");
		Assert.Equal(["0", "0"], new[] { "MyCenterScore", "OppCenterScore" }.Select(score => game.Find(score)!.Get<Text>()!.Value));
	}

	/// <summary>
	/// The parameter only steers how the match is played. The return value tells who really won, so
	/// callers must check it.
	/// </summary>
	bool PlayMatch(bool toWin)
	{
		game.PlayUntil(game.MatchIsOver, "the end of the match", toWin);
		game.Wait(2);
		return Game.Instance.WinGame;
	}

	/// <summary>
	/// Changes the player in the server's world through RunRequest. Exactly one player must be
	/// online, because Single throws an exception otherwise. Only energy and coins are pushed to
	/// the client, so a test that changes other values has to restart the game afterwards.
	/// </summary>
	void ChangePlayer(Action<Server.Player> change) => game.Server.World.RunRequest("test", () =>
	{
		var session = game.Server.World.Online.Values.Single();
		change(session.Player);
		game.Server.World.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpCoin);
	});

	/// <summary>Returns a number on the result screen, or 0 if it isn't shown.</summary>
	int ReadNumber(string name) => game.Find(name)?.Get<Text>() is { } text ? int.Parse(text.DisplayedText, CultureInfo.InvariantCulture) : 0;
}
