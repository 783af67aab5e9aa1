using Base;

namespace Server;

/// <summary>The folder of the catalogues, one CSV file each.</summary>
sealed class Tables(string folder)
{
	/// <summary>The items that rewards may name; known once their own table was read.</summary>
	public ItemCatalogue? Items { get; set; }

	/// <exception cref="InvalidDataException">The file is missing or a line has too few or too many cells.</exception>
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
			throw new InvalidDataException($"{file}: missing in {folder}", e);
		}
	}

	/// <summary>A table of the game's own, for what both sides must know alike.</summary>
	/// <inheritdoc cref="Read(string)"/>
	public List<CatalogueRow> ReadShared(string name) => new Tables(Path.Combine(folder, "..", "DataDesign")) { Items = Items }.Read(name);

	/// <summary>The rows as protocol messages: a column fills the field of its name.</summary>
	public List<T> Read<T>(string name) where T : class, Google.Protobuf.IMessage<T>, new() => Read(name).ConvertAll(r => r.Into<T>());
}
