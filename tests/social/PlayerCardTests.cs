/*
 * Tests the player's own card, the cards of other players and the changes that a player can make
 * to their name and gender. The tests drive the windows by taps, but call `ViewManager` or a
 * button's `Click` directly where a window has to close or a view has to change before the
 * server's response arrives. Outcomes are checked both in the client's texts and in the server's
 * data.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class PlayerCardTests
{
	[Fact]
	public void Players_can_change_their_names()
	{
		using var game = new GameUnderTest("cards");
		game.Register("Pia");
		game.Tap("HeadImage");
		game.Until(() => game.CanTap("UpdateInfoBtn"), "the card");
		game.SaveScreenshot("mine");
		Assert.False(game.Shows("LinkButton"), "No service is available to link an account");
		game.Tap("UpdateInfoBtn");
		game.Tap("RedigerBtn");
		// Selecting both buttons in turn shows that each one is highlighted when chosen and loses
		// its highlight when the other is.
		foreach (var (chosen, other) in new[] { ("FemaleBtn", "MaleBtn"), ("MaleBtn", "FemaleBtn") })
		{
			game.Tap(chosen);
			Assert.Equal(("UI/kit/tile-on", "UI/kit/tile"), (SpriteName(chosen), SpriteName(other)));
		}
		game.Tap("InputNameField");
		game.Type("Pia Maria");
		game.Tap("CheckBtn");
		game.SaveScreenshot("confirm");
		game.Tap("EnsureButton");
		game.Wait(1);
		// Names can't contain spaces.
		Assert.True(game.Shows("Win_UpdateInfo(Clone)"));
		// The refused name leaves the editing window open, so the test has to back out before it
		// can start again with a valid name.
		ViewManager.Instance.CloseTopWindow();
		game.Tap("CancleButton");
		game.Tap("RedigerBtn");
		game.Tap("InputNameField");
		game.Type("PiaMaria");
		game.SaveScreenshot("edit");
		game.Tap("CheckBtn");
		game.Tap("EnsureButton");
		// Waits for the server to accept the name first, because the card is only expected to show
		// it after that.
		game.Until(() => game.Server.World.Online.Values.Single().Player.Nickname == "PiaMaria", "the new name");
		Assert.Equal("PiaMaria", game.Find("NickNameText")!.Get<Text>()!.Value);
		game.Tap("BackButton");
		game.ToHub();

		game.Tap("RankingButton");
		game.ContinueUntil(() => game.CanTap("JoinConfirmButton"), "the league");
		game.Tap("JoinConfirmButton");
		Assert.Contains(World.All<VC_LeaguePlayerItem>(), static r => r.Node.Get<Text>("PlayerName")!.DisplayedText == "PiaMaria");
		game.Tap("GroupBtn");
		game.Until(() => game.CanTap("BackBtn"), "the window with all leagues");
		game.Tap("BackBtn");
		game.Tap("LeaguePlayerItem(Clone)");
		game.Until(() => game.CanTap("CloseButton"), "the other player's card");
		game.SaveScreenshot("other");
		// While another player's card is open, the ball must be attached to this node of the
		// displayed figure.
		Assert.Equal("Dummy_idle_ball", Ball.GetBall()!.Node.Parent?.Name);
		game.Tap("CloseButton");
		Nothing.In(game.Errors);

		string? SpriteName(string button) => game.Find(button)!.Get<Image>()!.Sprite?.Name;
	}

	[Fact]
	public void Changing_the_players_gender_is_visible_immediately()
	{
		using var game = new GameUnderTest("gender");
		game.Register("Pia");
		var me = DataCenter.Instance.MyPlayerMsg!.BasicData;
		// Whatever the gender is at the start, this sequence changes it at least twice, once in
		// each direction.
		foreach (var gender in new[] { "male", "female", "male" })
		{
			// Change the local data first, like the window for changing the gender.
			me.Gender = gender;
			Game.Instance.ReciveMessage(new ChangePlayerDataMSg { Succeeded = true, Nickname = "Pia", Gender = gender });
			Assert.Equal(gender == "male", EntityGenerator.Instance.IsMale);
			game.SaveScreenshot(gender, 0.5);
		}
		Nothing.In(game.Errors);
	}

	/// <summary>On a slow connection, the hub can receive responses to requests from other screens.</summary>
	[Fact]
	public void A_late_leaderboard_response_does_not_open_a_player_card_in_the_hub()
	{
		using var game = new GameUnderTest("card-late");
		game.Register("Pia");
		var world = game.Server.World;
		// Takes the name for another player, so that the server has to refuse it below.
		world.RunRequest("test", () => world.Names.Register("Max", 7));
		game.Tap("HeadImage");
		game.Tap("UpdateInfoBtn");
		game.Tap("RedigerBtn");
		game.Tap("InputNameField");
		game.Type("Max");
		game.Tap("CheckBtn");
		game.Until(() => game.CanTap("EnsureButton"), "the question");
		// Clicks the button directly and closes the windows at once, so the refusal arrives when
		// its window no longer exists.
		game.Find("EnsureButton")!.Get<Button>()!.Click();
		ViewManager.Instance.CloseAllWindow();
		game.Wait(0.5);
		Assert.Equal("Pia", game.Find("PlayerNameText")!.Get<Text>()!.DisplayedText);

		game.Tap("RankingButton");
		game.ContinueUntil(() => game.CanTap("JoinConfirmButton"), "the league");
		game.Tap("JoinConfirmButton");
		// Selecting the tab requests the leaderboard. The view is switched in the next line
		// without waiting, so the response reaches the hub instead.
		World.All<TabButton>().Single(static t => t._titleText!.Value == "Legends").Click();
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Wait(1);
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_PlayerInfoView));
		Nothing.In(game.Errors);
	}
}
