using Zt4Proto;

namespace ZT4.Client;

/// <summary>Turns design tables into grids of text: first index the row, second the column. The first row tells the width.</summary>
public static class ExcelUtils
{
	public static List<string[,]> ConvertDataSet(ExcelDataSet data, int tableCount) => [.. data.Tables.Take(tableCount).Select(ToGrid)];

	public static string[,] ConvertStringArray(ExcelDataSet data) => ToGrid(data.Tables[0]);

	static string[,] ToGrid(ExcelDataTable table)
	{
		var grid = new string[table.Rows.Count, table.Rows[0].Cells.Count];
		for (var row = 0; row < grid.GetLength(0); row++)
			for (var column = 0; column < grid.GetLength(1); column++)
				grid[row, column] = table.Rows[row].Cells[column];
		return grid;
	}
}
