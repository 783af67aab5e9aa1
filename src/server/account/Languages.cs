namespace Server;

/// <summary>The languages of the game, and the default nation of new players for each of them.</summary>
sealed class Languages(Tables tables)
{
	readonly Dictionary<string, string> countries = tables.ReadShared("Languages")
		.ToDictionary(static r => r.Text("server"), static r => r.Text("country"));

	/// <summary>The default language, which is the first one in the table of languages.</summary>
	public string Default => countries.First().Key;

	public bool Has(string language) => countries.ContainsKey(language);

	public string Country(string language) => countries[language];
}
