/*
 * Fills the list of the day's offers from the data that StoreManager holds and, while the chest
 * page is current, rewrites the countdown to tomorrow whenever Timer.UpdateSeconds is set.
 */
using Engine;

namespace ZT4.Client;

// Today's offers in the store, which expire at midnight.
partial class NewStoreView
{
	void ShowTodayOffers()
	{
		if (Node.FindChildRecursive("TodayContent") is not { } list)
			return;
		CellList.Fill<VC_DiscountItem, TodayOffer>(list, TemplateFolder + "VC_DiscountItem",
			TodayOffer.All(Store.dailyStoreData.Equip, Store.discountStoreData), static (cell, offer) => cell.SetParams(offer));
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Timer.UpdateSeconds && currStoreType == StorePart.ChestStore)
			this.SetText("TodayTimeText", TimeHelper.GetCountDownTomorrow());
	}
}
