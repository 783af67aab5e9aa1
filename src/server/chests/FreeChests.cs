/*
 * Counts the free chests a player opened in the player's daily counters and compares them with
 * limits that are read from the settings at construction. RemainingToday and CountOpened share one
 * counter per chest id. Message reports the small chest as a number opened and the other two
 * limited chests as numbers remaining.
 */
using Zt4Proto;

namespace Server;

/// <summary>Manages the free chests that players can open each day by watching videos.</summary>
sealed class FreeChests(World world)
{
	public const uint Small = 31101, Equipment = 30201, Wardrobe = 30801;

	const string Section = "FreeChestInfoMsg";

	readonly int smallLimit = world.Settings.Int("chest_config", "free_max_count");
	readonly int equipmentLimit = world.Settings.Int(Section, "superEquipChestFreeTimes");
	readonly int wardrobeLimit = world.Settings.Int(Section, "wearChestFreeTimes");

	int DailyLimit(uint chest) => chest switch { Small => smallLimit, Equipment => equipmentLimit, Wardrobe => wardrobeLimit, _ => 0 };

	static string CounterName(uint chest) => $"free chest {chest}";

	public int RemainingToday(Player player, uint chest) => DailyLimit(chest) - world.DailyCounters(player).GetValueOrDefault(CounterName(chest));

	/// <summary>
	/// The limit minus the remainder is the stored count, so with a limit of 5 and 2 opened this
	/// stores 5 - 3 + 1 = 3.
	/// </summary>
	public void CountOpened(Player player, uint chest) =>
		world.DailyCounters(player)[CounterName(chest)] = DailyLimit(chest) - RemainingToday(player, chest) + 1;

	public FreeChestInfoMsg Message(Player player) => new()
	{
		EquipChestFreeTimes = world.Settings.Int(Section, "equipChestFreeTimes"),
		SuperEquipChestFreeTimes = RemainingToday(player, Equipment),
		WearChestFreeTimes = RemainingToday(player, Wardrobe),
		RemainTime = (int)(world.NextMidnight - world.Now),
		FreeChestGotCount = smallLimit - RemainingToday(player, Small),
		RefreshTime = (ulong)world.NextMidnight,
	};
}
