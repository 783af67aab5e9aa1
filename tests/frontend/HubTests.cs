/*
 * Checks what the hub shows to players in particular situations, such as one with many fans or one
 * who has just unlocked the wardrobe. The player's state is set by RegisterWith, or changed later
 * inside World.RunRequest; after such a change the client learns of it through Profiles.Push or a
 * restart. The test of the store's badge dispatches messages directly to the client instead.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class HubTests
{
	[Fact]
	public void Every_button_in_the_hub_works_for_an_advanced_player()
	{
		using var game = new GameUnderTest("hub");
		game.RegisterWith(player => (player.Stadium, player.StadiumShown, player.Fans) = (8, 8, 500_000));
		game.SaveScreenshot("far-on");
		// The names are collected once, because the game restarts during the loop. MatchButton is
		// left out, as the loop uses it to tell whether the hub is still open and uncovered.
		var buttons = game.FindClickables().Select(button => button.Name).Except(["MatchButton"]).ToList();
		// Guards against a list without the expected buttons, for which the loop would prove
		// little or nothing.
		Assert.Contains("EquipButton", buttons);

		foreach (var button in buttons)
		{
			game.Tap(button);
			game.Wait(1);
			Assert.False(Canvas.Main!.Node.AllBelow<Text>().Any(t => t.Active && t.DisplayedText == TextManager.Instance["TXT_Gambling_ComingSoon"]),
				$"{button} only shows that something isn't available yet");
			// A button has done something if it has left or covered the hub, shown the tip, or
			// opened a window.
			Assert.True(!game.CanTap("MatchButton") || game.Shows("CartasTip") || ViewManager.Instance.windowsCount > 0, $"{button} does nothing");
			game.Restart();
			game.ToHub();
		}
	}

	[Theory]
	[InlineData(true, AnimationId.IdelMale1)]
	[InlineData(false, AnimationId.IdelFemal1)]
	public void The_animation_in_the_hub_matches_the_players_gender(bool isMale, AnimationId expectedAnimation)
	{
		using var game = new GameUnderTest("hub-energy");
		game.RegisterWith(player => (player.Male, player.Energy) = (isMale, 5));
		// The text is spread over two labels, which together must give 5 of 15.
		Assert.Equal("5/15", TextOf("HealthPoint") + TextOf("HealthPoint2"));
		Assert.Equal(Entity.AnimationIdToName(expectedAnimation), Player.GetMyPlayer()!.Animator!.State);

		string TextOf(string name) => game.Find(name)!.Get<Text>()!.DisplayedText;
	}

	[Fact]
	public void Losing_fans_reduces_the_progress_towards_the_next_fan_letter()
	{
		using var game = new GameUnderTest("hub-fans");
		game.RegisterWith(static player => player.Fans = 40);
		var world = game.Server.World;
		world.RunRequest("test", () =>
		{
			world.Players[DataCenter.Instance.MyId].Fans = 20;
			// Without the push, the client would go on showing the 40 fans from the registration.
			// Single also makes sure that only one player is online.
			world.Profiles.Push(world.Online.Values.Single(), PLAYER_DATA.PpFans);
		});
		game.Wait(0.5);
		Assert.StartsWith("20 / ", game.Find("FansToGoText")!.Get<Text>()!.DisplayedText);
	}

	[Fact]
	public void The_store_button_gets_a_badge_when_new_free_packs_arrive()
	{
		using var game = new GameUnderTest("hub-packs");
		game.Register("Ana");
		Assert.True(game.Shows("StoreRedTipImage"));
		var freePacks = IapPackManager.Instance.currDailyPacks.Concat(IapPackManager.Instance.currMonthlyPacks)
			.Where(IapPackManager.IsFree);
		// Records one purchase of each free pack, so that none is left to collect and the badge
		// must disappear.
		var purchases = freePacks.Select(static p => new IapCyclePackRecord { Id = p.Id, BuyCount = 1 });
		MessageDispatcher.Instance.DispatchMessage(new IapCycelPackRecordMsg { Records = { purchases } });
		Assert.False(game.Shows("StoreRedTipImage"));
		// A message without records replaces the earlier ones, so the free packs count as not yet
		// collected.
		MessageDispatcher.Instance.DispatchMessage(new IapCycelPackRecordMsg());
		Assert.True(game.Shows("StoreRedTipImage"));
	}

	[Fact]
	public void The_hub_shows_the_total_number_of_fans_when_there_are_no_more_fan_letters_to_unlock()
	{
		using var game = new GameUnderTest("hub-letters");
		game.RegisterWith(static player => (player.Fans, player.Awards.LastOpenedLetter, player.Awards.DueLetter) = (500_000_000, 39, 40));
		// Letter 40 is due and 39 was the last one opened, so the label offers to open it.
		Assert.Equal("Open", LabelText());
		var world = game.Server.World;
		world.RunRequest("test", () =>
		{
			var awards = world.Players[DataCenter.Instance.MyId].Awards;
			(awards.LastOpenedLetter, awards.DueLetter) = (40, 0);
			world.Profiles.Push(world.Online.Values.Single(), PLAYER_DATA.PpCurrentCartasLevelid, PLAYER_DATA.PpLastCartasLevelid);
		});
		game.Wait(0.5);
		game.SaveScreenshot("none");
		// With letter 40 opened and none due, the label falls back to the 500,000,000 fans in
		// short form.
		Assert.Equal("500M", LabelText());

		string LabelText() => game.Find("FansToGoText")!.Get<Text>()!.DisplayedText;
	}

	[Fact]
	public void The_wardrobe_button_in_the_hub_has_a_badge_when_it_first_appears()
	{
		using var game = new GameUnderTest("hub-wardrobe");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (1, 1));
		Assert.False(game.Shows("EquipButton"));

		// Changes only the server's data and pushes nothing, so the restart is needed for the
		// client to load the second stadium.
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Player.Stadium = 2);
		game.Restart();
		game.ToHub();
		// Searches below the button only, so that a badge with the same name elsewhere in the hub
		// doesn't count.
		Assert.Contains(game.Find("EquipButton")!.AllBelow<Image>(), i => i.Node is { Name: "RedTipImage", ActiveInTree: true });
	}

	[Fact]
	public void The_hint_that_the_player_can_afford_a_chest_appears_only_once()
	{
		using var game = new GameUnderTest("saved-up");
		game.RegisterWith(player => player.Diamonds = 400);
		GameConfigurations.Instance.SetMyGlobalConfig("SkipCartasGuid", false);
		Archive.SetGuidLevel(GuidLevel.Over);
		Archive.SetClubHaveGuided(1);
		StoreManager.Instance.CheckChestGuide();
		ViewManager.Instance.SwitchView(ViewID.MainView);

		// The label may not exist yet, in which case the comparison is false and the wait goes on.
		game.Until(() => game.Find("TipText")?.Get<Text>()?.Value == TextManager.Instance[Texts.SavedEnoughForChest], "the hint about the chest");
		game.SaveScreenshot("hub", 1.2);
		Assert.True(game.CanTap("MatchButton"));
		game.Tap("VC_StoreButton");
		game.SaveScreenshot("store", 1.2);
		game.Tap("BackButton");
		game.Wait(3);
		Assert.True(game.CanTap("MatchButton"), game.Describe());
	}
}
