using Zt4Proto;

namespace Server;

sealed class ChestCatalogue
{
	readonly Dictionary<uint, Chest> chests = [];

	public ChestAndConfigMsg Message { get; }

	public ChestCatalogue(Tables tables, Settings settings)
	{
		foreach (var row in tables.Read("chests"))
		{
			var chest = row.Into<Chest>();
			if (!chests.TryAdd(chest.Id, chest))
				throw row.Fault($"chest {chest.Id} stands twice");
		}
		foreach (var row in tables.Read("chest-drops"))
		{
			var drop = row.Into<ChestDrop>();
			if (!chests.TryGetValue(drop.ChestId, out var chest) || drop.Level != chest.Drops.Count + 1)
				throw row.Fault($"level {drop.Level} of chest {drop.ChestId} is out of place");
			chest.Drops.Add(drop);
		}
		Message = new()
		{
			Chest = { chests.Values },
			Config = new()
			{
				OwnedFreeMaxCount = settings.Int("chest_config", "owned_free_max_count"),
				FreeMaxCount = settings.Int("chest_config", "free_max_count"),
				LeagueGoalDiffCost = settings.Int("chest_config", "league_goal_diff_cost"),
				RightawayCostCoefficient = settings.Int("chest_config", "rightaway_cost_coefficient"),
			},
		};
	}
}
