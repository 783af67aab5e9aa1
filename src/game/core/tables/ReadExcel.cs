using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Reads content tables. Example: <c>foreach (var row in ReadExcel.Rows("DataDesign/League"))</c>.</summary>
public static class ReadExcel
{
	/// <summary>
	/// Returns the rows of a content table, one at a time. Read each row completely before you request the next one, because log messages
	/// about missing assets name the current row.
	/// </summary>
	/// <param name="sheet">The index of the sheet, starting at 0</param>
	/// <exception cref="FileNotFoundException">The table is missing or malformed</exception>
	public static IEnumerable<TableRow> Rows(string ExcelPath, int sheet = 0)
	{
		var file = ContentPath(ExcelPath) + (sheet == 0 ? "" : $".{sheet + 1}") + ".csv";
		var table = GameReadExcel(ExcelPath, sheet + 1)[sheet];
		var previousSource = MissingAssets.Source;
		try
		{
			foreach (var row in table.Rows)
			{
				MissingAssets.Source = (file, row.Line);
				yield return new(file, table, row);
			}
		}
		finally
		{
			MissingAssets.Source = previousSource;
		}
	}

	/// <summary>Returns the first sheets of a workbook.</summary>
	public static List<Csv> GameReadExcel(string ExcelPath, int tableCount) => [.. Load(ContentPath(ExcelPath)).Take(tableCount)];

	/// <summary>Returns the first sheet of a content table as a two-dimensional array, so that the table can be edited.</summary>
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

	// Converts a table's path in the project, such as "Assets/Resources/DataDesign/PVE.bytes", to its path in the content folder,
	// "DataDesign/PVE".
	static string ContentPath(string path) =>
		path.StartsWith(Constants.BundleResourcesPath + "/") ? Path.ChangeExtension(path[(Constants.BundleResourcesPath.Length + 1)..], null) : path;

	// Downloaded tables are binary and contain all sheets. Installed tables have one CSV file per sheet, such as "Emoji.csv" and
	// "Emoji.2.csv".
	static List<Csv> Load(string path)
	{
		if (Assets.FindFile(path, ".bytes") is { } binary)
			return [.. ExcelDataSet.Parser.ParseFrom(File.ReadAllBytes(binary)).Tables
				.Select(static t => new Csv([.. t.Rows.Select(static r => r.Cells.ToArray())]))];

		List<Csv> sheets = [];
		for (var sheet = path; Assets.Exists(sheet) && Assets.TryLoad<Csv>(sheet) is { } csv; sheet = $"{path}.{sheets.Count + 1}")
			sheets.Add(csv);
		return sheets.Count > 0 ? sheets : throw new FileNotFoundException($"No table \"{path}\"");
	}
}
