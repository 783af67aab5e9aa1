using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>An offer in the store that expires at midnight.</summary>
/// <param name="Price">The price in diamonds, or null if the player has to watch a video instead</param>
/// <param name="UsualPrice">The price without the discount, or 0 if there's no discount</param>
/// <param name="PurchasesLeft">How many more times the player can buy this offer today</param>
public sealed record TodayOffer(uint GlobalId, int Count, int? Price, int UsualPrice, bool InDiamonds, int PurchasesLeft)
{
	/// <summary>How many times a player can buy the same equipment offer per day.</summary>
	const int PurchasesPerDay = 5;

	/// <summary>Why the player can't take this offer, as the id of a text, or null if they can.</summary>
	public string? ObstacleTextId => PurchasesLeft <= 0 ? Texts.PackSoldOut : Item is { CardsMissing: <= 0 } ? Texts.MaxRank : null;

	/// <summary>The equipment whose cards are on offer, or null if the offer is for something else.</summary>
	Equipment? Item => ECSIndexHelper.Instance.GetSecondIndexInfo(GlobalId) is { IndexType: IndexType.Equipment, Index: var id }
		? EquipManager.Instance.GetEquipment(id) : null;

	public static IEnumerable<TodayOffer> All(DailyEquip? daily, DiscountStoreMsg? discounts)
	{
		if (daily != null)
		{
			yield return CreateEquipmentOffer(daily.CommonEquipId, daily.CommonPrice, daily.CommonShopedCount);
			yield return CreateEquipmentOffer(daily.RareEquipId, daily.RarePrice, daily.RareShopedCount);
			yield return CreateEquipmentOffer(daily.EpicEquipId, daily.EpicPrice, daily.EpicShopedCount);
		}
		if (discounts == null)
			yield break;
		yield return new(discounts.Type1Id, discounts.Type1Count, null, discounts.Type1OriginalPrice,
			discounts.Type1GemPrice > 0, 1 - discounts.Type1BoughtCount);
		yield return new(discounts.Type2Id, discounts.Type2Count, null, discounts.Type2OriginalPrice,
			discounts.Type2GemPrice > 0, 1 - discounts.Type2BoughtCount);
		yield return new(discounts.Type3Id, discounts.Type3Count, null, discounts.Type3OriginalPrice,
			discounts.Type3GemPrice > 0, 1 - discounts.Type3BoughtCount);
	}

	static TodayOffer CreateEquipmentOffer(uint id, int price, int purchases)
	{
		var (priceIncrease, cards) = EquipManager.Instance.GetEquipment(id)?.rarity switch
		{
			Rarity.EPIC => (20, 3),
			Rarity.RARE => (4, 4),
			_ => (1, 10),
		};
		var globalId = (uint)ECSIndexHelper.Instance.GetGlobalIdBySecondId(IndexType.Equipment, id);
		return new(globalId, cards, price + purchases * priceIncrease, 0, true, PurchasesPerDay - purchases);
	}
}
