using System.Text;

namespace Base;

/// <summary>A table with a header line. Cells may be quoted; a doubled quote stands for one.</summary>
public sealed class Csv
{
	readonly Dictionary<string, int> columns = new(StringComparer.OrdinalIgnoreCase);
	int? openQuote;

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

	/// <summary>A table that is no text; the first line names the columns.</summary>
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

	/// <summary>For tables that people edit, where a stray comma or quote would shift or swallow cells unseen.</summary>
	/// <param name="name">how a fault calls the file</param>
	/// <exception cref="InvalidDataException">Names the file, the line and the reason.</exception>
	public static Csv ReadStrictly(string path, string name)
	{
		var table = Read(path);
		if (table.openQuote is { } line)
			throw new InvalidDataException($"{name}:{line}: a quote is never closed");
		if (table.Rows.Find(r => r.Cells != table.Columns.Length) is { } row)
			throw new InvalidDataException($"{name}:{row.Line}: {row.Cells} cells under {table.Columns.Length} titles");
		return table;
	}

	List<(int Number, List<string> Cells)> Split(string text, char separator)
	{
		List<(int, List<string>)> lines = [];
		List<string> line = [];
		int number = 1, breaks = 0;
		var cell = new StringBuilder();
		var quoted = false;
		for (var i = 0; i < text.Length; i++)
		{
			var c = text[i];
			if (c == '\n')
				breaks++;
			if (quoted)
			{
				if (c != '"')
					cell.Append(c);
				else if (i + 1 < text.Length && text[i + 1] == '"')
					cell.Append(text[++i]);
				else
					quoted = false;
			}
			else if (c == '"' && cell.Length == 0)
				quoted = true;
			else if (c == separator)
				EndCell();
			else if (c == '\n')
				EndLine();
			else if (c != '\r' && c != '\uFEFF')
				cell.Append(c);
		}
		openQuote = quoted ? number : null;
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
			number = breaks + 1;
		}
	}

	/// <summary>One line of the table. A missing column or an unreadable number reads as the default.</summary>
	/// <param name="line">Where it begins in the file, from 1.</param>
	public sealed class Row(Csv table, int line, string[] cells)
	{
		public int Line => line;

		public int Cells => cells.Length;

		public string this[string column] => table.columns.TryGetValue(column, out var i) && i < cells.Length ? cells[i] : "";

		public string this[int column] => column < cells.Length ? cells[column] : "";
	}
}
