/*
 * The constructor sorts the goods table into coin packs and equipment, both priced in diamonds.
 * Message combines these lists with the offers of the other shop classes. The two Buy methods
 * check the request, take the payment, hand over the goods and return the amount, with 0 for a
 * refusal.
 */
using Zt4Proto;

namespace Server;

/// <summary>Sends the store's content, and sells items with fixed prices.</summary>
sealed class Storefront
{
	readonly World world;
	readonly List<ISItemData> equipment = [];
	readonly List<CoSCoinPackData> coins = [];

	public Storefront(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("diamond-goods"))
			if (row.OneOf("kind", "coins", "equipment") == "coins")
				coins.Add(new()
				{
					CoinPackId = row.UInt("id"),
					CoinCount = row.Int("count"),
					Price = row.Int("price"),
					DiscountRate = (float)row.Number("discount_rate"),
				});
			else
				equipment.Add(new()
				{
					ItemId = row.UInt("id"),
					Bundle = row.Int("count"),
					Price = row.Int("price"),
					DiscountRate = (float)row.Number("discount_rate"),
				});
	}

	/// <summary>
	/// Building this isn't a pure read: DailyShop draws new offers if the day has changed, and
	/// notes in the session which day the client now shows.
	/// </summary>
	public InitStoreMsg Message(Session session) => new()
	{
		DailyStore = world.DailyShop.Message(session),
		ActivityStore = world.GiftBags.Festival(session.Player),
		ChestStoreMsg = world.Catalogues.Chests.Store,
		ItemStoreMsg = new() { ItemsData = { equipment } },
		CoinStoreMsg = new() { CoinPacksData = { coins } },
		DiamondStoreMsg = new(),
		StoreGemMsg = world.MoneyPacks.Message(session.Player),
		StoreDiscountMsg = world.DailyShop.Discounts(session.Player),
	};

	public int BuyCoins(Session session, uint id)
	{
		// Payment is the last condition, so an unknown pack id costs nothing.
		if (coins.Find(c => c.CoinPackId == id) is not { } pack || !world.Wallet.PayDiamonds(session.Player, pack.Price, "coin pack"))
			return 0;

		world.Gifts.GiveInAnswer(session, [new(Wallet.CoinItem, pack.CoinCount)], "coin pack");
		return pack.CoinCount;
	}

	/// <summary>
	/// Sells the player cards for upgrading a piece of equipment. Returns how many cards the player got, or 0 if the purchase was refused.
	/// </summary>
	public int BuyEquipment(Session session, uint id)
	{
		var player = session.Player;
		// The order of the checks matters. An id that isn't sold stops before the catalogue
		// lookup, which would throw for an unknown key, and diamonds are only taken once the
		// stadium level and the missing cards allow the sale.
		if (equipment.Find(e => e.ItemId == id) is not { } item || world.Catalogues.Wear.Equipment[id].StadiumLv > player.Stadium
			|| world.Gifts.Chests.CardsMissing(player, id) <= 0 || !world.Wallet.PayDiamonds(player, item.Price, "equipment"))
			return 0;

		world.Gifts.GiveInAnswer(session, [new(id, item.Bundle)], "equipment");
		return item.Bundle;
	}
}
