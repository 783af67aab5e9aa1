using Base;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Returns the images, colours and bonus texts of jersey numbers.</summary>
public static class NumberHelper
{
	/// <summary>
	/// The highest rank that players can reach by combining jersey numbers. Several identical numbers become one of the next rank.
	/// </summary>
	public const int MaxRank = 5;

	static readonly string[] blockColours = ["green", "blue", "Violet", "orange", "red", "black"];
	static readonly string[] boardNames = ["common", "gem", "rare", "epic", "appearance", "black"];

	public static string GetIconPath(JerseyNumberBaseData number) => "UI/NumberIcon/" + number.Icon;

	/// <summary>Returns the number that is printed on a jersey, or null if there is none.</summary>
	public static JerseyNumberBaseData? NumberBaseData(JerseyRecord? record) =>
		record is { NumberId: not 0 } ? EquipManager.Instance.GetNumberBaseData(record.NumberId) : null;

	public static string GetRarityImagePath(JerseyNumberBaseData number) => GetRarityImagePath(number.Rank);

	public static string GetRarityImagePath(int rank)
	{
		if (rank is < 1 or > 6)
		{
			Log.Error("Number rarity not found: " + rank);
			rank = 1;
		}
		return "UI/NumberIcon/number_block_" + blockColours[rank - 1];
	}

	public static string GetBottomRarityImagePath(JerseyNumberBaseData number) => "UI/Chest/board_" + boardNames[number.Rank - 1];

	public static EquipUpAttr.AttrName NumberAttrTypeToAttrName(int type)
	{
		if (type is >= 1 and <= 5)
			return (EquipUpAttr.AttrName)(type - 1);
		Log.Error($"[EquipMgrNumber] invalid attribute: {type}");
		return EquipUpAttr.AttrName.ACCURACY;
	}

	public static string GetAttrIcon(int statType) => "UI/Common/" + statType switch
	{
		2 => "icon_aim",
		3 => "icon_Arc",
		4 => "icon_curl",
		5 => "icon_agile",
		7 => "icon_All",
		_ => "icon_Power",
	};

	/// <summary>Returns the bonus of a jersey number as a text, such as "Power, Curl +12".</summary>
	public static string GetNumberAttr(JerseyNumberBaseData number) => number.Rank == 5
		? TextManager.Instance.Fill(Texts.AllAttributesBonus, Format(number.StatValue * 100)) + "%"
		: $"{Name(number.StatType1)}, {Name(number.StatType2)}  +{FormatAmount(number)}";

	/// <summary>Returns the bonus of a jersey number as a text with icons.</summary>
	public static string GetNumberAttrNew(JerseyNumberBaseData number) => number.Rank == 5
		? $"{CreateImageTag(number.StatType1)}  +{Format(number.StatValue * 100)}%"
		: $"{CreateImageTag(number.StatType1)} {CreateImageTag(number.StatType2)}  +{FormatAmount(number)}";

	static string Name(int type) => EquipUpAttr.GetString(NumberAttrTypeToAttrName(type));

	static string CreateImageTag(int type) => LinkImageText.AssembImage(GetAttrIcon(type), 20, "black");

	static string FormatAmount(JerseyNumberBaseData number) =>
		number.IsAddPercentage ? Format(number.StatValue * 100) + "%" : Format(number.StatValue);

	/// <summary>Formats a value with up to two decimals, to hide rounding errors such as 15.000001.</summary>
	internal static string Format(float value) => value.ToString("0.##", TextManager.Instance.Numbers);
}
