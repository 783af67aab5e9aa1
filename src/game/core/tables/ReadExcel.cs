using Common;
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

	// Downloaded tables are binary. Shipped ones are text files, one a sheet: "Emoji.csv", "Emoji.2.csv".
	static ExcelDataSet Load(string path)
	{
		// Some ask for a table by its place in the project.
		if (path.StartsWith(Constants.BundleResourcesPath + "/"))
			path = Path.ChangeExtension(path[(Constants.BundleResourcesPath.Length + 1)..], null);
		if (Assets.File(path, ".bytes") is { } binary)
			return ExcelDataSet.Parser.ParseFrom(File.ReadAllBytes(binary));

		ExcelDataSet data = new();
		for (var sheet = path; Assets.Exists(sheet) && Assets.File(sheet, ".csv") is { } file; sheet = $"{path}.{data.Tables.Count + 1}")
			data.Tables.Add(ReadSheet(Csv.Read(file)));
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
