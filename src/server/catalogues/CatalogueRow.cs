using Base;
using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>A line of a table that names items.</summary>
sealed class CatalogueRow(Tables tables, string file, Csv table, Csv.Row row) : TableRow(file, table, row)
{
	/// <summary>Numbers and what belongs to them, written "4>10|6>2".</summary>
	public List<Grant> Pairs(string column) => Read(column, Grant.ParseList);

	/// <summary>Items and amounts, written in the same way.</summary>
	public List<Grant> Grants(string column) => Known(column, Pairs(column));

	/// <summary>Items and amounts as career levels name them: "10001:300,10002:1".</summary>
	public List<Grant> LevelGrants(string column) =>
		Known(column, Read(column, static cell => Grant.ParseList(cell.Replace(',', '|').Replace(':', '>'))));

	List<Grant> Known(string column, List<Grant> grants) =>
		grants.FindIndex(g => !IsItem(g.Item)) is >= 0 and var unknown ? throw Fault($"{column}: {grants[unknown].Item} is not an item") : grants;

	/// <summary>An item by its global id.</summary>
	public uint Item(string column) => UInt(column) is var id && IsItem(id) ? id : throw Fault($"{column}: {id} is not an item");

	/// <summary>What a player can own needs a global id, by which shops, chests and rewards name it.</summary>
	public void NeedsGlobalId(IndexType kind, uint index)
	{
		if (tables.Items?.Has(kind, index) == false)
			throw Fault($"items.csv has no row for {kind} {index}");
	}

	bool IsItem(uint id) => tables.Items?.Has(id) != false;
}
