using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Finds items, such as a piece of equipment, by the global ids that rewards use.</summary>
sealed class ItemCatalogue
{
	readonly Dictionary<uint, ECSIndexes.Types.secondIndex> items = [];

	readonly Dictionary<(IndexType, uint), uint> ids = [];

	public ECSIndexes Message { get; } = new();

	public ItemCatalogue(Tables tables)
	{
		foreach (var row in tables.Read("items"))
		{
			var item = row.ToMessage<ECSIndexes.Types.secondIndex>();
			if (!items.TryAdd(item.GlobalId, item))
				throw row.Fault($"item {item.GlobalId} appears twice");
			// The item id and the global id of equipment, appearance items and chest drops must be the same, because shops and chests only
			// use one of the two ids.
			if (item.IndexType is IndexType.Equipment or IndexType.Appearance or IndexType.ChestDrop && item.Index != item.GlobalId)
				throw row.Fault($"{item.IndexType} {item.Index} must also have the global id {item.Index}");
			ids.TryAdd((item.IndexType, item.Index), item.GlobalId);
			Message.Indexes.Add(item);
		}
	}

	/// <exception cref="KeyNotFoundException">There is no item with this id.</exception>
	public (IndexType Kind, uint Index) this[uint globalId] =>
		items.TryGetValue(globalId, out var item)
			? (item.IndexType, item.Index)
			: throw new KeyNotFoundException($"there is no item with the global id {globalId}");

	/// <summary>Returns the global id of an item.</summary>
	public uint GlobalIdOf(IndexType kind, uint index) => ids[(kind, index)];

	public bool Has(uint globalId) => items.ContainsKey(globalId);

	public bool Has(IndexType kind, uint index) => ids.ContainsKey((kind, index));
}
