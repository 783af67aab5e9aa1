/*
 * Checks the server's rules for equipment, appearance, jerseys, costumes, chests and skills by
 * comparing its answers and its stored player with what is expected. xUnit makes a new instance
 * for each test case, so each one begins with its own server and a newly registered player. Most
 * tests bring the player into a state with Give or server.Change, send a request through the
 * client, and then look at the answer, at pushed messages, or directly at the world in
 * server.Host.
 */
using Server;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public sealed class WearTests : IDisposable
{
	const uint ParkBall = 1102, ParkBoots = 1202, KnightHelmet = 50101,
		FirstShirt = 60200, SecondShirt = 60201, NumberThree = 62101, SpecialNumberForHours = 10052;

	readonly ServerUnderTest server = new();
	readonly ServerClient client;

	public WearTests()
	{
		client = server.Register("Ana");
		client.DiscardMessages();
	}

	public void Dispose() => server.Dispose();

	/// <summary>
	/// Grants the item directly in the server's world, without a request from the client. The
	/// messages this causes are discarded, so that a later Take can't mistake one of them for the
	/// result of the action under test.
	/// </summary>
	void Give(uint item, int count)
	{
		server.Change(client, player => server.Host.World.Gifts.Give(player, [new Grant(item, count)], "test"));
		client.DiscardMessages();
	}

	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	[InlineData(3)]
	public void Chests_only_contain_appearance_items_that_the_wardrobe_lists(int stars)
	{
		var world = server.Host.World;
		var parts = Enumerable.Range(0, 100)
			.Select(_ => world.Catalogues.Wear.Looks[world.Gifts.Chests.RandomLook(world.Players[client.Id], stars)].Part);
		// InRange includes both ends, hence the -1: the last allowed part is the one at SkinColor
		// + COUNT - 1.
		Assert.All(parts, static part => Assert.InRange(part, Part.SkinColor, Part.SkinColor + BaseAppearancePartHelper.COUNT - 1));
	}

	[Fact]
	public void Upgrading_equipment_costs_equipment_cards_and_coins()
	{
		Give(ParkBall, 20);
		// Must be read before the upgrade, which takes 600 coins. The subtraction below is done in
		// uint, so the player needs at least 600 coins or the expected value would wrap around.
		var coins = server.Host.World.Players[client.Id].Coins;

		var upgrade = client.Ask(new UpgradeEquipMsg { EquipId = ParkBall });

		Assert.Equal((false, 14), (upgrade.Failed, upgrade.CostFragmentCount));
		Assert.Equal((uint)coins - 600, client.Take<PushPlayerDataMsg>().Data.CoinCount);
		// The first upgrade takes 14 of the 20 cards just given, and what it leaves must not be
		// enough for a second one.
		Assert.True(client.Ask(new UpgradeEquipMsg { EquipId = ParkBall }).Failed);
	}

	[Fact]
	public void Equipping_a_better_item_increases_the_players_attributes()
	{
		Give(ParkBoots, 2);
		// The mask has one bit for each kind of player data. Only the attributes are requested
		// here, to have a total from before the change.
		client.Send(new RequestPlayerDataMsg { Ids = { client.Id }, RequestMask = 1 << (int)PLAYER_DATA.PpAttributes });
		var before = client.Take<PushPlayerDataMsg>().Data.Attributes.MainTotal();

		// The request names 1101 as the item to take off, but the answer must name 1201, so an
		// answer that merely repeats the request fails the test.
		var change = client.Ask(new ReplaceEquipMsg { SourceEquipId = ParkBoots, ReplacedEquipId = 1101 });

		Assert.Equal((ParkBoots, 1201u, false), (change.SourceEquipId, change.ReplacedEquipId, change.Failed));
		Assert.True(client.Take<PushPlayerDataMsg>().Data.Attributes.MainTotal() > before);
	}

	[Fact]
	public void A_jersey_cannot_be_worn_before_all_its_cards_are_collected()
	{
		var refusal = client.Ask(new ReplaceJersey { TargetId = SecondShirt });
		// A refusal is recognised by the order of the ids: they come back as a change from the
		// second shirt to the first. The successful change below has them the other way round.
		Assert.Equal((SecondShirt, FirstShirt), (refusal.SourceId, refusal.TargetId));

		Give(SecondShirt, 10);
		var change = client.Ask(new ReplaceJersey { TargetId = SecondShirt });
		Assert.Equal((FirstShirt, SecondShirt), (change.SourceId, change.TargetId));
	}

	[Fact]
	public void Owned_facial_features_can_be_used_after_a_change_of_gender()
	{
		const uint WonBeard = 21202, AnyMansHair = 20805;
		Give(WonBeard, 4);
		Assert.False(client.Ask(new ReplaceBaseAppearanceMsg { Part = (uint)Part.Beard, ReplacedId = WonBeard }).Failed);

		Assert.True(client.Ask(new ChangePlayerDataMSg { Nickname = "Ana", Gender = "female" }).Succeeded);

		// The change of gender takes the beard off, but the player still owns it and can put it on
		// again. The hair was never given to him, so it stays refused.
		Assert.NotEqual(WonBeard, server.Host.World.Players[client.Id].Wardrobe.Face.Beard);
		Assert.False(client.Ask(new ReplaceBaseAppearanceMsg { Part = (uint)Part.Beard, ReplacedId = WonBeard }).Failed);
		Assert.True(client.Ask(new ReplaceBaseAppearanceMsg { Part = (uint)Part.HairDecorate, ReplacedId = AnyMansHair }).Failed);
	}

	[Fact]
	public void Removing_a_printed_jersey_number_costs_diamonds()
	{
		Give(NumberThree, 1);

		Assert.Equal(0, client.Ask(new PrintJerseyNumber { JerseyId = FirstShirt, NumberId = NumberThree }).Record.Count);
		Assert.False(client.Ask(new PrintJerseyNumber { JerseyId = 61200, NumberId = NumberThree }).Succeeded);
		Assert.Equal(1, client.Ask(new TakeDownJerseyNumber { JerseyId = FirstShirt }).Record.Count);
		// Only the arrival of this message matters here. The new number of diamonds isn't
		// compared.
		client.Take<DiamondCountChangedMsg>();
	}

	[Fact]
	public void An_expired_special_number_is_removed_from_the_jersey()
	{
		Give(SpecialNumberForHours, 2);
		var numbers = server.Host.World.Catalogues.Wear.Numbers;
		// The granted item has a different id from the number that ends up in the wardrobe, so the
		// number is looked up there. Single also demands that the player has exactly one special
		// number.
		var number = server.Host.World.Players[client.Id].Wardrobe.Numbers.Values.Single(n => numbers[n.NumberId].Special).NumberId;
		Assert.True(client.Ask(new PrintJerseyNumber { JerseyId = FirstShirt, NumberId = number }).Succeeded);

		// A client whose clock is ahead may report too early that the jersey number has expired. The server must refuse this.
		client.Send(new RefreshExpiredNumberMsg());
		server.Wait(3);
		Assert.NotEqual(0, client.Take<RefreshExpiredNumberMsg>().ErrCode);

		// The count of 2 in the grant means two hours. This waits 7201 seconds, one more than
		// that, in steps of 300.
		server.Wait(2 * 3600 + 1, step: 300);

		// The client hasn't asked again, so the server must report the change by itself. A
		// NumberId of 0 means that nothing is printed on the jersey.
		Assert.Equal(0u, client.Take<GainJerseyMsg>().Jerseys.Single().NumberId);
	}

	[Fact]
	public void An_expired_costume_part_is_taken_off_and_can_be_renewed()
	{
		Give(KnightHelmet, 10);
		Assert.True(client.Ask(new ReplaceCostume { ToId = KnightHelmet }).Succeeded);

		// 2592001 seconds are 30 days and one second.
		server.Wait(2592001, step: 300);
		client.Pipe.Dispose();
		var reconnected = server.Connect();
		reconnected.Login(client.Token);
		reconnected.LoadProfile();
		Assert.Empty(reconnected.Take<EquipedCostume>().PartIds);
		// Several of these messages can arrive after the login, and some have no attributes. The
		// last one that has them is compared with what the server calculates without the costume
		// part.
		Assert.Equal(server.Host.World.Outfits.Attributes(server.Host.World.Players[client.Id]),
			reconnected.ReceiveMessages().OfType<PushPlayerDataMsg>().Last(p => p.Data.Attributes != null).Data.Attributes);

		Assert.False(reconnected.Ask(new ReplaceCostume { ToId = KnightHelmet }).Succeeded);
		Assert.True(reconnected.Ask(new ShopCostumeValidTime { PartId = KnightHelmet }).Succeeded);
		Assert.True(reconnected.Ask(new ReplaceCostume { ToId = KnightHelmet }).Succeeded);
	}

	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	public void Surplus_equipment_cards_are_converted_to_coins(int cardCount)
	{
		Give(ParkBall, 1000);
		// Enough coins for the three upgrades in the loop, so that only the rank decides whether
		// further cards are surplus.
		server.Change(client, player => player.Coins = 100000);
		for (var rank = 2; rank <= 4; rank++)
			Assert.False(client.Ask(new UpgradeEquipMsg { EquipId = ParkBall }).Failed);

		server.Change(client, player =>
		{
			// The balance is read immediately before the gift and compared within the same change,
			// so the difference comes from the gift alone. For two cards it must be twice the
			// configured rate.
			var (before, coinsPerCard) = (player.Coins, server.Host.World.Settings.Int("EquipConfigsMsg", "common_frag2coin"));
			var gift = server.Host.World.Gifts.Give(player, [new Grant(ParkBall, cardCount)], "test")[0];
			Assert.Equal((cardCount, coinsPerCard * cardCount),
				(gift.Content.Equips[0].Frag2CoinCount, gift.Content.Equips[0].TotalCoinCount));
			Assert.Equal(before + coinsPerCard * cardCount, player.Coins);
		});
	}

	[Fact]
	public void Every_chest_of_every_stadium_can_be_opened()
	{
		server.Change(client, player =>
		{
			var items = server.Host.World.Catalogues.Items.Message.Indexes.Where(i => i.IndexType == ECSIndexes.Types.IndexType.ChestDrop);
			// The player's own Stadium is the loop variable, so each gift is made for the stadium
			// being tested.
			foreach (var item in items)
				for (player.Stadium = 1; player.Stadium <= 8; player.Stadium++)
				{
					var content = server.Host.World.Gifts.Give(player, [new Grant(item.GlobalId, 1)], "test")[0].Content;
					Assert.Equal((int)item.GlobalId, content.ChestLvId);
					Assert.DoesNotContain(content.Equips, e => e.FragCount == 0);
					// Protobuf messages are compared by value. A chest with nothing but its
					// version and id would equal this message, so the test fails for an empty
					// chest.
					Assert.NotEqual(new ChestContent { Version = content.Version, ChestLvId = content.ChestLvId }, content);
				}
		});
	}

	[Fact]
	public void Equipping_a_skill_requires_an_unlocked_skill_slot()
	{
		var request = new ChangeSkillGrooveMsg
		{
			SkillId = 1,
			GroovePos = 0,
			GrooveType = GrooveType.ShootGroove,
			ChangeType = ChangeGrooveType.AddSkill,
		};

		Assert.True(client.Ask(request).Succeeded);
		// The copy constructor keeps the valid request unchanged, and each copy differs from it in
		// one field: first a slot that is still locked, then another skill.
		Assert.False(client.Ask(new ChangeSkillGrooveMsg(request) { GroovePos = 1 }).Succeeded);
		Assert.False(client.Ask(new ChangeSkillGrooveMsg(request) { SkillId = 2 }).Succeeded);
		Assert.True(client.Ask(new ChangeSkillGrooveMsg { GrooveType = GrooveType.ShootGroove }).Succeeded);
	}

	[Theory]
	[InlineData(1, 1, 2, true)]
	[InlineData(1, 2, 2, false)]
	[InlineData(3, 2, 3, true)]
	public void Higher_skill_levels_are_locked_until_the_player_unlocks_more_stadiums(
		int stadium, int levelBefore, int expectedLevel, bool isAllowed)
	{
		// With 5000 coins, the stadium decides the outcome. In stadium 1, level 1 rises to 2, but
		// level 2 is refused and the answer still says 2. In stadium 3, level 2 may rise to 3.
		server.Change(client, player => (player.Stadium, player.Coins, player.Skills[1].SkillLevel) = (stadium, 5000, levelBefore));

		var answer = client.Ask(new UpgradeSkillMsg { SkillId = 1 });

		Assert.Equal((isAllowed, expectedLevel), (answer.Succeeded, answer.SkillLevel));
	}
}
