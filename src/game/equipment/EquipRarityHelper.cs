/*
 * Maps a Rarity to image paths and a localised name through three separate switches. A value that
 * a switch doesn't list gives an empty string instead of an exception, so a new rarity needs an
 * arm in each.
 */
namespace ZT4.Client;

/// <summary>Returns the name and the background image for each rarity of equipment.</summary>
public static class EquipRarityHelper
{
	/// <summary>
	/// BASIC has no image here and gives an empty path, unlike in GetBG222ImagePath.
	/// </summary>
	public static string GetBGImagePath(Rarity rarity) => rarity switch
	{
		Rarity.COMMON => "UI/Equipments/Board_Card02",
		Rarity.RARE => "UI/Equipments/Board_Card03",
		Rarity.EPIC => "UI/Equipments/Board_Card04",
		_ => "",
	};

	public static string GetBG222ImagePath(Rarity rarity) => rarity switch
	{
		Rarity.BASIC => "UI/Store_Block_Win/block_basic",
		Rarity.COMMON => "UI/Store_Block_Win/block_common",
		Rarity.RARE => "UI/Store_Block_Win/block_rare01",
		Rarity.EPIC => "UI/Store_Block_Win/block_epic01",
		_ => "",
	};

	public static string GetRarityStr(Rarity rarity) => rarity switch
	{
		Rarity.BASIC => TextManager.Instance[Texts.RarityBasic],
		Rarity.COMMON => TextManager.Instance[Texts.RarityCommon],
		Rarity.RARE => TextManager.Instance[Texts.RarityRare],
		Rarity.EPIC => TextManager.Instance[Texts.RarityEpic],
		_ => "",
	};
}
