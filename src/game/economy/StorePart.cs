/*
 * Names the store's tabs, numbered from 0 in this order, so inserting one shifts those after it.
 */
namespace ZT4.Client;

/// <summary>The store's tabs.</summary>
public enum StorePart
{
	ActiveStore,
	DailyStore,
	TreasureBox,
	BallStore,
	GlovesStore,
	GemStore,
	GoldStore,
	ChestStore,
	ItemStore,
	GemAndCoinStore,
	DiscountStore,
	ActivityStore,
	DailyPackStore,
	MonthlyPackStore,
	SuitStore,
}
