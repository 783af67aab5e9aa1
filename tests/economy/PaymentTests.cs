using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class PaymentTests
{
	const uint PackSize = 220;

	static uint Diamonds => DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond;

	/// <summary>
	/// Opens the payment dialog for the first pack of diamonds, which is the second item in the list. The first item removes ads.
	/// </summary>
	static void TapPack(GameUnderTest game)
	{
		game.Wait(1);
		game.Touch(GameUnderTest.Middle(game.Find("BankContent")!.Children[1]));
		game.Tap("BuyBtn");
	}

	static void PayForDiamonds(GameUnderTest game)
	{
		game.Tap("VC_StoreButton");
		game.OpenTab(3);
		TapPack(game);
		game.Until(() => game.CanTap("Key1"), "the payment dialog");
	}

	[Fact]
	public void A_cancelled_payment_delivers_no_diamonds()
	{
		using var game = new GameUnderTest("payment", sandbox: true);
		game.Register("Pia");
		var atFirst = Diamonds;
		PayForDiamonds(game);
		game.SaveScreenshot("sheet", 1);
		game.Tap("CancelButton");
		game.Wait(1);
		Assert.Equal(atFirst, Diamonds);
		TapPack(game);
		game.Tap("Key1");
		game.TakeGifts();
		Assert.Equal(atFirst + PackSize, Diamonds);
		game.OpenTab(3);
		game.SaveScreenshot("bank", 1);
		game.OpenTab(1);
		game.SaveScreenshot("packs", 1);
		game.OpenTab(2);
		game.SaveScreenshot("week", 1);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData("Refused", false, false)]
	[InlineData("Forged", false, true)]
	[InlineData("Lost", true, true)]
	[InlineData("Twice", true, true)]
	public void Diamonds_are_delivered_exactly_once_for_each_valid_payment(string answer, bool comesAtOnce, bool comesInTheEnd)
	{
		using var game = new GameUnderTest("payment-" + answer, sandbox: true);
		game.Register("Pia");
		var atFirst = Diamonds;
		PayForDiamonds(game);
		game.SetPartnerAnswer("shop", answer);
		game.Tap("Key1");
		game.Wait(3);
		Assert.False(game.Shows("Win_CircleLoading(Clone)"));
		Assert.Equal(comesAtOnce ? atFirst + PackSize : atFirst, Diamonds);
		// Analytics events are sent every few seconds.
		game.Wait(6);
		Assert.Equal(comesAtOnce, game.ReadPartnerPage().Contains("transactionId"));

		game.Restart();
		game.Until(() => game.CanTap("MatchButton") || game.Shows("Win_RecieveGifts(Clone)"), "the hub");
		game.Wait(3);
		Assert.Equal(comesInTheEnd ? atFirst + PackSize : atFirst, Diamonds);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_purchase_is_delivered_even_if_the_server_crashes_after_the_payment()
	{
		using var game = new GameUnderTest("payment-killed", sandbox: true);
		game.Register("Pia");
		var atFirst = Diamonds;
		PayForDiamonds(game);
		game.SetPartnerAnswer("shop", "Lost");
		game.Tap("Key1");
		// In this frame, the server receives the payment. Restart the server before it can reply.
		game.Frame();
		game.RestartServer(2);
		game.Until(() => Diamonds == atFirst + PackSize, "the diamonds");
		// The rewards must not appear before the hub is open, because the player wouldn't see them.
		game.Until(() => game.Shows("RewardWord(Clone)"), "the purchased diamonds");
		Assert.Equal(ViewID.MainView, ViewManager.Instance.CurrentViewID);
		game.Wait(3);
		Assert.False(game.Shows("Win_CircleLoading(Clone)"));
		Assert.Equal(atFirst + PackSize, Diamonds);
	}

	[Fact]
	public void The_window_for_a_limited_time_pack_closes_after_the_purchase()
	{
		using var game = new GameUnderTest("offer", sandbox: true);
		game.Register("Pia");
		var atFirst = Diamonds;
		IapPackRecord pack = new() { Type = 0, Id = 1, EndTime = TimeHelper.utcNow + 3600 };
		MessageDispatcher.Instance.DispatchMessage(new IapPackRecordUpdateMsg { Record = pack });
		Assert.True(IapPackManager.Instance.HasNewPack(out var type));
		Win_IapPack.Open(type);
		game.SaveScreenshot("pack", 1);
		game.Tap("BuyButton");
		game.Tap("Key1");
		game.TakeGifts();
		game.OpenChest();
		game.Wait(1);
		// A skill pack opens automatically.
		game.Tap("Button");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.Equal(atFirst + 40, Diamonds);
		Assert.False(IapPackManager.Instance.HasNewPack(out _));
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData("US$6.99", 6.99f, 13.99f, "US$14")]
	[InlineData("6.99€", 6.99f, 13.99f, "14€")]
	[InlineData("¥ 1,200", 8f, 12f, "¥1800")]
	[InlineData("$4.99", 4.99f, 10f, "$10")]
	[InlineData("1,99 €", 1.99f, 3.99f, "4€")]
	[InlineData("1.299,50 ₺", 8f, 8f, "1300₺")]
	public void Prices_are_converted_to_the_players_currency(string local, float dollars, float wanted, string told) =>
		Assert.Equal(told, IAPPriceTool.GetCurrentPriceFormat(local, dollars, wanted));

	[Theory]
	[InlineData(0, 0, 1)]
	[InlineData(1, 0, 2)]
	[InlineData(1, 1, 3)]
	public void Buying_a_daily_pack_replaces_it_with_the_pack_of_the_next_level(int first, int second, int onSale)
	{
		IapPackManager packs = new();
		IapCyclePackConfg other = new() { Id = 9, Name = "other", Level = 1, Type = 1 };
		packs.ReciveMessage(new IapPackConfigMsg { CycleConfigs = { Level(1), Level(2), Level(3), other } });
		packs.ReciveMessage(new IapCycelPackRecordMsg
		{
			Records = { new IapCyclePackRecord { Id = 1, BuyCount = first }, new IapCyclePackRecord { Id = 2, BuyCount = second } },
		});
		Assert.Equal([onSale], packs.currDailyPacks.Select(p => p.Id));
		Assert.Equal([9], packs.currMonthlyPacks.Select(p => p.Id));

		static IapCyclePackConfg Level(int level) => new() { Id = level, Name = "chain", Level = level, BuyLimit = 1, Price = 1 };
	}
}
