using Base;
using Zt4Proto;

namespace Server;

/// <summary>A line of a table that names items.</summary>
sealed class CatalogueRow(Tables tables, string file, Csv table, Csv.Row row) : TableRow(file, table, row)
{
	/// <summary>Numbers and what belongs to them, written "4>10|6>2".</summary>
	public List<Grant> Pairs(string column) => Read(column, Grant.ParseList);

	/// <summary>Items and amounts, written in the same way.</summary>
	public List<Grant> Grants(string column)
	{
		var grants = Pairs(column);
		return grants.FindIndex(g => !IsItem(g.Item)) is >= 0 and var unknown ? throw Fault($"{column}: {grants[unknown].Item} is no item") : grants;
	}

	/// <summary>An item by its global id.</summary>
	public uint Item(string column) => UInt(column) is var id && IsItem(id) ? id : throw Fault($"{column}: {id} is no item");

	bool IsItem(uint id) => tables.Items?.Has(id) != false;
}
