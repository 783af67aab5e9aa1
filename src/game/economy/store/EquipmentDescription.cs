/*
 * Builds a text with the equipment's part on the first line, then a signed line such as "+5" or
 * "-3" for each attribute that isn't zero.
 */
using static ZT4.Client.EquipUpAttr;

namespace ZT4.Client;

/// <summary>Describes an item with its type and the attributes it improves.</summary>
static class EquipmentDescription
{
	public static string Create(Equipment equipment)
	{
		List<string> lines = [EquipPartHelper.GetString(equipment.part)];
		// Ranks below 1 use the attributes of rank 1.
		if (EquipManager.Instance.GetEquipAttribute(equipment.id, Math.Max(1, equipment.rank)) is { } attributes)
			for (var a = AttrName.POWER; a < AttrName.ATTR_COUNT; a++)
				if (attributes.currentAttr(a) is not 0 and var value)
					lines.Add($"{GetString(a)} {value:+0;-0}");
		return string.Join('\n', lines);
	}
}
