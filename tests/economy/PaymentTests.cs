/*
 * Checks that payments bring the purchased goods once, and that prices and daily packs are worked
 * out correctly. The payment tests go through the store to a simulated payment dialog, where
 * "Key1" confirms, and choose how the shop answers. They compare the client's diamonds with the
 * balance before the payment, so a missing and a repeated delivery both show up. The tests for
 * prices and daily packs need no running game.
 */
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class PaymentTests
{
	const uint PackSize = 220;

	/// <summary>
	/// The balance that the client knows, which changes only once the server's update has arrived.
	/// </summary>
	static uint Diamonds => DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond;

	/// <summary>
	/// Opens the payment dialog for the first pack of diamonds, which is the second item in the list. The first item removes ads.
	/// </summary>
	static void TapPack(GameUnderTest game)
	{
		game.Wait(1);
		game.Touch(GameUnderTest.CenterOf(game.Find("BankContent")!.Children[1]));
		game.Tap("BuyBtn");
	}

	/// <summary>
	/// Stops at the open dialog without confirming, so that the caller can still cancel or choose
	/// the shop's answer.
	/// </summary>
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
		var diamondsBefore = Diamonds;
		PayForDiamonds(game);
		game.SaveScreenshot("sheet", 1);
		game.Tap("CancelButton");
		game.Wait(1);
		Assert.Equal(diamondsBefore, Diamonds);
		// The store is still open after the cancellation. Buying the same pack now shows that the
		// cancelled attempt doesn't block it.
		TapPack(game);
		game.Tap("Key1");
		game.TakeGifts();
		Assert.Equal(diamondsBefore + PackSize, Diamonds);
		game.OpenTab(3);
		game.SaveScreenshot("bank", 1);
		game.OpenTab(1);
		game.SaveScreenshot("packs", 1);
		game.OpenTab(2);
		game.SaveScreenshot("week", 1);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// A refused payment never delivers. A forged answer delivers nothing at first, but the valid
	/// payment behind it is delivered after a restart. The other two deliver at once, and the
	/// restart must not add a second delivery.
	/// </summary>
	[Theory]
	[InlineData("Refused", false, false)]
	[InlineData("Forged", false, true)]
	[InlineData("Lost", true, true)]
	[InlineData("Twice", true, true)]
	public void Diamonds_are_delivered_exactly_once_for_each_valid_payment(
		string shopAnswer, bool isDeliveredImmediately, bool isDeliveredEventually)
	{
		using var game = new GameUnderTest("payment-" + shopAnswer, sandbox: true);
		game.Register("Pia");
		var diamondsBefore = Diamonds;
		PayForDiamonds(game);
		// Set the answer after the dialog has opened and before the payment is confirmed, so that
		// it applies to this payment.
		game.SetPartnerAnswer("shop", shopAnswer);
		game.Tap("Key1");
		game.Wait(3);
		Assert.False(game.Shows("Win_CircleLoading(Clone)"));
		Assert.Equal(isDeliveredImmediately ? diamondsBefore + PackSize : diamondsBefore, Diamonds);
		// Analytics events are sent every few seconds.
		game.Wait(6);
		// A purchase must be reported to analytics only if it was delivered.
		Assert.Equal(isDeliveredImmediately, game.ReadPartnerPage().Contains("transactionId"));

		game.Restart();
		// A late delivery can cover the hub with the gift window, so the match button may be out
		// of reach.
		game.Until(() => game.CanTap("MatchButton") || game.Shows("Win_RecieveGifts(Clone)"), "the hub");
		game.Wait(3);
		// Compared with the balance before the payment: a second delivery would give 440 more
		// diamonds instead of 220.
		Assert.Equal(isDeliveredEventually ? diamondsBefore + PackSize : diamondsBefore, Diamonds);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_purchase_is_delivered_even_if_the_server_crashes_after_the_payment()
	{
		using var game = new GameUnderTest("payment-killed", sandbox: true);
		game.Register("Pia");
		var diamondsBefore = Diamonds;
		PayForDiamonds(game);
		game.SetPartnerAnswer("shop", "Lost");
		game.Tap("Key1");
		// In this frame, the server receives the payment. Restart the server before it can reply.
		game.Frame();
		game.RestartServer(2);
		game.Until(() => Diamonds == diamondsBefore + PackSize, "the diamonds");
		// The rewards must not appear before the hub is open, because the player wouldn't see them.
		game.Until(() => game.Shows("RewardWord(Clone)"), "the purchased diamonds");
		Assert.Equal(ViewID.MainView, ViewManager.Instance.CurrentViewID);
		// Leave time for a second delivery, which the last check would notice.
		game.Wait(3);
		Assert.False(game.Shows("Win_CircleLoading(Clone)"));
		Assert.Equal(diamondsBefore + PackSize, Diamonds);
	}

	[Fact]
	public void The_window_for_a_limited_time_pack_closes_after_the_purchase()
	{
		using var game = new GameUnderTest("offer", sandbox: true);
		game.Register("Pia");
		var diamondsBefore = Diamonds;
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
		Assert.Equal(diamondsBefore + 40, Diamonds);
		// The purchased pack must no longer count as an offer, although an hour of its time is
		// left.
		Assert.False(IapPackManager.Instance.HasNewPack(out _));
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// The local price is scaled by the ratio of the dollar prices and rounded: 1200 × 12 / 8 =
	/// 1800. A comma can separate thousands, as in "1,200", or decimals, as in "1,99".
	/// </summary>
	[Theory]
	[InlineData("US$6.99", 6.99f, 13.99f, "US$14")]
	[InlineData("6.99€", 6.99f, 13.99f, "14€")]
	[InlineData("¥ 1,200", 8f, 12f, "¥1800")]
	[InlineData("$4.99", 4.99f, 10f, "$10")]
	[InlineData("1,99 €", 1.99f, 3.99f, "4€")]
	[InlineData("1.299,50 ₺", 8f, 8f, "1300₺")]
	public void Prices_are_converted_to_the_players_currency(
		string localPrice, float dollarPrice, float otherDollarPrice, string expectedPrice) =>
		Assert.Equal(expectedPrice, IAPPriceTool.GetCurrentPriceFormat(localPrice, dollarPrice, otherDollarPrice));

	/// <summary>
	/// Each pack can be bought once. With no purchases, level 1 is offered; once it's sold out,
	/// level 2 follows, and then level 3.
	/// </summary>
	[Theory]
	[InlineData(0, 0, 1)]
	[InlineData(1, 0, 2)]
	[InlineData(1, 1, 3)]
	public void Buying_a_daily_pack_replaces_it_with_the_pack_of_the_next_level(int level1Purchases, int level2Purchases, int offeredPackId)
	{
		IapPackManager packs = new();
		// Has another type and name, so purchases in the daily chain must not affect it.
		IapCyclePackConfg monthlyPack = new() { Id = 9, Name = "other", Level = 1, Type = 1 };
		packs.ReciveMessage(new IapPackConfigMsg { CycleConfigs = { CreatePack(1), CreatePack(2), CreatePack(3), monthlyPack } });
		packs.ReciveMessage(new IapCycelPackRecordMsg
		{
			Records =
			{
				new IapCyclePackRecord { Id = 1, BuyCount = level1Purchases },
				new IapCyclePackRecord { Id = 2, BuyCount = level2Purchases },
			},
		});
		Assert.Equal([offeredPackId], packs.currDailyPacks.Select(p => p.Id));
		Assert.Equal([9], packs.currMonthlyPacks.Select(p => p.Id));

		// The shared name makes the packs one chain, and the level gives their order in it.
		static IapCyclePackConfg CreatePack(int level) => new() { Id = level, Name = "chain", Level = level, BuyLimit = 1, Price = 1 };
	}
}
