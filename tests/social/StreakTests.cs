/*
 * Tests the life of a winning streak: repairing it, collecting or risking its reward, and the
 * tutorial that explains this choice. Most tests write the streak into the server's player object,
 * either at registration or later together with a record for the client, and then open the window
 * or tap the match button. `DecidedAtWins` links the steps, since it stores the number of wins at
 * which the player last chose to continue, and a milestone above it is still open.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class StreakTests
{
	[Fact]
	public void A_broken_winning_streak_can_be_repaired_for_coins()
	{
		using var game = new GameUnderTest("streak");
		game.RegisterWith(static player => (player.Coins, player.Stadium, player.StadiumShown) = (9000, 2, 2));
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		SendStreak(count: 4, lost: true);
		ViewManager.Instance.OpenWindow(Win_StreakLost.Id);
		game.SaveScreenshot("lost");
		// The price is read from the button before the tap, so the test works with any price that
		// the 9000 coins can cover.
		var remainingCoins = session.Player.Coins - int.Parse(game.Find("coinButtonText")!.Get<Text>()!.DisplayedText);
		game.Tap("CoinRemainButton");
		game.Until(() => !game.Shows("Win_StreakLost(Clone)"), "the repaired streak");
		Assert.False(session.Player.Streak.IsBroken);
		Assert.Equal(remainingCoins, session.Player.Coins);
		Assert.Equal(remainingCoins, (int)DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);

		var streak = Canvas.Main!.Node.GetBelow<WinningStreak>()!;
		streak.ShowWinningStreak();
		game.SaveScreenshot("choice");
		game.Tap("GetRewardBtn");
		game.ContinueUntil(() => game.CanTap("MatchButton"), "the reward");
		Assert.True(ActivityManager.Instance.IsStreakComplete);
		streak.ShowWinningStreak();
		// Once the reward is collected, the streak is complete, and asking for its window must not
		// open anything.
		Assert.Equal(0, ViewManager.Instance.windowsCount);

		// Before the next match, the player must choose whether to collect the reward for their winning streak or to risk it.
		Archive.SetShowTask(1);
		DataCenter.Instance.MyPlayerMsg!.BasicData.Fans = 600;
		// Three wins without a decision are an open milestone, so the match button has to ask
		// before it starts the search.
		SendStreak(count: 3, lost: false);
		game.Tap("MatchButton");
		game.Tap("ContinueBtn");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "the search", 5);
		Assert.Equal(3, session.Player.Streak.DecidedAtWins);
		game.Tap("ChallengeBackButton");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		// The hub has been left and entered again, so its streak display is looked up anew.
		streak = Canvas.Main!.Node.GetBelow<WinningStreak>()!;

		SendStreak(count: 15, lost: false);
		Assert.Equal("15", game.Find("streakText")!.Get<Text>()!.DisplayedText);
		streak.ShowWinningStreak();
		game.SaveScreenshot("complete");
		game.Tap("closeButton");
		Nothing.In(game.UnexpectedErrors);

		// Sets all four fields at once, so that nothing remains from the previous phase of the
		// test, such as the completed state after collecting.
		void SendStreak(int count, bool lost)
		{
			world.RunRequest("test", () =>
			{
				var streak = session.Player.Streak;
				(streak.Count, streak.IsBroken, streak.IsCompleted, streak.DecidedAtWins) = (count, lost, false, 0);
				session.Send(world.Streaks.Record(session.Player));
			});
			game.Wait(0.5);
		}
	}

	/// <summary>Every third win is a milestone.</summary>
	[Theory]
	[InlineData(3, 0, "Ready Pending Pending Pending")]
	[InlineData(4, 3, "Declined Pending Pending Pending")]
	[InlineData(6, 3, "Declined Ready Pending Pending")]
	[InlineData(12, 9, "Declined Declined Declined Ready")]
	public void Only_the_reward_for_the_latest_milestone_of_a_winning_streak_can_be_collected(
		int wins, int continuedAtWins, string expectedStates)
	{
		using var game = new GameUnderTest("streak-rewards");
		game.RegisterWith(player => (player.Streak.Count, player.Streak.DecidedAtWins) = (wins, continuedAtWins));
		ViewManager.Instance.OpenWindow(WindowID.Win_StreakReward);
		game.SaveScreenshot($"{wins}-wins");
		// Steps 0 to 3 stand for 3, 6, 9 and 12 wins. With 6 wins and a decision at 3, step 0 is
		// declined, step 1 is ready and the others are pending. With 4 wins, nothing is ready,
		// because the milestone at 3 was already declined.
		Assert.Equal(expectedStates, string.Join(' ', Enumerable.Range(0, 4).Select(step => WinningStreak.StateOf(step, wins))));
	}

	[Fact]
	public void A_friends_invitation_can_be_accepted_while_the_winning_streak_reward_is_offered()
	{
		using var game = new GameUnderTest("streak-friend");
		game.RegisterWith(static player => (player.Streak.Count, player.Fans) = (3, 600));
		Archive.SetShowTask(1);
		game.Tap("MatchButton");
		game.Until(() => game.Shows("ContinueBtn"), "the question", 3);
		// Delivers the invitation directly to the client, so no second player has to be online.
		MessageDispatcher.Instance.DispatchMessage(new Zt4Proto.ChallengeMsg { Room = "Ben" });
		game.Until(() => game.CanTap("JoinButton"), "the invitation", 3);
		game.Tap("JoinButton");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "the search for the friend", 5);
	}

	[Fact]
	public void Clicks_during_the_winning_streak_tutorial_do_not_press_the_explained_buttons()
	{
		using var game = new GameUnderTest("streak-lesson");
		game.RegisterWith(static player => player.Streak.Count = 3);
		var session = game.Server.World.Online.Values.Single();
		Archive.SetTaskGuideStep(1);
		Canvas.Main!.Node.GetBelow<WinningStreak>()!.ShowWinningStreak();
		game.Tap("ContinueBtn");
		game.Until(IsExplaining, "the explanation of the first button", 5);
		foreach (var button in new[] { "ContinueBtn", "GetRewardBtn" })
		{
			game.SaveScreenshot(button);
			// Gives the explanation of this button time to appear, so that the touches hit the
			// tutorial and not a transition.
			game.Wait(2);
			// Even a double click on an explained button must not select an option.
			var at = GameUnderTest.CenterOf(game.Find(button)!);
			game.Touch(at);
			game.Touch(at);
		}
		game.Wait(1);
		// The touches must have ended the tutorial without being passed on to the buttons, so the
		// server still has no decision.
		Assert.Equal((0, false), (session.Player.Streak.DecidedAtWins, IsExplaining()));

		// The same button must work again after the tutorial, which shows that it was only blocked
		// and not disabled for good.
		game.Tap("ContinueBtn");
		game.Until(() => session.Player.Streak.DecidedAtWins == 3, "the choice", 5);
		Nothing.In(game.UnexpectedErrors);

		static bool IsExplaining() => ViewManager.Instance.IsWindowOpen(WindowID.Win_TutorialGuid);
	}
}
