/*
 * Builds the chest data from CSV tables in the constructor, then answers lookups by chest id and
 * stadium. Chests are read before their drops, because each drop is attached to a chest that is
 * already loaded. Message and Store hold protocol data, while the odds are kept in a dictionary of
 * their own.
 */
using Zt4Proto;

namespace Server;

sealed class ChestCatalogue
{
	/// <summary>
	/// The kinds of items that a chest can contain, by group. In the group "equipment", for example, the server picks common, rare or epic
	/// equipment at random.
	/// </summary>
	static readonly Dictionary<string, string[]> outcomesByGroup = new()
	{
		["equipment"] = ["common", "rare", "epic"],
		["look"] = ["one star", "two stars", "three stars", "kit", "costume"],
		["number"] = ["green", "blue", "violet"],
	};

	readonly Dictionary<uint, Chest> chests = [];
	readonly Dictionary<uint, List<Contents>> contents = [];
	readonly Dictionary<(uint, string), List<(string, double)>> odds = [];

	/// <summary>The contents of a chest for players who have unlocked a certain stadium.</summary>
	public sealed record Contents(ChestDrop Data, int Skills, int Coins);

	public ChestAndConfigMsg Message { get; }

	/// <summary>The chests that the store sells, and their coin price for each stadium.</summary>
	public ChestStoreMsg Store { get; } = new();

	public ChestCatalogue(Tables tables, Settings settings)
	{
		foreach (var row in tables.Read("chests"))
		{
			var chest = row.ToMessage<Chest>();
			if (!chests.TryAdd(chest.Id, chest))
				throw row.Fault($"chest {chest.Id} appears twice");
		}
		foreach (var row in tables.Read("chest-drops"))
		{
			var drop = row.ToMessage<ChestDrop>();
			// Levels must run from 1 without gaps, because ContentsFor finds them by position.
			// After two drops of a chest, for example, only level 3 is accepted.
			if (!chests.TryGetValue(drop.ChestId, out var chest) || drop.Level != chest.Drops.Count + 1)
				throw row.Fault($"level {drop.Level} of chest {drop.ChestId} is out of order");
			chest.Drops.Add(drop);
			if (!contents.TryGetValue(drop.ChestId, out var levels))
				contents[drop.ChestId] = levels = [];
			levels.Add(new(drop, row.Int("skill_count"), row.Int("coin")));
		}
		foreach (var row in tables.Read("chest-odds"))
		{
			var key = (row.UInt("chest_id"), row.OneOf("group", [.. outcomesByGroup.Keys]));
			if (!odds.TryGetValue(key, out var outcomes))
				odds[key] = outcomes = [];
			outcomes.Add((row.OneOf("outcome", outcomesByGroup[key.Item2]), row.Number("odds")));
		}
		Store.ChestsData.Add(tables.Read<ChSChestData>("chest-store"));
		// CoinPrice looks prices up by position, so the rows must be in order of stadium id,
		// starting at 1.
		foreach (var row in tables.Read("stadiums"))
			Store.ChestCoinPriceData.Add(new StoreChestPrice { Lv = row.UInt("id"), Price = row.Int("StoreChestPrice.price") });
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

	/// <summary>
	/// Returns null if the store doesn't sell this chest.
	/// </summary>
	public ChSChestData? FindOffer(uint chest) => Store.ChestsData.FirstOrDefault(c => c.ChestLvId == chest);

	public int CoinPrice(int stadium) => Store.ChestCoinPriceData[stadium - 1].Price;

	/// <summary>
	/// Stadiums beyond the last level get the last level's contents. With three levels, stadium 2
	/// reads index 1 and stadium 5 reads index 2. Stadiums count from 1, so 0 would throw.
	/// </summary>
	public Contents ContentsFor(uint chest, int stadium) => contents[chest][Math.Min(stadium, contents[chest].Count) - 1];

	/// <summary>
	/// Throws KeyNotFoundException if chest-odds has no row for this chest and group.
	/// </summary>
	public IReadOnlyList<(string Outcome, double Odds)> Odds(uint chest, string group) => odds[(chest, group)];
}
