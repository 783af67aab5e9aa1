namespace Server;

/// <summary>The countries that a player may choose.</summary>
sealed class NationCodes(string designFolder)
{
	readonly HashSet<string> codes = [.. new Tables(designFolder).Read("GeoLite2-Country-Locations-en").Select(r => r.Text("country_iso_code"))];

	public bool Has(string code) => codes.Contains(code);
}
