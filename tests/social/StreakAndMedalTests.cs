/*
 * Sets up a winning streak on the server and checks how the hub and its windows present it, then
 * checks that a chosen medal survives a restart. `SetWinningStreak` changes the server's data,
 * sends the record to the client and refreshes the display, so the test can jump to any number of
 * wins without playing.
 */
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Tests the winning streak and the player's medal.</summary>
public class StreakAndMedalTests
{
	[Fact]
	public void At_a_milestone_the_player_can_choose_to_continue_the_winning_streak()
	{
		using GameUnderTest game = new("streak");
		game.RegisterWith(static player => (player.Fans, player.MaxFans, player.Stadium, player.StadiumShown) = (2000, 2000, 2, 2));
		Archive.SetGuidLevel(GuidLevel.Over);
		game.Wait(1);
		SetWinningStreak(game, 2);
		game.SaveScreenshot("two", 0.3);
		Assert.Equal("2", game.Find("streakText")!.Get<Text>()!.DisplayedText);
		// With two wins, the first milestone is still ahead, so the hub must announce the first
		// configured reward.
		Assert.Equal(GiftLook.Of(ActivityManager.Instance.winningStreakConfigMsg.Rewards[0]).Count,
			game.Find("WillReward")!.Get<Text>("CountText")!.DisplayedText);
		game.Tap("CurrentButton");
		game.SaveScreenshot("way");
		game.Tap("CloseButton");
		game.Wait(0.6);

		SetWinningStreak(game, 3);
		game.Tap("CurrentButton");
		game.SaveScreenshot("choice");
		game.Tap("ContinueBtn");
		// The choice is made once the client's record contains the three wins at which the player
		// decided to continue.
		game.Until(() => ActivityManager.Instance.winningStreakRecordMsg.SelectProgress == 3, "the choice");
		game.Wait(1);
		Assert.False(WinningStreak.HasRewardChoice());
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Needs exactly one player online and one `WinningStreak` in the world, because `Single`
	/// throws otherwise.
	/// </summary>
	static void SetWinningStreak(GameUnderTest game, int wins)
	{
		game.Server.World.RunRequest("test", () =>
		{
			var session = game.Server.World.Online.Values.Single();
			session.Player.Streak.Count = wins;
			session.Send(game.Server.World.Streaks.Record(session.Player));
		});
		game.Wait(0.5);
		World.All<WinningStreak>().Single().UpdateProgress();
		game.Wait(2);
	}

	[Theory]
	[InlineData(0)]
	[InlineData(12)]
	public void The_medal_that_the_player_has_selected_is_still_shown_after_a_restart(int medalIndex)
	{
		using GameUnderTest game = new("medal");
		game.Register("Ana");
		game.Tap("HeadImage");
		game.Tap("ChangeSculptureBgBtn");
		game.Wait(0.6);
		game.Touch(GameUnderTest.CenterOf(game.Find("MedalContent")!.Children[medalIndex]));
		game.SaveScreenshot("medals");
		game.Tap("EnsureMedalBtn");
		game.SaveScreenshot("card");
		game.Restart();
		game.ToHub();
		game.Tap("HeadImage");
		game.Until(() => game.Shows("Medal"), "the medal");
		// Index 0 matters as well, because a selected first medal must not be mistaken for no
		// selection.
		Assert.Equal(Medal.ImagePath(medalIndex), game.Find("Medal")!.Get<Image>()!.Sprite!.Name);
	}
}
