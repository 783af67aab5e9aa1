namespace ZT4.Client;

/// <summary>The pages of the store. Don't remove the old ones, because other screens use the numbers.</summary>
public enum StorePart
{
	ActiveStore, DailyStore, TreasureBox, BallStore, GlovesStore, GemStore, GoldStore, ChestStore, ItemStore, GemAndCoinStore, DiscountStore,
	ActivityStore, DailyPackStore, MonthlyPackStore, SuitStore,
}
