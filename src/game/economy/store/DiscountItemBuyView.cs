/*
 * Opens with a TodayOffer as its only parameter, resolves the offer's global id to a piece of
 * equipment, and fills the window inherited from BuyWindow. Paying runs through PayDiamonds, whose
 * callback sends the BuyEquip request. A DailyStore message closes the window, whatever offer it
 * shows.
 */
using System.Globalization;
using Google.Protobuf;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Describes the equipment in one of today's offers before the player buys it.</summary>
public sealed class DiscountItemBuyView : BuyWindow
{
	public static void Open(TodayOffer offer) => ViewManager.Instance.OpenWindow(WindowID.Win_DiscountItemBuy, [offer]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Offers without a price, and global ids that don't belong to equipment, leave the window
		// without item or price.
		if (paras.Get<TodayOffer>(0) is not { Price: { } price } offer
			|| ECSIndexHelper.Instance.GetSecondIndexInfo(offer.GlobalId) is not { IndexType: IndexType.Equipment, Index: var id })
			return;
		var look = GiftLook.Of(offer.GlobalId, offer.Count);
		var description = EquipManager.Instance.GetEquipment(id) is { } equipment ? EquipmentDescription.Create(equipment) : "";
		ShowItem(look.Name, look.LargeImagePath, description, look.Colour, "x" + look.Count);
		this.SetText("NoteText", TextManager.Instance.Fill(Texts.LeftToday, offer.PurchasesLeft));
		SetPrice(price.ToString(CultureInfo.InvariantCulture), DiamondIcon, () => PayDiamonds(price, () =>
		{
			// The server gets the equipment's own id, not the offer's global id.
			Game.Instance.SendExternalMsg(new BuyEquip { Id = id });
			Events.DailyOfferBought(offer, price);
		}));
	}

	/// <summary>Closes the window at midnight, because today's offer has expired.</summary>
	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not DailyStore)
			return;
		CloseWindow();
		Win_SystemTip.Open(TextManager.Instance[Texts.NewGoodsInStore]);
	}
}
