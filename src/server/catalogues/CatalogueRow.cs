using Base;
using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Reads the cells of one row of the server's content tables.</summary>
sealed class CatalogueRow(Tables tables, string file, Csv table, Csv.Row row) : TableRow(file, table, row)
{
	/// <summary>Reads pairs of numbers, for example "4>10|6>2".</summary>
	public List<(uint Key, int Value)> Pairs(string column) =>
		Read(column, Grant.ParseList).ConvertAll(static pair => (pair.Item, pair.Count));

	/// <summary>Reads items and their amounts, for example "10001>300|10002>1".</summary>
	public List<Grant> Grants(string column) => CheckItems(column, Read(column, Grant.ParseList));

	/// <summary>Reads items and their amounts in the format of career tasks, for example "10001:300,10002:1".</summary>
	public List<Grant> CareerGrants(string column) =>
		CheckItems(column, Read(column, static cell => Grant.ParseList(cell.Replace(',', '|').Replace(':', '>'))));

	List<Grant> CheckItems(string column, List<Grant> grants) =>
		grants.FindIndex(g => !IsItem(g.Item)) is >= 0 and var unknown ? throw Fault($"{column}: {grants[unknown].Item} is not an item") : grants;

	/// <summary>Reads the global id of an item.</summary>
	public uint Item(string column) => UInt(column) is var id && IsItem(id) ? id : throw Fault($"{column}: {id} is not an item");

	/// <summary>Throws an exception if items.csv has no global id for this item.</summary>
	public void NeedsGlobalId(IndexType kind, uint index)
	{
		if (tables.Items?.Has(kind, index) == false)
			throw Fault($"items.csv has no row for {kind} {index}");
	}

	bool IsItem(uint id) => tables.Items?.Has(id) != false;
}
