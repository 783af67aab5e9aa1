/*
 * Buys from the store as a registered player and compares the answers with the player's record on
 * the server. Purchases with real money are signed JSON orders: InstallStoreKey provides the key
 * and CreateOrder signs with it, while purchases with diamonds are plain requests. The constructor
 * registers the player, whose login messages stay unread, so tests can take the offers from them,
 * but only before they call DiscardMessages. Tests that cross midnight set the clock directly.
 */
using System.Security.Cryptography;
using System.Text;
using Server;
using Zt4Proto;
using PackageInfoManager = ZT4.Client.PackageInfoManager;

namespace Tests;

public sealed class ShopTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly ServerClient client;

	public ShopTests()
	{
		client = server.Register("Ana");
	}

	public void Dispose() => server.Dispose();

	/// <summary>
	/// Looks up the record on each use, so that the tests see the current one after a request or
	/// restart.
	/// </summary>
	Player Player => server.Host.World.Players[client.Id];

	/// <summary>Creates a key pair and installs its public key, so that the server accepts orders signed with the private key.</summary>
	RSA InstallStoreKey()
	{
		var key = RSA.Create(2048);
		// The server is already running at this point, so the tests rely on it finding a key that
		// was added after its start.
		Directory.CreateDirectory(Path.Combine(server.Folder, "keys"));
		File.WriteAllText(Path.Combine(server.Folder, "keys", "store.pem"), key.ExportSubjectPublicKeyInfoPem());
		return key;
	}

	static GoogleBuyItem CreateOrder(RSA key, string product, string orderId)
	{
		var data = $$"""{"orderId":"{{orderId}}","productId":"{{product}}","purchaseToken":"t"}""";
		// The signature covers the exact bytes of the JSON text, so the same string must be signed
		// and sent.
		var signature = key.SignData(Encoding.UTF8.GetBytes(data), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
		return new() { Sku = product, SigntureData = data, Signture = Convert.ToBase64String(signature) };
	}

	[Fact]
	public void A_store_order_that_is_sent_twice_is_delivered_only_once()
	{
		using var key = InstallStoreKey();
		var order = CreateOrder(key, "gempack_1", "o-1");
		var diamondsBefore = Player.Diamonds;

		client.Ask(order, out GoogleConsumePurchase first);
		client.Ask(order, out GoogleConsumePurchase second);

		// The repeated order is also confirmed, although it delivers nothing more.
		Assert.Equal((true, "t", true), (first.Succeeded, first.Token, second.Succeeded));
		Assert.Equal(220u, client.Take<GemOrCoinDealMsg>().PackageContent[0].Count);
		// Take removed the only delivery, so a second one would be found here.
		Assert.False(client.Has<GemOrCoinDealMsg>());
		Assert.Equal((diamondsBefore + 220, 7, 20), (Player.Diamonds, Player.AdTickets, Player.VipExp));
	}

	[Fact]
	public void Every_product_in_the_store_can_be_bought()
	{
		using var key = InstallStoreKey();
		// Must be taken before the loop, which discards the unread login messages.
		var config = client.Take<IapPackConfigMsg>();
		// Cycle packs with the price 0 are left out, because they are collected without an order.
		string[] products = ["gempack_3", "coinpack_1", "package_1", "package_daily", "package_cycle",
			.. config.Configs.Select(c => c.GoogleId), .. config.CycleConfigs.Where(c => c.Price > 0).Select(c => c.GoogleId)];
		foreach (var product in products)
		{
			client.DiscardMessages();
			server.Wait(1);
			// The product name is also used as order id, so no two different products share an
			// order.
			client.Ask(CreateOrder(key, product, product), out GoogleConsumePurchase purchase);
			Assert.True(purchase.Succeeded, product);
			// The kind of product decides which of these messages delivers it.
			Assert.True(client.Has<GainRewardMsg>() || client.Has<GemOrCoinDealMsg>() || client.Has<NewGiftPackageMsg>(), product);
		}
	}

	[Fact]
	public void A_festival_pack_paid_for_before_midnight_is_still_delivered_on_the_next_day()
	{
		using var key = InstallStoreKey();
		// Asks for the offer anew each time, so the result follows the clock. Single also checks
		// that there is exactly one pack.
		NewGiftBag CurrentPack() => server.Host.World.GiftBags.Festival(Player).ActivityPacks.Single().ActivityPack_.Single();
		var paidPack = CurrentPack();
		// Moves the system time to the exact end of the pack, where the next one is already on
		// offer.
		server.Clock.Set(DateTimeOffset.FromUnixTimeSeconds(paidPack.EndTime));
		var nextPack = CurrentPack();
		client.DiscardMessages();

		client.Send(CreateOrder(key, PackageInfoManager.GetPackageSku(paidPack.Packid)!, "late"));
		var delivery = client.Take<NewGiftPackageMsg>();
		Assert.Equal((paidPack.Packid, paidPack.Gifts[0].ItemId), (delivery.PackageId, delivery.PackageContent[0].Id));
		// The late delivery must not count as a purchase of the new pack, which can still be
		// bought below.
		Assert.Equal((nextPack.Packid, 0), (CurrentPack().Packid, CurrentPack().BoughtCount));

		client.Send(CreateOrder(key, PackageInfoManager.GetPackageSku(nextPack.Packid)!, "in time"));
		Assert.Equal(nextPack.Gifts[0].ItemId, client.Take<NewGiftPackageMsg>().PackageContent[0].Id);
		Assert.Equal(1, CurrentPack().BoughtCount);
	}

	[Fact]
	public void A_paid_equipment_pack_is_delivered_even_if_its_offer_has_expired()
	{
		const int Ball = 7, ParkBall = 1102;
		using var key = InstallStoreKey();
		// The offer ended one second ago. The order only names a general ball pack, so the server
		// needs this record to find out which ball was paid for.
		server.Change(client,
			player => player.Shop.Offers.Add(new IapPackRecord { Type = Ball, Id = 1, Param = $"{ParkBall}", EndTime = server.Host.World.Now - 1 }));
		var reconnected = server.LoginAgain(client);

		reconnected.Send(CreateOrder(key, "equipment_pack_ball", "o-1"));

		Assert.Contains(reconnected.Take<GainRewardMsg>().Rewards, static r => r is { Id: ParkBall, Count: 10 });
	}

	[Fact]
	public void A_store_order_with_a_forged_signature_is_refused()
	{
		using var key = InstallStoreKey();
		var order = CreateOrder(key, "gempack_1", "o-1");
		// Data and Sku are changed in the same way after signing, so they agree with each other
		// and only the signature doesn't match.
		order.SigntureData = order.SigntureData.Replace("gempack_1", "gempack_6");
		order.Sku = "gempack_6";
		var diamondsBefore = Player.Diamonds;

		client.Ask(order, out GoogleConsumePurchase answer);

		Assert.False(answer.Succeeded);
		Assert.False(client.Take<GemOrCoinDealMsg>().Succeeded);
		Assert.Equal(diamondsBefore, Player.Diamonds);
	}

	[Fact]
	public void Store_orders_are_refused_if_the_public_key_is_missing()
	{
		// The order is signed correctly, but its public key is never installed.
		using var key = RSA.Create(2048);
		client.Ask(CreateOrder(key, "gempack_1", "o-1"), out GoogleConsumePurchase answer);
		Assert.False(answer.Succeeded);
	}

	[Fact]
	public void The_price_of_a_daily_equipment_offer_rises_with_each_purchase()
	{
		var offers = client.Take<InitStoreMsg>().DailyStore;
		server.Change(client, player => player.Diamonds = 10000);

		List<long> prices = [];
		var diamonds = Player.Diamonds;
		// Buys until the server refuses. The price of each purchase is the difference in diamonds.
		while (client.Ask(new BuyEquip { Id = offers.Equip.CommonEquipId }) is { IsSucceed: true, ShopedCount: > 0 })
		{
			prices.Add(diamonds - Player.Diamonds);
			diamonds = Player.Diamonds;
		}

		Assert.Equal((offers.Config.MaxCount, offers.Equip.CommonPrice), (prices.Count, prices[0]));
		// Sorting and removing duplicates changes nothing only if the prices strictly rise: 10,
		// 20, 20 would lose its last value.
		Assert.Equal(prices.Order().Distinct(), prices);
		// The refused attempt that ended the loop must not have cost anything.
		Assert.Equal(10000 - prices.Sum(), Player.Diamonds);
	}

	[Fact]
	public void Purchases_after_midnight_are_refused_until_the_client_shows_the_new_prices()
	{
		server.Change(client, player => player.Diamonds = 1000);
		var oldOffers = client.Take<InitStoreMsg>().DailyStore.Equip;
		server.Clock.Set(DateTimeOffset.FromUnixTimeSeconds(server.Host.World.NextMidnight));
		// Lets the server reach the new day and drops what it sent, so the offers taken below
		// arrived after this point.
		client.DiscardMessages();

		// The client still asks for yesterday's item. The refusal comes with the new offers, and
		// after that a purchase is possible.
		Assert.False(client.Ask(new BuyEquip { Id = oldOffers.CommonEquipId }).IsSucceed);
		Assert.Equal(1000, Player.Diamonds);

		var offers = client.Take<DailyStore>().Equip;
		Assert.NotEqual(oldOffers.LastRefreshTime, offers.LastRefreshTime);
		Assert.True(client.Ask(new BuyEquip { Id = offers.CommonEquipId }).IsSucceed);
	}

	[Fact]
	public void The_store_only_sells_equipment_cards_that_the_player_can_use()
	{
		const uint ParkBall = 1102, LaterBall = 1106;
		server.Change(client, player => player.Diamonds = 1000);

		Assert.False(client.Ask(new ISShopItemMsg { ItemId = LaterBall }).Succeeded);
		var purchaseCount = 0;
		// Each purchase costs 15 diamonds for 10 cards; the loop ends with the first refusal.
		while (client.Ask(new ISShopItemMsg { ItemId = ParkBall }) is { Succeeded: true, Count: 10 })
			Assert.Equal(1000 - 15 * ++purchaseCount, Player.Diamonds);
		Assert.Equal(1000 - 15 * purchaseCount, Player.Diamonds);
		// 1000 diamonds would pay for 66 purchases, so stopping at 60 or fewer shows that
		// something other than the diamonds set the limit.
		Assert.InRange(purchaseCount, 1, 60);
	}

	[Fact]
	public void The_weekly_bag_in_the_store_can_be_bought_once_a_week()
	{
		server.Change(client, player => player.Diamonds = 1000);
		var request = new ASShopGiftBagMsg { GiftBagId = client.Take<ActivityStoreMsg>().GiftBags.Single().Id, Count = 1 };

		Assert.True(client.Ask(request) is { Succeeded: true, GiftChestsContent.Count: 1, GiftEquips.Count: 2 });
		Assert.False(client.Ask(request).Succeeded);
		// The bag costs 50 diamonds, and the refused second purchase costs nothing.
		Assert.Equal(950, Player.Diamonds);

		// Seven days of 86400 seconds after the start of this week is the first second of the next
		// one.
		server.Clock.Set(DateTimeOffset.FromUnixTimeSeconds(server.Host.World.Leagues.Clock.WeekStart + 7 * 86400));
		Assert.True(client.Ask(request).Succeeded);
	}

	[Fact]
	public void A_rare_item_offered_instead_of_an_epic_one_has_the_price_of_a_rare_item()
	{
		// In the first stadium, the store has no epic items yet, so it offers a rare one instead.
		var offers = client.Take<InitStoreMsg>().DailyStore.Equip;
		server.Change(client, player => player.Diamonds = 1000);

		Assert.True(client.Ask(new BuyEquip { Id = offers.EpicEquipId }).IsSucceed);

		// The rare price is both shown for the epic slot and actually paid.
		Assert.Equal((offers.RarePrice, 1000 - offers.RarePrice), (offers.EpicPrice, Player.Diamonds));
	}

	[Fact]
	public void One_store_chest_per_day_is_free_after_watching_a_video()
	{
		server.Change(client, player => player.Diamonds = 1000);
		ChSShopChestMsg request = new() { ChestLvId = 30201, Count = 1 };
		var refused = client.Ask(request);
		// Before a video was watched, the request is refused with a hint to watch one, and no
		// diamonds are taken.
		Assert.Equal((false, BuyType.Ads, 1000), (refused.Succeeded, refused.Type, Player.Diamonds));

		// The client reports the start of the video twice. The second report must not restart the timer.
		foreach (var (playing, seconds) in new[] { (true, 2), (true, 1), (false, 3) })
		{
			// Six seconds pass between the first start and the purchase; counted from the second
			// report, there would be only four.
			client.Send(new StartWatchVideo { PlayingVideo = playing });
			server.Wait(seconds);
		}

		Assert.True(client.Ask(request).Succeeded);
		Assert.Equal(1000, Player.Diamonds);
		// The free chest is used up, so the same request now costs 35 diamonds.
		Assert.True(client.Ask(request).Succeeded);
		Assert.Equal(965, Player.Diamonds);
	}

	[Fact]
	public void The_free_pack_in_the_store_can_be_collected_once_a_day()
	{
		client.DiscardMessages();
		client.Ask(new BuyIapPackMsg { PackId = "cycle_free_daily" });
		client.Take<GainRewardMsg>();
		client.Ask(new BuyIapPackMsg { PackId = "cycle_free_daily" });
		// A pack that isn't free must not be given away through this request either.
		client.Ask(new BuyIapPackMsg { PackId = "cycle_pack_chest_1_1" });
		Assert.False(client.Has<GainRewardMsg>());
	}

	[Fact]
	public void Every_special_jersey_number_is_available_as_a_reward()
	{
		const int StreakNumber = 1;
		var world = server.Host.World;
		HashSet<uint> streakNumbers = [.. world.Streaks.Message.Rewards.Select(NumberOf)];
		HashSet<uint> packNumbers =
			[.. world.CyclePacks.Configs.Where(static p => p.Price == 0).SelectMany(static p => p.Rewards).Select(NumberOf)];
		// VIP levels award a random number from a group, so the index of the group is collected
		// instead of a number id.
		HashSet<uint> vipNumbers = [.. world.Vip.Message.Configs.SelectMany(static l => l.Rewards)
			.Select(r => world.Catalogues.Items[(uint)r.GlobalId])
			.Where(static i => i.Kind == ECSIndexes.Types.IndexType.RandomNumber).Select(static i => i.Index)];

		// A number of rank 2, for example, is available if a VIP level awards group 12. The icon
		// names the number in a failure.
		foreach (var number in world.Catalogues.Wear.Numbers.Values.Where(static n => n.Special))
			Assert.True(number.Number == StreakNumber
				? streakNumbers.Contains(number.NumberId)
				: packNumbers.Contains(number.NumberId) || vipNumbers.Contains((uint)number.Rank + 10), number.Icon);

		// Returns 0 for rewards that aren't jersey numbers.
		uint NumberOf(Attachment reward) =>
			world.Catalogues.Items[(uint)reward.GlobalId] is (ECSIndexes.Types.IndexType.JerseyNumber, var id) ? id : 0;
	}

	[Theory]
	[InlineData(1)]
	[InlineData(3)]
	public void Daily_offers_never_contain_the_same_item_twice(int stadium)
	{
		Player.Stadium = stadium;
		for (var day = 0; day < 50; day++)
		{
			// Forces new equipment offers in each round, because the clock doesn't move here.
			Player.Shop.Equipment = null;
			var discounts = server.Host.World.DailyShop.Discounts(Player);
			// Read only after Discounts, which fills in the equipment offers that were just
			// cleared.
			var equipmentOffers = Player.Shop.Equipment!;
			uint[] offers =
			[
				equipmentOffers.CommonEquipId, equipmentOffers.RareEquipId, equipmentOffers.EpicEquipId,
				discounts.Type1Id, discounts.Type2Id, discounts.Type3Id,
			];
			Assert.Equal(offers.Distinct(), offers);
		}
	}

	/// <param name="secondsAfterMidnight">When the video starts. The server sends the new offers a moment after midnight</param>
	[Theory]
	[InlineData(-5)]
	[InlineData(0)]
	public void A_video_that_ends_after_midnight_still_unlocks_the_discount_of_the_previous_day(int secondsAfterMidnight)
	{
		var discountItemId = client.Take<InitStoreMsg>().StoreDiscountMsg.Type1Id;
		// The server doesn't run between this and the start of the video. With -5, the video spans
		// midnight; with 0, it starts before the server has handled the new day.
		server.Clock.Set(DateTimeOffset.FromUnixTimeSeconds(server.Host.World.NextMidnight + secondsAfterMidnight));
		client.Send(new StartWatchVideo { PlayingVideo = true });
		server.Wait(10);
		client.DiscardMessages();

		client.Send(new BuyDiscountItemMsg { Id = discountItemId });
		Assert.False(client.Has<FaildInfoMsg>());
		// One video unlocks one purchase, so the same request is now refused.
		client.Ask(new BuyDiscountItemMsg { Id = discountItemId }, out FaildInfoMsg _);
	}

	[Fact]
	public void A_discounted_item_can_be_bought_once_after_watching_a_video()
	{
		var item = client.Take<InitStoreMsg>().StoreDiscountMsg.Type1Id;
		var request = new BuyDiscountItemMsg { Id = item };
		// Without a video, the purchase is refused. Taking the refusal here keeps it from being
		// mistaken for the next one.
		client.Ask(request, out FaildInfoMsg _);
		client.Ask(new BuyDiscountItemMsg { Id = 1 }, out FaildInfoMsg notOfferedRefusal);
		Assert.Equal(FaildInfo.HaveRefresh, notOfferedRefusal.Faildinfo);

		client.DiscardMessages();
		client.Send(new StartWatchVideo { PlayingVideo = true });
		server.Wait(10);
		client.Ask(request, out DiscountStoreMsg offers);
		Assert.Equal(1, offers.Type1BoughtCount);
		// The item was already bought, so the reason differs from that for an item that isn't on
		// offer.
		client.Ask(request, out FaildInfoMsg refusal);
		Assert.Equal(FaildInfo.HaveBounght, refusal.Faildinfo);
	}
}
