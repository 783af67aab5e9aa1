namespace ZT4.Client;

/// <summary>The pages of the store. Don't remove unused pages, because the numbers of the others would change.</summary>
public enum StorePart
{
	ActiveStore, DailyStore, TreasureBox, BallStore, GlovesStore, GemStore, GoldStore, ChestStore, ItemStore, GemAndCoinStore, DiscountStore,
	ActivityStore, DailyPackStore, MonthlyPackStore, SuitStore,
}
