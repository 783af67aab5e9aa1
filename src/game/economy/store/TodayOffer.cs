using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Something that is on sale until midnight.</summary>
/// <param name="Price">diamonds; null for a film</param>
/// <param name="Off">percent</param>
public sealed record TodayOffer(uint GlobalId, int Count, int? Price, int Off, bool SoldOut)
{
	/// <summary>Equipment can be had so often a day, and gets dearer each time.</summary>
	const int TimesADay = 5;

	public static IEnumerable<TodayOffer> All(DailyEquip? daily, DiscountStoreMsg? bargains)
	{
		if (daily != null)
		{
			yield return Equipment(daily.CommonEquipId, daily.CommonPrice, daily.CommonShopedCount, dearer: 1, cards: 10);
			yield return Equipment(daily.RareEquipId, daily.RarePrice, daily.RareShopedCount, dearer: 4, cards: 4);
			yield return Equipment(daily.EpicEquipId, daily.EpicPrice, daily.EpicShopedCount, dearer: 20, cards: 3);
		}
		if (bargains == null)
			yield break;
		yield return new(bargains.Type1Id, bargains.Type1Count, null, bargains.Type1DiscountRate, bargains.Type1BoughtCount > 0);
		yield return new(bargains.Type2Id, bargains.Type2Count, null, bargains.Type2DiscountRate, bargains.Type2BoughtCount > 0);
		yield return new(bargains.Type3Id, bargains.Type3Count, null, bargains.Type3DiscountRate, bargains.Type3BoughtCount > 0);
	}

	static TodayOffer Equipment(uint id, int price, int bought, int dearer, int cards) =>
		new((uint)ECSIndexHelper.Instance.GetGlobalIdBySecondId(IndexType.Equipment, id), cards, price + bought * dearer, 0, bought >= TimesADay);
}
