namespace Server;

/// <summary>The nations that a player can choose.</summary>
sealed class NationCodes(string designFolder)
{
	readonly HashSet<string> codes = [.. new Tables(designFolder).Read("GeoLite2-Country-Locations-en").Select(r => r.Text("country_iso_code"))];

	public bool Has(string code) => codes.Contains(code);
}
