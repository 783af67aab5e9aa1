using Base;

namespace Server;

/// <summary>Reads CSV tables from a folder.</summary>
sealed class Tables(string folder)
{
	/// <summary>All items in items.csv, which the other tables may refer to. Null until items.csv has been loaded.</summary>
	public ItemCatalogue? Items { get; set; }

	/// <exception cref="InvalidDataException">The file doesn't exist or isn't a valid table.</exception>
	public List<CatalogueRow> Read(string name)
	{
		var file = name + ".csv";
		try
		{
			var table = Csv.ReadStrictly(Path.Combine(folder, file), file);
			return table.Rows.ConvertAll(r => new CatalogueRow(this, file, table, r));
		}
		catch (IOException e) when (e is FileNotFoundException or DirectoryNotFoundException)
		{
			throw new InvalidDataException($"{file} is missing in {folder}", e);
		}
	}

	/// <summary>Reads a table that client and server share, from content/DataDesign.</summary>
	/// <inheritdoc cref="Read(string)"/>
	public List<CatalogueRow> ReadShared(string name) => new Tables(Path.Combine(folder, "..", "DataDesign")) { Items = Items }.Read(name);

	/// <summary>Reads a table and converts each row to a protocol message, whose fields have the same names as the columns.</summary>
	public List<T> Read<T>(string name) where T : class, Google.Protobuf.IMessage<T>, new() => Read(name).ConvertAll(r => r.ToMessage<T>());
}
