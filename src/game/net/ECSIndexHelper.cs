using Zt4Proto;

namespace ZT4.Client;

/// <summary>Converts between global item IDs and the IDs within an item type, such as equipment or skills.</summary>
public sealed class ECSIndexHelper : Singleton<ECSIndexHelper>
{
	readonly OrderedDictionary<uint, ECSIndexes.Types.secondIndex> EcsIndex = [];
	readonly Dictionary<ECSIndexes.Types.IndexType, int> currencies = [];

	public void SetEcxIndex(ECSIndexes table)
	{
		EcsIndex.Clear();
		foreach (var entry in table.Indexes)
			EcsIndex[entry.GlobalId] = entry;
	}

	/// <summary>Returns an item's ID within its type, or -1 if the item doesn't exist.</summary>
	public int GetSecondIndex(uint globalId) => (int?)GetSecondIndexInfo(globalId)?.Index ?? -1;

	/// <summary>
	/// Returns a copy of a chest, with its global item id replaced by the chest id that the chest window expects. Use this for messages that
	/// identify chests by their global id.
	/// </summary>
	public ChestContent WithLevelId(ChestContent chest) => new(chest) { ChestLvId = GetSecondIndex((uint)chest.ChestLvId) };

	public ECSIndexes.Types.secondIndex? GetSecondIndexInfo(uint globalId) => EcsIndex.GetValueOrDefault(globalId);

	/// <summary>Returns the global ID of an item, or -1 if the item doesn't exist.</summary>
	public int GetGlobalIdBySecondId(ECSIndexes.Types.IndexType type, uint index) =>
		FindGlobalId(entry => entry.IndexType == type && entry.Index == index);

	public int GetCoinGlobalId() => GetCurrencyId(ECSIndexes.Types.IndexType.Coin);

	public int GetDiamondGlobalId() => GetCurrencyId(ECSIndexes.Types.IndexType.Diamond);

	public int GetEnergyGlobalId() => GetCurrencyId(ECSIndexes.Types.IndexType.Energy);

	public int GetLotteryChipGlobalId() => GetCurrencyId(ECSIndexes.Types.IndexType.LotteryChip);

	// The IDs of currencies are needed often, so cache them.
	int GetCurrencyId(ECSIndexes.Types.IndexType type)
	{
		if (!currencies.TryGetValue(type, out var id) && (id = FindGlobalId(entry => entry.IndexType == type)) >= 0)
			currencies[type] = id;
		return id;
	}

	int FindGlobalId(Predicate<ECSIndexes.Types.secondIndex> test)
	{
		foreach (var entry in EcsIndex.Values)
			if (test(entry))
				return (int)entry.GlobalId;
		return -1;
	}
}
