/*
 * Holds the known province ids, checks ids against them and picks one at random.
 */
namespace Server;

static class Provinces
{
	/// <summary>
	/// Matching is exact and case-sensitive, so "Beijing" would become an empty string. The order
	/// has no meaning here, as ids are only searched or drawn evenly.
	/// </summary>
	static readonly string[] ids =
	[
		"beijing", "tianjin", "hebei", "henan", "shandong", "jiangsu", "shanghai", "zhejiang", "anhui", "fujian", "jiangxi",
		"guangdong", "guangxi", "hainan", "hunan", "hubei", "shanxi_1", "menggu", "ningxia", "qinghai", "shanxi_3", "gansu",
		"xinjiang", "sichuan", "guizhou", "yunnan", "chongqing", "xizang", "liaoning", "jilin", "heilongjiang", "xianggang",
		"aomen", "taiwan",
	];

	public static string PickRandom(Random random) => ids[random.Next(ids.Length)];

	/// <summary>Returns the province id if the province exists, otherwise an empty string.</summary>
	public static string ValidOrEmpty(string id) => ids.Contains(id) ? id : "";
}
