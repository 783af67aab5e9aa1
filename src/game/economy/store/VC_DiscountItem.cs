/*
 * Draws one offer and decides what a tap on it does. SetParams derives the texts, the visible
 * price panel and the click action from the offer alone, so a changed offer needs another call. A
 * tap leads to DiscountItemBuyView for a priced offer and to WatchVideo for one without a price.
 */
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>One of today's offers in the store, for which the player pays diamonds or watches a video.</summary>
public sealed class VC_DiscountItem : Component
{
	public void SetParams(TodayOffer offer)
	{
		var look = GiftLook.Of(offer.GlobalId, offer.Count);
		GiftHelper.Show(Node, "Icon", look.LargeImagePath);
		this.SetText("ContentCountText", "x" + look.Count);
		this.SetText("NameText", look.Name);
		this.SetText("Before_DiscountsPrice", offer.UsualPrice.ToString(CultureInfo.InvariantCulture), offer.UsualPrice > 0);
		this.SetShown("BeforeCurrency", offer.UsualPrice > 0);
		this.SetSprite("BeforeCurrency", offer.InDiamonds ? "UI/kit/icon-diamond" : "UI/kit/icon-coin");
		this.SetSprite("Ground", "UI/kit/frame-" + look.Colour);
		this.SetText("CurrentPriceText", offer.Price?.ToString(CultureInfo.InvariantCulture) ?? "");
		var obstacleTextId = offer.ObstacleTextId;
		this.SetText("boughtShowText", obstacleTextId == null ? "" : TextManager.Instance[obstacleTextId]);
		// Exactly one of the three panels is shown: an obstacle hides both price panels, and
		// otherwise a null price selects the free one. A price of 0 still counts as a price.
		this.SetShown("PriceBg", obstacleTextId == null && offer.Price != null);
		this.SetShown("FreePriceBg", obstacleTextId == null && offer.Price == null);
		this.SetShown("Bought_show", obstacleTextId != null);
		Get<Button>()!.Interactable = obstacleTextId == null;
		Get<Button>()!.SetClick(() =>
		{
			if (offer.Price == null)
				WatchVideo(offer);
			else
				DiscountItemBuyView.Open(offer);
		});
	}

	static void WatchVideo(TodayOffer offer)
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.DailyOffer, () =>
		{
			// Sent from the video's callback rather than on the tap, so that the claim depends on
			// the video.
			Game.Instance.SendExternalMsg(new BuyDiscountItemMsg { Id = offer.GlobalId });
			ViewManager.Instance.OpenCircleLoadingWindow();
			Events.DailyOfferUnlocked(offer);
		});
	}
}
