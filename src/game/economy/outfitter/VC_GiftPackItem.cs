using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A bag with several things in it.</summary>
public sealed class VC_GiftPackItem : GoodsCell
{
	public void SetParams(GiftBag bag)
	{
		this.SetText("NameText", TextManager.Instance["TXT_Pack_Week"]);
		var gifts = bag.GiftChests.Select(Look).Concat(bag.GiftEquips.Select(static e => GiftLook.Of(e.Id, e.Count)));
		foreach (var (place, look) in Node.FindChildRecursive("Content")!.Children.Zip(gifts))
		{
			GiftHelper.Show(place, "ItemIcon", look.LargePicture);
			place.Write("ItemName", look.Name);
			place.Write("ItemCount", "x" + look.Count);
			place.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/card-" + look.Colour);
		}
		if (bag.ShopedCount < bag.MaxCount)
			Sell(bag.Price, () => Game.Instance.SendExternalMsg(new ASShopGiftBagMsg { GiftBagId = bag.Id, Count = 1 }));
		else
			Withhold(TextManager.Instance["TXT_00281"]);
	}

	// Not every server says how many.
	static GiftLook Look(GiftChest chest) =>
		new(ChestManager.Instance.getIcon(chest.Id), ChestManager.Instance.GetChestName(chest.Id), Math.Max(1, chest.Count).ToString(CultureInfo.InvariantCulture), "violet");
}
