namespace ZT4.Client;

/// <summary>Lists everything that is sold for real money, with its price in US dollars.</summary>
public sealed class PackageInfoManager : Singleton<PackageInfoManager>
{
	/// <param name="Pack">The pack's number, or 0 if the pack is only known by its product id</param>
	sealed record Product(string Id, uint Pack, float Price);

	const uint FirstGiftPack = 10001;

	/// <summary>
	/// All products that are sold for real money. Keep them in the same order as the purchase events in RecordEventType, because a
	/// product's position determines which event is reported to analytics.
	/// </summary>
	static readonly Product[] products =
	[
		new("gempack_1", 1, 1.99f), new("gempack_2", 2, 4.99f), new("gempack_3", 3, 9.99f), new("gempack_4", 4, 19.99f), new("gempack_5", 5, 49.99f),
		new("gempack_6", 6, 99.99f), new("coinpack_1", 7, 1.99f), new("coinpack_2", 8, 4.99f), new("coinpack_3", 9, 19.99f),
		new("package_1", FirstGiftPack, 6.99f), new("package_daily", 20001, 6.99f), new("package_daily2", 20002, 6.99f),
		new("package_cycle", 30001, 3.99f), new("package_cycle1", 30002, 6.99f),
		new("package_cycle2", 30003, 6.99f), new("package_cycle3", 30004, 6.99f),
		new("pack_upgrade", 0, 0.99f), new("pack_stadium_1", 0, 1.99f), new("pack_stadium_2", 0, 3.99f), new("pack_stadium_3", 0, 4.99f),
		new("pack_stadium_4", 0, 6.99f), new("pack_stadium_5", 0, 9.99f),
		new("cycle_pack_chest_1_1", 0, 1.99f), new("cycle_pack_chest_1_2", 0, 4.99f), new("cycle_pack_chest_1_3", 0, 7.99f),
		new("cycle_pack_goods_1_1", 0, 4.99f), new("cycle_pack_goods_1_2", 0, 9.99f), new("cycle_pack_goods_1_3", 0, 19.99f),
		new("cycle_pack_coomon_1_1", 0, 1.99f), new("cycle_pack_coomon_1_2", 0, 4.99f), new("cycle_pack_coomon_1_3", 0, 9.99f),
		new("cycle_pack_coomon_2_1", 0, 19.99f), new("cycle_pack_coomon_3_1", 0, 49.99f),
		new("cycle_pack_monthly_1_1", 0, 4.99f), new("cycle_pack_monthly_1_2", 0, 9.99f), new("cycle_pack_monthly_1_3", 0, 19.99f),
		new("cycle_pack_monthly_2_1", 0, 49.99f), new("cycle_pack_monthly_3_1", 0, 99.99f),
		new("pve_pack_01", 0, 1.99f), new("winning_streak_pack", 0, 0.99f),
		new("encourage_pack_1", 0, 0.99f), new("encourage_pack_2", 0, 1.99f), new("encourage_pack_3", 0, 1.99f), new("encourage_pack_4", 0, 3.99f),
		new("encourage_pack_5", 0, 4.99f), new("encourage_pack_6", 0, 6.99f),
		new("physical_cap_pack", 0, 1.99f), new("stamina_pack", 0, 1.99f), new("equipment_pack", 0, 1.99f), new("equipment_pack_glove", 0, 1.99f),
		new("equipment_pack_ball", 0, 1.99f), new("fashion_pack", 0, 4.99f),
	];

	public static string AllIds => string.Join(';', products.Select(static p => p.Id));

	/// <summary>Returns the id of the pack that the player gets when they buy a product.</summary>
	public static uint PackOf(string sku) => Array.Find(products, p => p.Id == sku)?.Pack ?? 0;

	public static bool HoldsGifts(uint packId) => packId >= FirstGiftPack;

	/// <summary>Returns the id under which the payment service sells a pack.</summary>
	public static string? GetPackageSku(uint packId) => packId == 0 ? null : Array.Find(products, p => p.Pack == packId)?.Id;

	/// <summary>Returns the analytics event for the purchase of a product.</summary>
	public RecordEventType? GetRecordType(string sku) =>
		Array.FindIndex(products, p => p.Id == sku) is >= 0 and var i ? RecordEventType.BuyGemPack1 + i : null;

	/// <summary>Returns the price of a product in US dollars.</summary>
	public float GetGoodPrice(RecordEventType type) => products.ElementAtOrDefault(type - RecordEventType.BuyGemPack1)?.Price ?? 0;
}
