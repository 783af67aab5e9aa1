/*
 * Follows a new guest from the first screen through one match and a restart, and checks that name
 * and coins are still there. Register leads to the hub, from which PlayMatch can be started with
 * MatchButton, and PlayMatch returns when the result is shown.
 */
using System.Numerics;
using ZT4.Client;

namespace Tests;

public class FirstDuel
{
	[Fact]
	public void A_stranger_names_himself_plays_a_match_and_finds_everything_again()
	{
		using var game = new GameUnderTest("first-duel");
		Register(game, "Ana");
		game.Picture("hub");

		game.Tap("MatchButton");
		PlayMatch(game);
		game.Picture("end");
		game.Tap("BackButton");
		game.Until(() => game.CanTap("MatchButton"), "the hub after the match");
		game.Picture("hub-again");
		Assert.Empty(game.Errors);

		var coins = DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;
		game.Restart();
		game.Until(() => game.CanTap("MatchButton"), "the hub after a restart");
		Assert.Equal(("Ana", coins), (DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount));
	}

	internal static void Register(GameUnderTest game, string name)
	{
		game.Tap("AcceptButton");
		game.Tap("AcceptButton");
		game.Until(() => game.Shows("GuestLoginButton"), "the choice of accounts");
		game.Picture("account");
		game.Tap("GuestLoginButton");
		game.Until(() => game.CanTap("GuideButton"), "the welcome");
		game.Picture("welcome");
		// Taps through the welcome until the name field shows, for at most 20 rounds of half a
		// second. The button may be missing for a moment, so it is checked each time.
		for (var i = 0; i < 20 && !game.Shows("NameFiled"); i++)
		{
			if (game.CanTap("GuideButton"))
				game.Tap("GuideButton");
			game.Wait(0.5);
		}
		game.Tap("NameFiled");
		game.Type(name);
		game.Picture("name");
		game.Tap("EnsureButton");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
	}

	/// <summary>Shoots with flicks at the corners and dives by chance, until the match is over.</summary>
	internal static void PlayMatch(GameUnderTest game)
	{
		var random = new Random(3);
		for (var round = 0; round < 30 && !game.Shows("Win_Lose(Clone)"); round++)
		{
			game.Until(() => game.Shows("GameView7") || game.Shows("Win_Lose(Clone)"), "the next round");
			if (!game.Shows("GameView7"))
				break;
			game.Wait(2.5);
			game.Picture("round", 0);
			// Next(2) gives 0 or 1, so side is -1 or 1. Shots then end at x = 510 or 770, dives at
			// 440 or 840.
			var side = random.Next(2) * 2 - 1;
			if (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
				game.Swipe(0.25, new(597, 86), new(640 + side * 130, 400));
			else
				game.Swipe(0.2, new(640, 300), new(640 + side * 200, 420));
			// Waits until the round's view is gone. Otherwise the loop would take the same round
			// for the next one.
			game.Until(() => !game.Shows("GameView7") || game.Shows("Win_Lose(Clone)"), "the end of the round");
		}
	}
}
