/*
 * Fills the caller's message with a player's costume, worn items, jerseys and face in one call.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Converts a player's appearance to a message.</summary>
public static class TTTT
{
	public static void FromEquipedAppearancesData(EquipedAppearanceData data, EquipedCostume? equippedCostume,
		UsingBaseAppearance? baseAppearance, IEnumerable<EquipingData> equips, IEnumerable<JerseyRecord> jerseys, bool male)
	{
		data.Male = male;
		if (equippedCostume != null)
			data.EquipedCostume = equippedCostume.Clone();
		// AddRange appends, so entries already in the message stay in front of these.
		data.EquipDatas.AddRange(equips.Select(e => new IsEquipingData { Id = e.id, Rank = e.rank, DyeHue = e.dyeHue }));
		data.JerseyRecords.AddRange(jerseys.Select(j => j.Clone()));
		// Without a base appearance, all ids are sent as 0.
		data.BaseAppearanceDatas = (baseAppearance ?? new()).ToProto();
	}
}
