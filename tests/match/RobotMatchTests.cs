using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

public class RobotMatchTests
{
	/// <summary>The hub's match button is left out: everything from there to the result is real.</summary>
	[Fact]
	public void A_whole_match_against_a_robot_runs_to_its_end()
	{
		using var game = new GameUnderTest("robot-match");
		EnterHub(game);
		DataCenter.Instance.enterStadiumId = 1;
		Game.Instance.SendExternalMsg(new HandleStadiumsMsg { StadiumId = 1 });
		ViewManager.Instance.SwitchView("GameCore/MatchView", VC_Match.Matchmaking);

		var shots = 0;
		Game.Instance.HookMsg += m => shots += m is SyncShootingCmdMsg ? 1 : 0;
		game.Until(() =>
		{
			var round = FrameManager.Instance;
			if (round.InBattle && round.FrameId == 90 && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
				game.Swipe(0.12, new(640, 150), new(600, 350), new(560, 500));
			return ViewManager.Instance.CurrentViewID == "GameCore/ResultView";
		}, "the match's end", 600);

		var match = Game.Instance;
		Assert.Equal(shots, match.GetMyRoundResult().Count);
		Assert.InRange(match.GetOppRoundResult().Count - shots, -1, 1);
		Assert.Equal((match.GetMyRoundResult().Count(g => g), match.GetOppRoundResult().Count(g => g)), ((int)match.MyScore, (int)match.OppScore));
		Assert.Equal(match.MyScore > match.OppScore, match.WinGame);
		Assert.False(FrameManager.Instance.InBattle);
		Assert.Equal(GAME_TYPE.GAME_QUICK_START, match.GameType);
	}

	[Fact]
	public void A_link_that_breaks_in_a_round_leads_back_to_the_hub()
	{
		using var game = new GameUnderTest("broken-link");
		EnterHub(game);
		Game.Instance.SendExternalMsg(new HandleStadiumsMsg { StadiumId = 1 });
		ViewManager.Instance.SwitchView("GameCore/MatchView", VC_Match.Matchmaking);
		game.Until(() => FrameManager.Instance is { InBattle: true, FrameId: > 30 }, "a round");

		game.Network.Cut();
		game.Until(() => ViewManager.Instance.CurrentViewID == "GameCore/DisconnectView", "the word about the lost link", 2);
		Assert.False(FrameManager.Instance.InBattle);
		game.Picture("disconnected");
		game.Network.Down = true;
		game.Until(() => game.Shows("AlertBox"), "the question whether to go on trying", 40);
		game.Picture("gave-up");
		game.Network.Down = false;
		game.Tap("alertBtn");
		game.Until(() => ViewManager.Instance.CurrentViewID == "Main/MainView", "the hub", 15);
		game.Wait(3);
		Assert.True(DataCenter.Instance.IsStadiumLoaded && DataCenter.Instance.GetTutorialInfo);
		Assert.Equal("Ana", DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname);
		game.Picture("hub");
	}

	static void EnterHub(GameUnderTest game)
	{
		game.Until(() =>
		{
			foreach (var name in (ReadOnlySpan<string>)["AcceptButton", "GuideButton", "GuestLoginButton"])
				if (game.CanTap(name))
					game.Tap(name);
			if (game.CanTap("EnsureButton"))
			{
				game.Tap("NameFiled");
				game.Type("Ana");
				game.Tap("EnsureButton");
			}
			return ViewManager.Instance.CurrentViewID == "Main/MainView";
		}, "the hub");
	}
}
