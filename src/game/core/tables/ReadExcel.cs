using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Reads design tables. Every cell is text; who reads a table turns its cells into what they mean.</summary>
public static class ReadExcel
{
	/// <summary>The first sheets of a workbook, each as a grid [row, column]; row 0 is mostly a header.</summary>
	public static List<string[,]> GameReadExcel(string ExcelPath, int tableCount) => ExcelUtils.ConvertDataSet(Load(ExcelPath), tableCount);

	/// <summary>The first sheet.</summary>
	public static string[,] GameReadExcelWithArray(string ExcelPath) => ExcelUtils.ConvertStringArray(Load(ExcelPath));

	/// <summary>What each row of the first sheet below its header means: all of them, or none.</summary>
	/// <param name="read">gets the grid and the row's number</param>
	/// <exception cref="InvalidDataException">Names the file, the line and the reason.</exception>
	public static List<T> ReadRows<T>(string ExcelPath, Func<string[,], int, T> read)
	{
		var table = GameReadExcelWithArray(ExcelPath);
		List<T> rows = [];
		EachRow(ExcelPath, table, row =>
		{
			try
			{
				rows.Add(read(table, row));
			}
			catch (Exception e) when (e is FormatException or OverflowException or IndexOutOfRangeException or KeyNotFoundException)
			{
				throw new InvalidDataException($"{Missing.Place.File}:{Missing.Place.Line}: {e.Message}", e);
			}
		});
		return rows;
	}

	/// <summary>Goes through the rows below the header. What is missing in one names its file and line.</summary>
	public static void EachRow(string ExcelPath, string[,] table, Action<int> read)
	{
		var path = ContentPath(ExcelPath);
		var lines = Assets.TryLoad<Csv>(path)?.Rows;
		var outer = Missing.Place;
		try
		{
			for (var row = 1; row < table.GetLength(0); row++)
			{
				Missing.Place = (path + ".csv", lines?.ElementAtOrDefault(row - 1)?.Line ?? row + 1);
				read(row);
			}
		}
		finally
		{
			Missing.Place = outer;
		}
	}

	// Some ask for a table by its place in the project.
	static string ContentPath(string path) =>
		path.StartsWith(Constants.BundleResourcesPath + "/") ? Path.ChangeExtension(path[(Constants.BundleResourcesPath.Length + 1)..], null) : path;

	// Downloaded tables are binary. Shipped ones are text files, one a sheet: "Emoji.csv", "Emoji.2.csv".
	static ExcelDataSet Load(string path)
	{
		path = ContentPath(path);
		if (Assets.File(path, ".bytes") is { } binary)
			return ExcelDataSet.Parser.ParseFrom(File.ReadAllBytes(binary));

		ExcelDataSet data = new();
		for (var sheet = path; Assets.Exists(sheet) && Assets.TryLoad<Csv>(sheet) is { } csv; sheet = $"{path}.{data.Tables.Count + 1}")
			data.Tables.Add(ReadSheet(csv));
		return data.Tables.Count > 0 ? data : throw new FileNotFoundException($"No table \"{path}\"");
	}

	static ExcelDataTable ReadSheet(Csv csv)
	{
		ExcelDataTable table = new();
		table.Rows.Add(new ExcelDataRow { Cells = { csv.Columns } });
		foreach (var row in csv.Rows)
			table.Rows.Add(new ExcelDataRow { Cells = { Enumerable.Range(0, csv.Columns.Length).Select(c => row[c]) } });
		return table;
	}
}
