namespace Server;

/// <summary>
/// Reads single values from settings.csv. Each value has a name and a topic, which is usually the name of a protocol message.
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
	public string Text(string topic, string name) => Row(topic, name).Text("value");

	public int Int(string topic, string name) => Row(topic, name).Int("value");

	public double Number(string topic, string name) => Row(topic, name).Number("value");

	public bool Flag(string topic, string name) => Row(topic, name) is var row && row.Text("value") switch
	{
		"true" => true,
		"false" => false,
		var other => throw row.Fault($"\"{other}\" must be true or false"),
	};

	public List<Grant> Pairs(string topic, string name) => Row(topic, name).Pairs("value");

	public List<Grant> Grants(string topic, string name) => Row(topic, name).Grants("value");

	/// <summary>Reads a list of numbers that are separated by "|".</summary>
	public double[] Numbers(string topic, string name) => Row(topic, name).Numbers("value");

	CatalogueRow Row(string topic, string name) => rows.TryGetValue((topic, name), out var row)
		? row
		: throw new InvalidDataException($"settings.csv: the value {topic}, {name} is missing");
}
