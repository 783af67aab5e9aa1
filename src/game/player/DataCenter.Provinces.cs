using Engine;

namespace ZT4.Client;

// The province that a new player starts with.
partial class DataCenter
{
	/// <summary>Maps the names of provinces to the ids that the server uses.</summary>
	public readonly OrderedDictionary<string, string> AllProvincesDictionary = new()
	{
		["北京"] = "beijing",
		["天津"] = "tianjin",
		["河北"] = "hebei",
		["河南"] = "henan",
		["山东"] = "shandong",
		["江苏"] = "jiangsu",
		["上海"] = "shanghai",
		["浙江"] = "zhejiang",
		["安徽"] = "anhui",
		["福建"] = "fujian",
		["江西"] = "jiangxi",
		["广东"] = "guangdong",
		["广西"] = "guangxi",
		["海南"] = "hainan",
		["湖南"] = "hunan",
		["湖北"] = "hubei",
		["山西"] = "shanxi_1",
		["内蒙古"] = "menggu",
		["宁夏"] = "ningxia",
		["青海"] = "qinghai",
		["陕西"] = "shanxi_3",
		["甘肃"] = "gansu",
		["新疆"] = "xinjiang",
		["四川"] = "sichuan",
		["贵州"] = "guizhou",
		["云南"] = "yunnan",
		["重庆"] = "chongqing",
		["西藏"] = "xizang",
		["辽宁"] = "liaoning",
		["吉林"] = "jilin",
		["黑龙江"] = "heilongjiang",
		["香港"] = "xianggang",
		["澳门"] = "aomen",
		["台湾"] = "taiwan",
	};

	/// <summary>Returns the province of a new player, or a random one if their location is unknown.</summary>
	public string GetLoginProvinceId() => foundProvince ?? AllProvincesDictionary.GetAt(Chance.Visual.Next(AllProvincesDictionary.Count)).Value;

	/// <summary>The player's province according to a location service.</summary>
	string? foundProvince;

	public void FindProvince() => Tool.FetchProvinceInfo(name => foundProvince = AllProvincesDictionary[name]);
}
