/*
 * Init fills one dictionary for each direction from the country table, and the static lookups read
 * them through the shared instance. Flags are looked up by English country name, so a code passes
 * through ShortToLong first.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Converts between country codes and English country names, and shows flags.</summary>
public sealed class CountryInfo : Singleton<CountryInfo>
{
	const string Unknown = "other", UnknownCode = "ZZ";

	readonly Dictionary<string, string> countryInfo = [], countryLong2ShortInfo = [];

	public override void Init()
	{
		foreach (var row in ReadExcel.Rows("DataDesign/GeoLite2-Country-Locations-en"))
			if (row.Text("country_iso_code") is { Length: > 0 } code)
			{
				countryInfo[code] = row.Text("country_name");
				// If two codes share a name, both still give that name, but the name gives only
				// the later row's code.
				countryLong2ShortInfo[countryInfo[code]] = code;
			}
	}

	public static string ShortToLong(string? data) => data == null ? Unknown : Instance.countryInfo.GetValueOrDefault(data, Unknown);

	public static string LongToShort(string data) => Instance.countryLong2ShortInfo.GetValueOrDefault(data, UnknownCode);

	/// <summary>Shows the flag of a country on an image.</summary>
	public static void SetNationImage(Image nationImage, string? nation) =>
		nationImage.Sprite = ResourceManager.Instance.Load<SpriteReferences>("UI/Country")?.GetSprite(ShortToLong(nation))
			?? ResourceManager.Instance.Load<Sprite>("UI/Common/other");
}
