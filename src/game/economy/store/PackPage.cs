/*
 * Displays the pack that the Pack property selects, which must be set before the page opens
 * because OnOpen already reads it. FindPack looks the pack up in StoreManager each time instead of
 * caching it, and Caption and IsOffered rely on the same lookup. Refresh chooses between a notice,
 * a pack and the sold-out state. It runs on opening, after messages about packs, and when the
 * displayed pack expires, while OnRenderUpdate keeps the countdown current in between.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a pack with its contents, its price and the time until it expires.</summary>
public sealed class PackPage : ViewComponetBase
{
	const int SecondsOfDay = 86400;

	Button buyButton = null!;
	/// <summary>
	/// The value of TimeHelper.utcNow at the last countdown update, which limits OnRenderUpdate to
	/// one update per change of the clock.
	/// </summary>
	long shownSecond;

	public PackKind Pack { get; set; }

	static StoreManager Store => StoreManager.Instance;

	/// <summary>
	/// Returns the current pack of a type, even if the player has already bought it. Null if there is none or it has expired.
	/// </summary>
	static NewGiftBag? FindPack(PackKind pack)
	{
		// Festival packs are sold in sequence, so the number bought is the index of the next one:
		// after 2 purchases, index 2 gives the third pack. Past the end of the list, the result is
		// null.
		var bag = pack switch
		{
			PackKind.Hat => Store.StartPackData is { Sucess: true } start ? start.NewPack : null,
			PackKind.Chest => Store.DailyPack?.DailyPack.ElementAtOrDefault(0),
			PackKind.Funds => Store.DailyPack?.DailyPack.ElementAtOrDefault(1),
			PackKind.Champion => Store.AS_Cycle_packPData.ActivityPacks.FirstOrDefault() is { } festival
				? festival.ActivityPack_.ElementAtOrDefault((int)festival.BoughtCount)
				: null,
			_ => null,
		};
		// A missing bag makes the comparison false and gives null, too. A pack whose end time
		// equals the current time has already expired.
		return bag?.EndTime > TimeHelper.utcNow ? bag : null;
	}

	/// <summary>Returns the title of a pack's tab.</summary>
	public static string Caption(PackKind pack, string defaultCaption) =>
		TextManager.Instance[pack == PackKind.Champion && FindPack(pack) is { } bag ? bag.PackName : defaultCaption];

	/// <summary>Returns whether the event page shows a pack.</summary>
	public static bool IsOffered(PackKind pack) => pack switch
	{
		PackKind.Hat or PackKind.Champion => PayManager.Instance.CanPay && FindPack(pack) is { BoughtCount: 0 },
		PackKind.Festival => PayManager.Instance.CanPay && !IsOffered(PackKind.Champion),
		_ => PayManager.Instance.CanPay && FindPack(pack) != null,
	};

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		buyButton = Node.Get<Button>("BuyButton")!;
		Refresh();
	}

	void Refresh()
	{
		// Hide the optional parts first, because the methods below only ever show them. Otherwise,
		// the discount would remain visible after the purchase.
		foreach (var part in (ReadOnlySpan<string>)["UseTimeText", "TimeBox", "Before", "Sale"])
			this.SetShown(part, false);
		if (Pack == PackKind.Festival)
			ShowNotice();
		else if (FindPack(Pack) is { } bag)
			ShowBag(bag);
		else
			SetBuyButton(Translate("TXT_Store_SoldOut"), false, static () => { });
	}

	static string Translate(string id) => TextManager.Instance[id];

	void SetBuyButton(string text, bool enabled, Action onClick)
	{
		this.SetButton("BuyButton", null, onClick);
		buyButton.Interactable = enabled;
		buyButton.Node.ReplaceText("Text", text);
	}

	void ShowNotice()
	{
		this.SetText("TitelText", Translate("TXT_Event_Pack03"));
		this.SetText("ContentText", Translate("TXT_Event_Pack04"));
		this.SetShown("Picture", true);
		SetBuyButton(Translate(Texts.GetMore), true, static () => ViewManager.Instance.SwitchView(ViewID.NewStoreView));
	}

	// Packs for real money

	void ShowBag(NewGiftBag bag)
	{
		var isDaily = Pack is PackKind.Chest or PackKind.Funds;
		this.SetText("TitelText", Translate(bag.PackName));
		this.SetText("ContentText", Translate(isDaily ? Texts.OnceADay : Texts.LimitedTimeOnly));
		Node.GetBelow<VC_GiftPackageItem>()?.RefreshGiftPackage(bag.Gifts);
		ShowUseTime(bag);

		var bought = bag.BoughtCount > 0;
		var product = PackageInfoManager.GetPackageSku(bag.Packid) ?? "";
		// The price is looked up by pack id first, then by product id. If neither is known,
		// GetPrice returns "0".
		var price = PayManager.Instance.GiftPackPriceInfo.GetValueOrDefault(bag.Packid, PayManager.Instance.GetPrice(product));
		SetBuyButton(bought ? Translate(Texts.Claimed) : price, !bought, () => PayManager.Instance.EngineToAndroid(product));

		// The first gift alone supplies the full price. Without gifts it is 0, so no discount
		// appears.
		var fullPrice = bag.Gifts.FirstOrDefault()?.Price ?? 0;
		if (!bought && fullPrice > bag.PackPrice)
		{
			this.SetShown("Before", true);
			this.SetShown("Sale", true);
			this.SetText("FalsePrice", IAPPriceTool.GetCurrentPriceFormat(bag, fullPrice));
			this.SetText("SaleText", $"-{IAPPriceTool.DiscountPercent(bag, fullPrice):0}%");
		}
		this.SetShown("TimeBox", true);
		ShowTime(bag);
	}

	/// <summary>If the pack contains a temporary costume, shows for how many days the player can wear it.</summary>
	void ShowUseTime(NewGiftBag bag)
	{
		// Looks at the first gift only. A ValidTime of 259200 seconds gives 3 days. If it is 0 or
		// the gift is no costume part, the text stays hidden, as Refresh left it.
		if (bag.Gifts.FirstOrDefault() is { } first
			&& ECSIndexHelper.Instance.GetSecondIndexInfo(first.ItemId) is { IndexType: ECSIndexes.Types.IndexType.CostumePart } part
			&& EquipManager.Instance.GetCostumePart(part.Index)?.ValidTime / SecondsOfDay is > 0 and var days)
			this.SetText("UseTimeText", $"{Translate("TXT_usage_time")} {days} {Translate(Texts.PackDaysUnit)}", true);
	}

	void ShowTime(NewGiftBag bag)
	{
		// Clamped to 0 because the clock may pass the end time after FindPack's check.
		var timeLeft = TimeHelper.CountDown(Math.Max(0, bag.EndTime - TimeHelper.utcNow));
		this.SetText("CountDownText", bag.BoughtCount > 0 && Pack is (PackKind.Chest or PackKind.Funds)
			? string.Format(CultureInfo.CurrentCulture, Translate(Texts.PackAgainIn), timeLeft) : timeLeft);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// Refresh reads from StoreManager, so it shows the new state only if StoreManager has
		// handled the same message before.
		if (message is NewGiftPackageMsg or RefreshDailyPack or RefreshActivityPack or OpenStartPack)
			Refresh();
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (shownSecond == TimeHelper.utcNow)
			return;
		shownSecond = TimeHelper.utcNow;
		// The sold-out state disables the button, so the check of Interactable lets an expired
		// pack trigger one Refresh instead of one per clock change. Festival has no pack to
		// expire.
		if (FindPack(Pack) is { } bag)
			ShowTime(bag);
		else if (Pack != PackKind.Festival && buyButton.Interactable)
			Refresh();
	}
}
