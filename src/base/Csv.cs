using System.Text;

namespace Base;

/// <summary>
/// Parses CSV and TSV tables with a header line. Cells may be quoted, and two quotes inside a quoted cell stand for one quote character.
/// </summary>
public sealed class Csv
{
	readonly Dictionary<string, int> columns = new(StringComparer.OrdinalIgnoreCase);
	int? unclosedQuoteLine;

	public string[] Columns { get; }

	public List<Row> Rows { get; } = [];

	public Csv(string text, char separator = ',')
	{
		var lines = Split(text, separator);
		Columns = lines.Count > 0 ? NameColumns(lines[0].Cells) : [];
		foreach (var (number, cells) in lines.Skip(1))
			if (cells.Count > 1 || cells[0].Length > 0)
				Rows.Add(new(this, number, [.. cells]));
	}

	/// <summary>Creates a table from lists of cells. The first list contains the column names.</summary>
	public Csv(IReadOnlyList<string[]> lines)
	{
		Columns = NameColumns(lines[0]);
		for (var i = 1; i < lines.Count; i++)
			Rows.Add(new(this, i + 1, lines[i]));
	}

	string[] NameColumns(IEnumerable<string> cells)
	{
		string[] names = [.. cells.Select(static c => c.Trim())];
		for (var i = 0; i < names.Length; i++)
			columns.TryAdd(names[i], i);
		return names;
	}

	public bool HasColumn(string name) => columns.ContainsKey(name);

	public static Csv Read(string path) => new(File.ReadAllText(path), path.EndsWith(".tsv") ? '\t' : ',');

	/// <summary>
	/// Reads a table and checks its format. Throws an exception if a quote is never closed or a line has the wrong number of cells.
	/// </summary>
	/// <param name="name">The file name to use in error messages</param>
	/// <exception cref="InvalidDataException">The table is malformed. The message contains the file, the line and the reason.</exception>
	public static Csv ReadStrictly(string path, string name)
	{
		var table = Read(path);
		if (table.unclosedQuoteLine is { } line)
			throw new InvalidDataException($"{name}:{line}: a quote isn't closed");
		if (table.Rows.Find(r => r.Cells != table.Columns.Length) is { } row)
			throw new InvalidDataException($"{name}:{row.Line}: {row.Cells} cells instead of {table.Columns.Length}");
		return table;
	}

	List<(int Number, List<string> Cells)> Split(string text, char separator)
	{
		List<(int, List<string>)> lines = [];
		List<string> line = [];
		int number = 1, lineBreaks = 0;
		var cell = new StringBuilder();
		var isQuoted = false;
		for (var i = 0; i < text.Length; i++)
		{
			var c = text[i];
			if (c == '\n')
				lineBreaks++;
			if (isQuoted)
			{
				if (c != '"')
					cell.Append(c);
				else if (i + 1 < text.Length && text[i + 1] == '"')
					cell.Append(text[++i]);
				else
					isQuoted = false;
			}
			else if (c == '"' && cell.Length == 0)
				isQuoted = true;
			else if (c == separator)
				EndCell();
			else if (c == '\n')
				EndLine();
			else if (c != '\r' && c != '\uFEFF')
				cell.Append(c);
		}
		unclosedQuoteLine = isQuoted ? number : null;
		if (cell.Length > 0 || line.Count > 0)
			EndLine();
		return lines;

		void EndCell()
		{
			line.Add(cell.ToString());
			cell.Clear();
		}

		void EndLine()
		{
			EndCell();
			lines.Add((number, line));
			line = [];
			number = lineBreaks + 1;
		}
	}

	/// <summary>A row of the table. If a column doesn't exist, its cells are read as empty text.</summary>
	/// <param name="line">The number of the line in the file at which the row starts</param>
	public sealed class Row(Csv table, int line, string[] cells)
	{
		public int Line => line;

		public int Cells => cells.Length;

		public string this[string column] => table.columns.TryGetValue(column, out var i) && i < cells.Length ? cells[i] : "";

		public string this[int column] => column < cells.Length ? cells[column] : "";
	}
}
