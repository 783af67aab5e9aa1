using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Countries by their two-letter codes, with their English names and flags.</summary>
public sealed class CountryInfo : Singleton<CountryInfo>
{
	const string Unknown = "other", UnknownCode = "ZZ";
	const int CodeColumn = 4, NameColumn = 5;

	readonly Dictionary<string, string> countryInfo = [], countryLong2ShortInfo = [];

	public override void Init()
	{
		var table = ReadExcel.GameReadExcel("DataDesign/GeoLite2-Country-Locations-en", 1)[0];
		for (var row = 0; row < table.GetLength(0); row++)
			if (table[row, 0] != "geoname_id" && table[row, CodeColumn] is { Length: > 0 } code)
			{
				countryInfo[code] = table[row, NameColumn];
				countryLong2ShortInfo[table[row, NameColumn]] = code;
			}
	}

	public static string ShortToLong(string? data) => data == null ? Unknown : Instance.countryInfo.GetValueOrDefault(data, Unknown);

	public static string LongToShort(string data) => Instance.countryLong2ShortInfo.GetValueOrDefault(data, UnknownCode);

	/// <summary>Shows the flag of a code.</summary>
	public static void SetNationImage(Image nationImage, string? nation) =>
		nationImage.Sprite = ResourceManager.Instance.Load<SpriteReferences>("UI/Country")?.GetSprite(ShortToLong(nation)) ?? ResourceManager.Instance.Load<Sprite>("UI/Common/other");

	/// <summary>For those who draw flags: logs every country that has none.</summary>
	public static void FindDiferentInfo()
	{
		foreach (var (code, name) in Instance.countryInfo)
			if (!Assets.Exists("UI/Country/" + name))
				Log.Error($"{code}      {name}");
	}
}
