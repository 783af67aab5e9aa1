namespace Server;

/// <summary>
/// Reads single values from settings.csv. Each value has a name and a section, which is usually the name of a protocol message.
/// </summary>
sealed class Settings
{
	readonly Dictionary<(string Section, string Name), CatalogueRow> rows = [];

	public Settings(Tables tables)
	{
		foreach (var row in tables.Read("settings"))
			if (!rows.TryAdd((row.Text("message"), row.Text("field")), row))
				throw row.Fault("this value appears twice");
	}

	/// <exception cref="InvalidDataException">The value doesn't exist.</exception>
	public string Text(string section, string name) => Row(section, name).Text("value");

	public int Int(string section, string name) => Row(section, name).Int("value");

	public double Number(string section, string name) => Row(section, name).Number("value");

	public bool Flag(string section, string name) => Row(section, name) is var row && row.Text("value") switch
	{
		"true" => true,
		"false" => false,
		var other => throw row.Fault($"\"{other}\" must be true or false"),
	};

	public List<(uint Key, int Value)> Pairs(string section, string name) => Row(section, name).Pairs("value");

	public List<Grant> Grants(string section, string name) => Row(section, name).Grants("value");

	/// <summary>Reads a list of numbers that are separated by "|".</summary>
	public double[] Numbers(string section, string name) => Row(section, name).Numbers("value");

	CatalogueRow Row(string section, string name) => rows.TryGetValue((section, name), out var row)
		? row
		: throw new InvalidDataException($"settings.csv: the value {section}, {name} is missing");
}
