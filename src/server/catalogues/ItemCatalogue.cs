using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>The global ids under which rewards name things.</summary>
sealed class ItemCatalogue
{
	readonly Dictionary<uint, ECSIndexes.Types.secondIndex> items = [];

	public ECSIndexes Message { get; } = new();

	public ItemCatalogue(Tables tables)
	{
		foreach (var row in tables.Read("items"))
		{
			var item = row.Into<ECSIndexes.Types.secondIndex>();
			if (!items.TryAdd(item.GlobalId, item))
				throw row.Fault($"item {item.GlobalId} stands twice");
			Message.Indexes.Add(item);
		}
	}

	/// <exception cref="KeyNotFoundException">No table names such an item.</exception>
	public (IndexType Kind, uint Index) this[uint globalId] =>
		items.TryGetValue(globalId, out var item) ? (item.IndexType, item.Index) : throw new KeyNotFoundException($"no item {globalId}");

	public bool Has(uint globalId) => items.ContainsKey(globalId);
}
