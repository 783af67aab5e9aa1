/*
 * Reads the order from the store's signed data, checks it, and gives the goods if the order is
 * new. GiveProduct searches the money packs, gift bags, special offers and cycle packs in that
 * order, and the first match delivers. The purchase table remembers handled orders across
 * requests, so it decides whether a repeated order gives anything.
 */
using System.Text.Json;
using Zt4Proto;

namespace Server;

/// <summary>
/// Handles purchases with real money. The client repeats each order until the server confirms it, but the player only gets the purchase
/// once.
/// </summary>
sealed class RealPurchase : Handler<GoogleBuyItem>
{
	int ticketsPerDollar, vipPointsPerDollar;

	protected override void Start()
	{
		ticketsPerDollar = World.Settings.Int("GemOrCoinDealMsg", "ad_tickets");
		vipPointsPerDollar = World.Settings.Int("GemOrCoinDealMsg", "vip_exp");
	}

	protected override void Handle(Session session, GoogleBuyItem request)
	{
		var (order, product, token) = Read(request);
		// The product is taken from the signed text, and the SKU sent beside it must match. Read
		// returns an empty order id for unreadable data, which is refused here before the
		// signature is checked.
		if (order.Length == 0 || product != request.Sku || !World.Signatures.IsSigned(Signatures.Store, request.SigntureData, request.Signture))
		{
			Refuse(session, request);
			return;
		}
		if (World.Store.Query("SELECT 1 FROM purchase WHERE order_id = $1", _ => true, order).Count == 0)
		{
			// The order is recorded before the goods are given, so a repeat finds this row, skips
			// the block and is only confirmed again.
			World.Store.Change("INSERT INTO purchase (order_id, player, product, time) VALUES ($1, $2, $3, $4)",
				order, session.PlayerId, product, World.Now);
			GiveProduct(session, product);
		}
		session.Send(new GoogleConsumePurchase { Succeeded = true, Token = token, Reissue = request.Reissue });
	}

	static (string Order, string Product, string Token) Read(GoogleBuyItem request)
	{
		try
		{
			using var data = JsonDocument.Parse(request.SigntureData);
			// A missing property, a value that isn't a string or a root that isn't an object gives
			// an empty text instead of an exception.
			string Text(string name) => data.RootElement.ValueKind == JsonValueKind.Object && data.RootElement.TryGetProperty(name, out var value)
				&& value.ValueKind == JsonValueKind.String ? value.GetString()! : "";
			return (Text("orderId"), Text("productId"), Text("purchaseToken"));
		}
		catch (JsonException)
		{
			return ("", "", "");
		}
	}

	/// <summary>Refuses a purchase. The client expects a different type of response for each kind of product.</summary>
	void Refuse(Session session, GoogleBuyItem request)
	{
		session.Send(World.MoneyPacks.Find(request.Sku) != null ? new GemOrCoinDealMsg()
			: World.GiftBags.Find(request.Sku) != null ? new NewGiftPackageMsg()
			: new BuyIapPackMsg { PackId = request.Sku });
		// Succeeded stays false and no token is sent, so this doesn't confirm the order.
		session.Send(new GoogleConsumePurchase { Reissue = request.Reissue });
	}

	void GiveProduct(Session session, string product)
	{
		var player = session.Player;
		if (World.MoneyPacks.Find(product) is { } pack)
		{
			// A pack marked as doubled gives twice its amount once per player: 100 becomes 200 on
			// the first purchase and stays 100 after that.
			var amount = pack.Doubled && !player.Shop.PacksBoughtDoubled.Contains(pack.Id) ? 2 * pack.Amount : pack.Amount;
			if (amount > pack.Amount)
				player.Shop.PacksBoughtDoubled.Add(pack.Id);
			var gifts = World.Gifts.GiveInAnswer(session, [new(pack.Iscash ? Wallet.DiamondItem : Wallet.CoinItem, amount)], $"pack {product}");
			// The price is rounded before it is multiplied, so 4.99 counts as 5 and 0.49 as 0.
			player.AdTickets += (int)MathF.Round(pack.Price) * ticketsPerDollar;
			session.Send(new GemOrCoinDealMsg
			{
				Packid = pack.Id,
				Iscash = pack.Iscash,
				Succeeded = true,
				PackageContent = { gifts.Select(g => g.AsPackage()) },
			});
			AddVipPoints(player, pack.Price);
		}
		else if (World.GiftBags.Find(product) is { } bag)
		{
			World.GiftBags.RecordPurchase(player, bag);
			var gifts = World.Gifts.GiveInAnswer(session, bag.Gifts, $"pack {product}");
			session.Send(new NewGiftPackageMsg { PackageId = bag.Id, Success = true, PackageContent = { gifts.Select(g => g.AsPackage()) } });
			AddVipPoints(player, bag.Price);
		}
		else if (World.Offers.Has(product))
		{
			World.Offers.Give(session, product);
			AddVipPoints(player, World.Offers.Message.Configs.First(c => c.GoogleId == product).Price);
		}
		else if (World.CyclePacks.Has(product))
		{
			// Daily and weekly packs already contain ad tickets and membership points, so don't add any here.
			World.CyclePacks.Give(session, product, isPaid: true);
			session.Send(new BuyIapPackMsg { PackId = product });
		}

		session.Send(ClientSync.Goods(player));
		// Must follow the branches above, so that it carries the points they added.
		session.Send(new VipRecordMsg { Exp = player.VipExp });
		if (!player.Shop.HasPaid)
			session.Send(new FirstRechargeMsg { Sucess = true });
		player.Shop.HasPaid = true;
	}

	void AddVipPoints(Player player, float price)
	{
		player.VipExp += (int)MathF.Round(price) * vipPointsPerDollar;
		World.Vip.UpdateLevel(player);
	}
}
