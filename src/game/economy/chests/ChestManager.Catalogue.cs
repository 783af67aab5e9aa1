/*
 * Derives chest names, icons and types from the list in configs. Ids come in three forms: a global
 * id leads to a level id through ECSIndexHelper, and a level id leads to the chest id used in the
 * list.
 */
using Base;
using Zt4Proto;

namespace ZT4.Client;

// Finds information about a type of chest by its id. Names and icons are empty until the server has sent the list of chests.
partial class ChestManager
{
	IEnumerable<Chest> All => configs?.Chest ?? [];

	Chest? Find(uint chestId) => All.FirstOrDefault(c => c.Id == chestId);

	static uint LevelId(uint globalId) => (uint)ECSIndexHelper.Instance.GetSecondIndex(globalId);

	/// <summary>
	/// Drops the last two digits, so level id 305 belongs to chest 3.
	/// </summary>
	public static uint GetChestIdFromLvId(uint levelId) => levelId / 100;

	public string GetChestName(uint chestId) => configs == null ? "" : TextManager.Instance[Find(chestId)?.Name ?? ""];

	public string GetChestNameWithGlobalId(uint globalId) => GetChestName(GetChestIdFromLvId(LevelId(globalId)));

	/// <summary>
	/// For an unknown id in a loaded list, only the folder remains, which ChestLook.Of treats as a
	/// common chest.
	/// </summary>
	public string getIcon(uint chestId) => configs == null ? "" : ICON_PATH + Find(chestId)?.Icon;

	public string GetIconFromLvId(uint levelId) => getIcon(GetChestIdFromLvId(levelId));

	public string GetIconFromGlobalId(uint globalId) => GetIconFromLvId(LevelId(globalId));

	public ChestType GetChestType(uint chestId) => FindOrLog(chestId, "type")?.Type ?? ChestType.Normal;

	Chest? FindOrLog(uint chestId, string property)
	{
		var chest = Find(chestId);
		// Before the list has arrived, a missing chest is expected and isn't logged.
		if (chest == null && configs != null)
			Log.Error($"get chest {property} error, because not find id");
		return chest;
	}

	/// <summary>
	/// Returns the first match, or 0 if there is none.
	/// </summary>
	public uint GetIdByType(ChestType type) => All.FirstOrDefault(c => c.Type == type)?.Id ?? 0;

	public uint GetFreeId() => GetIdByType(ChestType.Free);

	public uint GetLeagueId() => GetIdByType(ChestType.League);
}
