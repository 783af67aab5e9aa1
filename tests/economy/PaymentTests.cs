using System.Security.Cryptography;
using System.Text;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class PaymentTests : IDisposable
{
	/// <summary>A payment service that takes the money at once and signs for it.</summary>
	sealed class Till : IBilling
	{
		public readonly RSA Key = RSA.Create(2048);
		public readonly List<string> Consumed = [];

		public void Intial(string inAppSkus) => PayManager.Instance.GetSkuDetails("Successed;gempack_1,1,99 €;cycle_pack_chest_1_1,1,99 €;pack_upgrade,0,99 €;;gempack_2,never read");

		public void QueryPurchasesInApp()
		{
		}

		public void Pay(string productId)
		{
			var data = $$"""{"orderId":"o-{{productId}}","productId":"{{productId}}","purchaseToken":"t;{{productId}}"}""";
			var signature = Convert.ToBase64String(Key.SignData(Encoding.UTF8.GetBytes(data), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1));
			PayManager.Instance.GooglePayResultMessgae($"Success;{productId};{signature};{data}");
		}

		public void ConsumeInAppPurchase(string purchaseToken) => Consumed.Add(purchaseToken);
	}

	readonly Till till = new();

	public PaymentTests() => GoogleIAPManager.Platform = till;

	public void Dispose() => GoogleIAPManager.Platform = null;

	[Fact]
	public void Diamonds_that_were_paid_for_arrive_and_the_purchase_is_consumed()
	{
		using var game = new GameUnderTest("payment");
		game.TrustStoreKey(till.Key.ExportSubjectPublicKeyInfoPem());
		game.Register("Pia");
		game.Tap("VC_StoreButton");
		game.Turn(3);
		game.Picture("bank", 1);
		Assert.Equal("1,99 €", game.Find("PriceText")!.Get<Engine.Text>()!.Value);
		game.Tap("VC_GemPack(Clone)");
		game.Tap("BuyBtn");
		game.TakeGifts();
		Assert.Equal(["t;gempack_1"], till.Consumed);
		Assert.Equal(240u, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		game.Turn(1);
		game.Picture("packs", 1);
		game.Turn(2);
		game.Picture("week", 1);
		Assert.Empty(game.Errors);
	}

	[Fact]
	public void An_offered_pack_is_bought_and_its_window_closes_after_the_gifts()
	{
		using var game = new GameUnderTest("offer");
		game.TrustStoreKey(till.Key.ExportSubjectPublicKeyInfoPem());
		game.Register("Pia");
		MessageDispatcher.Instance.DispatchMessage(new IapPackRecordUpdateMsg { Record = new() { Type = 0, Id = 1, EndTime = TimeHelper.utcNow + 3600 } });
		Assert.True(IapPackManager.Instance.HasNewPack(out var type));
		ViewManager.Instance.OpenWindow(WindowID.Win_IapPack, false, type);
		game.Picture("pack", 1);
		game.Tap("BuyButton");
		game.TakeGifts();
		game.PassChest();
		game.Wait(1);
		// A pack of skills opens by itself.
		game.Tap("Button");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.Equal(60u, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		Assert.False(IapPackManager.Instance.HasNewPack(out _));
		Assert.Empty(game.Errors);
	}

	[Theory]
	[InlineData("US$6.99", 6.99f, 13.99f, "US$14")]
	[InlineData("6.99€", 6.99f, 13.99f, "14€")]
	[InlineData("¥ 1,200", 8f, 12f, "¥1800")]
	public void Prices_are_told_in_the_players_own_money(string local, float dollars, float wanted, string told) =>
		Assert.Equal(told, IAPPriceTool.GetCurrentPriceFormat(local, dollars, wanted));

	[Theory]
	[InlineData(0, 0, 1)]
	[InlineData(1, 0, 2)]
	[InlineData(1, 1, 3)]
	public void The_next_level_of_a_pack_is_on_sale_when_the_one_before_is_used_up(int first, int second, int onSale)
	{
		IapPackManager packs = new();
		packs.ReciveMessage(new IapPackConfigMsg { CycleConfigs = { Level(1), Level(2), Level(3), new IapCyclePackConfg { Id = 9, Name = "other", Level = 1, Type = 1 } } });
		packs.ReciveMessage(new IapCycelPackRecordMsg { Records = { new IapCyclePackRecord { Id = 1, BuyCount = first }, new IapCyclePackRecord { Id = 2, BuyCount = second } } });
		Assert.Equal([onSale], packs.currDailyPacks.Select(p => p.Id));
		Assert.Equal([9], packs.currMonthlyPacks.Select(p => p.Id));

		static IapCyclePackConfg Level(int level) => new() { Id = level, Name = "chain", Level = level, BuyLimit = 1, Price = 1 };
	}
}
