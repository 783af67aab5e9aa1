using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Reads design tables by the names of their columns: <c>foreach (var row in ReadExcel.Rows("DataDesign/League"))</c>.</summary>
public static class ReadExcel
{
	/// <summary>
	/// The rows of a sheet, one after the other. While one is being looked at, whoever misses something names its file and line; so
	/// make of each what it means before you ask for the next.
	/// </summary>
	/// <param name="sheet">from 0</param>
	/// <exception cref="InvalidDataException">From the rows: it names the file, the line and the reason.</exception>
	public static IEnumerable<TableRow> Rows(string ExcelPath, int sheet = 0)
	{
		var file = ContentPath(ExcelPath) + (sheet == 0 ? "" : $".{sheet + 1}") + ".csv";
		var table = GameReadExcel(ExcelPath, sheet + 1)[sheet];
		var outer = Missing.Source;
		try
		{
			foreach (var row in table.Rows)
			{
				Missing.Source = (file, row.Line);
				yield return new(file, table, row);
			}
		}
		finally
		{
			Missing.Source = outer;
		}
	}

	/// <summary>The first sheets of a workbook.</summary>
	public static List<Csv> GameReadExcel(string ExcelPath, int tableCount) => [.. Load(ContentPath(ExcelPath)).Take(tableCount)];

	/// <summary>The first sheet as it stands, for who changes it: a grid [row, column], whose row 0 names the columns.</summary>
	public static string[,] GameReadExcelWithArray(string ExcelPath)
	{
		var table = GameReadExcel(ExcelPath, 1)[0];
		var grid = new string[table.Rows.Count + 1, table.Columns.Length];
		for (var column = 0; column < table.Columns.Length; column++)
		{
			grid[0, column] = table.Columns[column];
			for (var row = 0; row < table.Rows.Count; row++)
				grid[row + 1, column] = table.Rows[row][column];
		}
		return grid;
	}

	// Some ask for a table by its place in the project.
	static string ContentPath(string path) =>
		path.StartsWith(Constants.BundleResourcesPath + "/") ? Path.ChangeExtension(path[(Constants.BundleResourcesPath.Length + 1)..], null) : path;

	// Downloaded tables are binary. Shipped ones are text files, one a sheet: "Emoji.csv", "Emoji.2.csv".
	static List<Csv> Load(string path)
	{
		if (Assets.File(path, ".bytes") is { } binary)
			return [.. ExcelDataSet.Parser.ParseFrom(File.ReadAllBytes(binary)).Tables.Select(static t => new Csv([.. t.Rows.Select(static r => r.Cells.ToArray())]))];

		List<Csv> sheets = [];
		for (var sheet = path; Assets.Exists(sheet) && Assets.TryLoad<Csv>(sheet) is { } csv; sheet = $"{path}.{sheets.Count + 1}")
			sheets.Add(csv);
		return sheets.Count > 0 ? sheets : throw new FileNotFoundException($"No table \"{path}\"");
	}
}
