namespace Server;

/// <summary>The languages of the game by the names that it sends, and the country whose flag their new players get until they choose.</summary>
static class Languages
{
	static readonly Dictionary<string, string> countries = new()
	{
		["english"] = "GB1",
		["zhs"] = "CN",
		["Portuguese"] = "BR",
		["Spain"] = "ES",
		["french"] = "FR",
		["Germany"] = "DE",
		["Italy"] = "IT",
		["Russia"] = "RU",
		["Turkey"] = "TR",
		["poland"] = "PL",
		["Japan"] = "JP",
		["Korean"] = "KR",
		["zht"] = "TW",
		["Netherlands"] = "NL",
		["Vietnam"] = "VN",
		["Thailand"] = "TH",
		["Indonesia"] = "ID",
	};

	public static bool Has(string language) => countries.ContainsKey(language);

	public static string Country(string language) => countries.GetValueOrDefault(language, countries["english"]);
}
