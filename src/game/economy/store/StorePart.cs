namespace ZT4.Client;

/// <summary>The pages of the store and of the equipment shop. DiscountStore, ActivityStore and SuitStore aren't used.</summary>
public enum StorePart
{
	ActiveStore, DailyStore, TreasureBox, BallStore, GlovesStore, GemStore, GoldStore, ChestStore, ItemStore, GemAndCoinStore, DiscountStore,
	ActivityStore, DailyPackStore, MonthlyPackStore, SuitStore,
}
