using Zt4Proto;

namespace Server;

/// <summary>Manages the free chests that players can open each day by watching videos.</summary>
sealed class FreeChests(World world)
{
	public const uint Small = 31101, Equipment = 30201, Wardrobe = 30801;

	const string Topic = "FreeChestInfoMsg";

	readonly int small = world.Settings.Int("chest_config", "free_max_count");
	readonly int equipment = world.Settings.Int(Topic, "superEquipChestFreeTimes");
	readonly int wardrobe = world.Settings.Int(Topic, "wearChestFreeTimes");

	int DailyLimit(uint chest) => chest switch { Small => small, Equipment => equipment, Wardrobe => wardrobe, _ => 0 };

	static string Key(uint chest) => $"free chest {chest}";

	public int Left(Player player, uint chest) => DailyLimit(chest) - world.Today(player).GetValueOrDefault(Key(chest));

	public void CountOpened(Player player, uint chest) => world.Today(player)[Key(chest)] = DailyLimit(chest) - Left(player, chest) + 1;

	public FreeChestInfoMsg Message(Player player) => new()
	{
		EquipChestFreeTimes = world.Settings.Int(Topic, "equipChestFreeTimes"),
		SuperEquipChestFreeTimes = Left(player, Equipment),
		WearChestFreeTimes = Left(player, Wardrobe),
		RemainTime = (int)(world.NextMidnight - world.Now),
		FreeChestGotCount = small - Left(player, Small),
		RefreshTime = (ulong)world.NextMidnight,
	};
}
