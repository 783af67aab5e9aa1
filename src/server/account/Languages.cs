namespace Server;

/// <summary>The languages of the game by the names that it sends, and the country whose flag their new players get until they choose.</summary>
sealed class Languages(Tables tables)
{
	readonly Dictionary<string, string> countries = tables.ReadShared("Languages").ToDictionary(static r => r.Text("server"), static r => r.Text("country"));

	/// <summary>That of players who name none or an unknown one: the table's first.</summary>
	public string First => countries.First().Key;

	public bool Has(string language) => countries.ContainsKey(language);

	public string Country(string language) => countries[language];
}
