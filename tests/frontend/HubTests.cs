using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class HubTests
{
	[Fact]
	public void Every_key_leads_somewhere_for_a_player_who_has_come_far()
	{
		using var game = new GameUnderTest("hub");
		game.RegisterWith(player => (player.Stadium, player.StadiumShown, player.Fans) = (8, 8, 500_000));
		game.Picture("far-on");
		var keys = game.Touchables().Select(key => key.Name).Except(["MatchButton"]).ToList();
		Assert.Contains("EquipButton", keys);

		foreach (var key in keys)
		{
			game.Tap(key);
			game.Wait(1);
			Assert.False(Canvas.Main!.Node.AllBelow<Text>().Any(t => t.Active && t.Shown == TextManager.Instance["TXT_Gambling_ComingSoon"]), $"{key} only makes an excuse");
			Assert.True(!game.CanTap("MatchButton") || game.Shows("CartasTip") || ViewManager.Instance.windowsCount > 0, $"{key} does nothing");
			game.Restart();
			game.ToHub();
		}
	}

	[Theory]
	[InlineData(true, AnimationId.IdelMale1)]
	[InlineData(false, AnimationId.IdelFemal1)]
	public void The_hub_tells_how_much_energy_is_left_and_everybody_stands_in_his_own_way(bool male, AnimationId clip)
	{
		using var game = new GameUnderTest("hub-energy");
		game.RegisterWith(player => (player.Male, player.Energy) = (male, 5));
		Assert.Equal("5/15", Read("HealthPoint") + Read("HealthPoint2"));
		Assert.Equal(Entity.AnimationIdToName(clip), Player.GetMyPlayer()!.Animator!.State);

		string Read(string name) => game.Find(name)!.Get<Text>()!.Shown;
	}

	[Fact]
	public void Fans_who_leave_are_missing_on_the_way_to_their_next_letter()
	{
		using var game = new GameUnderTest("hub-fans");
		game.RegisterWith(static player => player.Fans = 40);
		var world = game.Server.World;
		world.Do("test", () =>
		{
			world.Players[DataCenter.Instance.MyId].Fans = 20;
			world.Profiles.Push(world.Online.Values.Single(), PLAYER_DATA.PpFans);
		});
		game.Wait(0.5);
		Assert.StartsWith("20 / ", game.Find("FansToGoText")!.Get<Text>()!.Shown);
	}

	[Fact]
	public void A_new_day_brings_new_free_packs_while_he_stands_there()
	{
		using var game = new GameUnderTest("hub-packs");
		game.Register("Ana");
		Assert.True(game.Shows("StoreRedTipImage"));
		var free = IapPackManager.Instance.currDailyPacks.Concat(IapPackManager.Instance.currMonthlyPacks).Where(IapPackManager.IsFree);
		MessageDispatcher.Instance.DispatchMessage(new IapCycelPackRecordMsg { Records = { free.Select(static p => new IapCyclePackRecord { Id = p.Id, BuyCount = 1 }) } });
		Assert.False(game.Shows("StoreRedTipImage"));
		MessageDispatcher.Instance.DispatchMessage(new IapCycelPackRecordMsg());
		Assert.True(game.Shows("StoreRedTipImage"));
	}

	[Fact]
	public void After_the_last_letter_no_other_is_promised()
	{
		using var game = new GameUnderTest("hub-letters");
		game.RegisterWith(static player => (player.Fans, player.Awards.Letter, player.Awards.LetterDue) = (500_000_000, 39, 40));
		Assert.Equal("Open", Beside());
		var world = game.Server.World;
		world.Do("test", () =>
		{
			(world.Players[DataCenter.Instance.MyId].Awards.Letter, world.Players[DataCenter.Instance.MyId].Awards.LetterDue) = (40, 0);
			world.Profiles.Push(world.Online.Values.Single(), PLAYER_DATA.PpCurrentCartasLevelid, PLAYER_DATA.PpLastCartasLevelid);
		});
		game.Wait(0.5);
		game.Picture("none");
		Assert.Equal("500M", Beside());

		string Beside() => game.Find("FansToGoText")!.Get<Text>()!.Shown;
	}

	[Fact]
	public void The_wardrobe_is_marked_when_its_key_appears()
	{
		using var game = new GameUnderTest("hub-wardrobe");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (1, 1));
		Assert.False(game.Shows("EquipButton"));

		game.Server.World.Do("test", () => game.Server.World.Online.Values.Single().Player.Stadium = 2);
		game.Restart();
		game.ToHub();
		Assert.Contains(game.Find("EquipButton")!.AllBelow<Image>(), i => i.Node is { Name: "RedTipImage", ActiveInTree: true });
	}

	[Fact]
	public void Who_has_saved_for_a_chest_is_led_to_the_store_once_and_may_leave_it_there()
	{
		using var game = new GameUnderTest("saved-up");
		game.RegisterWith(player => player.Diamonds = 400);
		GameConfigurations.Instance.SetMyGlobalConfig("SkipCartasGuid", false);
		Archive.SetGuidLevel(GuidLevel.Over);
		Archive.SetClubHaveGuided(1);
		StoreManager.Instance.CheckChestGuide();
		ViewManager.Instance.SwitchView(ViewID.MainView);

		game.Until(() => game.Find("TipText")?.Get<Text>()?.Value == TextManager.Instance[Texts.SavedEnoughForChest], "the word of the chest");
		game.Picture("hub", 1.2);
		Assert.True(game.CanTap("MatchButton"));
		game.Tap("VC_StoreButton");
		game.Picture("store", 1.2);
		game.Tap("BackButton");
		game.Wait(3);
		Assert.True(game.CanTap("MatchButton"), game.Describe());
	}
}
