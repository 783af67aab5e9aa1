namespace ZT4.Client;

/// <summary>The store's pages, old ones included: their numbers are in the hands of every screen that leads here.</summary>
public enum StorePart
{
	ActiveStore, DailyStore, TreasureBox, BallStore, GlovesStore, GemStore, GoldStore, ChestStore, ItemStore, GemAndCoinStore, DiscountStore,
	ActivityStore, DailyPackStore, MonthlyPackStore, SuitStore,
}
