/*
 * Turns costume data into icon paths and bonus texts. GetAttr describes a suit by looking up its
 * sub-parts through EquipManager and joining their texts with spaces, leaving out empty ones.
 */
using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Returns the icons and bonus texts of costumes.</summary>
public static class CostumeHelper
{
	const string IconFolder = "UI/CostumeIcon/";

	public static string GetIcon(CostumePart? part) => part == null ? "" : IconFolder + part.PartIcon;

	public static string GetIcon(Costume? costume) => costume == null ? "" : IconFolder + costume.CostumeIcon;

	/// <summary>Returns the bonuses of a costume part as a text.</summary>
	public static string GetAttr(CostumePart? part) => part switch
	{
		null => "",
		{ Part: Part.Costume } => string.Join(' ',
			part.SubParts.Select(id => GetAttr(EquipManager.Instance.GetCostumePart(id))).Where(t => t.Length > 0)),
		_ => GetAttr(part.StatType, part.StatValue),
	};

	public static string GetAttr(int type, float value)
	{
		var number = NumberHelper.Format(value);
		// The text of type 6 is itself a format string that takes the number; other types get it
		// appended, as in "+5".
		return type == 6
			? string.Format(CultureInfo.InvariantCulture, EquipUpAttr.GetTextId(type), number)
			: $"{EquipUpAttr.GetTextId(type)} +{number}";
	}
}
