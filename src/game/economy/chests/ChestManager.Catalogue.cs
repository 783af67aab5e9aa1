using Base;
using Zt4Proto;

namespace ZT4.Client;

// What there is to know about a chest by its id. Without the catalogue, or for an id that it lacks, answers are empty.
partial class ChestManager
{
	IEnumerable<Chest> All => configs?.Chest ?? [];

	Chest? Find(uint chestId) => All.FirstOrDefault(c => c.Id == chestId);

	static uint LevelId(uint globalId) => (uint)ECSIndexHelper.Instance.GetSecondIndex(globalId);

	public static uint GetChestIdFromLvId(uint levelId) => levelId / 100;

	public static uint GetChestLvFromLvId(uint levelId) => levelId % 100;

	public string GetChestName(uint chestId) => configs == null ? "" : TextManager.Instance[Find(chestId)?.Name ?? ""];

	public string GetChestNameWithGlobalId(uint globalId) => GetChestName(GetChestIdFromLvId(LevelId(globalId)));

	public string getIcon(uint chestId) => configs == null ? "" : ICON_PATH + Find(chestId)?.Icon;

	public string GetIconFromLvId(uint levelId) => getIcon(GetChestIdFromLvId(levelId));

	public string GetIconFromGlobalId(uint globalId) => GetIconFromLvId(LevelId(globalId));

	public ChestType GetChestType(uint chestId) => Known(chestId, "type")?.Type ?? ChestType.Normal;

	public ChestType GetChestTypeFromLvId(uint levelId) => GetChestType(GetChestIdFromLvId(levelId));

	public ChestQuality GetChestQuality(uint chestId) => Known(chestId, "quality")?.Quality ?? ChestQuality.Green;

	Chest? Known(uint chestId, string wanted)
	{
		var chest = Find(chestId);
		if (chest == null && configs != null)
			Log.Error($"get chest {wanted} error, because not find id");
		return chest;
	}

	public long GetUnlockTime(uint chestId) => Find(chestId)?.UnlockTime ?? 0;

	public uint GetIdByType(ChestType type) => All.FirstOrDefault(c => c.Type == type)?.Id ?? 0;

	public uint GetFreeId() => GetIdByType(ChestType.Free);

	public uint GetLeagueId() => GetIdByType(ChestType.League);

	/// <param name="level">below 0 for that of the player's best stadium</param>
	public int getCardNum(uint chestId, int level) => getChestCardTotalCount(chestId, level < 0 ? DataCenter.Instance.UnlockedMaxStaNum : level);

	public int getChestCardTotalCount(uint chestId, int level) => Drop(chestId, level)?.CardCount ?? 0;

	public int getRareGarenteeNum(uint chestId, int level) => Drop(chestId, level)?.RareGarentee ?? 0;

	public int getEpicGarenteeNum(uint chestId, int level) => Drop(chestId, level)?.EpicGarentee ?? 0;

	ChestDrop? Drop(uint chestId, int level) => All.Where(c => c.Id == chestId).SelectMany(static c => c.Drops).FirstOrDefault(d => d.Level == level);

	/// <summary>Three in four are blue, hardly any violet or gold.</summary>
	public uint getNormalChestIdRandom()
	{
		var quality = random.Next(100) switch
		{
			< 75 => ChestQuality.Blue,
			< 96 => ChestQuality.Green,
			< 98 => ChestQuality.Purple,
			_ => ChestQuality.Gold,
		};
		return All.FirstOrDefault(c => c.Type == ChestType.Normal && c.Quality == quality)?.Id ?? 0;
	}
}
