/*
 * Fills a store card in one of three variants: a diamond pack, the card that removes ads, or a
 * coin pack. Each variant first calls Show for the common texts, images and click action, then
 * sets the visibility of the same optional parts, so the result doesn't depend on what the card
 * showed before. Clicking a pack opens GemAndCoinBuyView, where the purchase itself starts.
 */
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A pack of diamonds or coins in the store.</summary>
public sealed class GemOrCoinPack : Component
{
	/// <summary>
	/// GemAndCoinBuyView uses this too, so the card and the window promise the same VIP points.
	/// </summary>
	internal const int VipExpPerTicket = 10;

	public void SetParams(GemContentData packData)
	{
		// Tickets follow the rounded price: 4.99 gives 5 tickets and 50 VIP points.
		var tickets = (int)MathF.Round(packData.Price);
		Show(packData.Name, packData.Icon, packData.Iscash, packData.Amount, PayManager.Instance.GemPackPriceInfo.GetValueOrDefault(packData.Id, ""),
			() => GemAndCoinBuyView.Open(packData));
		this.SetText("AdTicketText", $"{tickets}");
		this.SetText("VipExpText", $"{tickets * VipExpPerTicket}");
		foreach (var part in (ReadOnlySpan<string>)["CompositeBox", "ContentText", "ContentImage"])
			this.SetShown(part, true);
		this.SetShown("PriceIcon", false);
		this.SetShown("DoubleTip", packData.Doubled);
		this.SetText("TagText", packData.Tag, packData.Tag.Length > 0);
		// A doubled pack shows only DoubleTip, never this label as well. If a pack is both most
		// popular and best value, the text below says most popular.
		this.SetShown("Tip", !packData.Doubled && (packData.Bestvalue | packData.MostPopular) != 0);
		this.SetText("TipText", TextManager.Instance[packData.MostPopular != 0 ? Texts.MostPopular : Texts.BestValue]);
	}

	/// <summary>
	/// Shows the store's offer to remove ads from the game. Players can collect it for free after their first purchase with real money.
	/// </summary>
	public void ShowNoAdsCard(GemContentData card)
	{
		Show(card.Name, card.Icon, true, 0, TextManager.Instance[Texts.Claim], () => GemAndCoinBuyView.Open(card));
		foreach (var part in (ReadOnlySpan<string>)["CompositeBox", "DoubleTip", "TagText", "Tip", "ContentText", "ContentImage", "PriceIcon"])
			this.SetShown(part, false);
		// This must come after Show, which sets its own click action on the same button.
		// HaveRecharge is read at the click, so a first purchase made after the card was filled
		// counts.
		Get<Button>()?.SetClick(static () =>
		{
			if (StoreManager.Instance.HaveRecharge)
				Game.Instance.SendExternalMsg(new RemoveAdsReward
				{
					Playerid = DataCenter.Instance.MyPlayerMsg?.BasicData?.Id ?? 0,
					Removeadscard = true,
				});
			else
				Win_SystemTip.Open(TextManager.Instance["TXT_NoAds_First"]);
		});
	}

	public void SetParams(CoSCoinPackData pack)
	{
		Show($"TXT_Pack_Coins_{pack.CoinPackId}", $"pack_coins_{pack.CoinPackId}", false, pack.CoinCount,
			pack.Price.ToString(CultureInfo.InvariantCulture), () => GemAndCoinBuyView.Open(pack));
		foreach (var part in (ReadOnlySpan<string>)["CompositeBox", "DoubleTip", "TagText", "Tip"])
			this.SetShown(part, false);
		foreach (var part in (ReadOnlySpan<string>)["PriceIcon", "ContentText", "ContentImage"])
			this.SetShown(part, true);
	}

	/// <summary>
	/// Expects a text id for the name but a finished text for the price. It leaves the visibility
	/// of the optional parts to its callers.
	/// </summary>
	void Show(string nameId, string icon, bool containsGems, int amount, string price, Action buy)
	{
		this.SetText("ItemName", TextManager.Instance[nameId]);
		this.SetText("ContentText", amount.ToString(CultureInfo.InvariantCulture));
		this.SetText("PriceText", price);
		GiftHelper.Show(Node, "ItemIcon", ImagePath(icon));
		GiftHelper.Show(Node, "ContentImage", containsGems ? "UI/Common/diamond" : "UI/Common/coin");
		this.SetSprite("bg", containsGems ? "UI/Store_GemAndCoin/block_jewel" : "UI/Store_GemAndCoin/block_coin");
		Get<Button>()?.SetClick(buy);
	}

	/// <summary>Returns the path of a pack's image, preferably of its large version.</summary>
	internal static string ImagePath(string icon)
	{
		var path = "UI/Store_GemAndCoin/" + icon;
		return Assets.Exists(path + GiftHelper.LargeSuffix) ? path + GiftHelper.LargeSuffix : path;
	}
}
