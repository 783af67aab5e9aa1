using Zt4Proto;

namespace ZT4.Client;

/// <summary>Writes a look down as a record that can travel.</summary>
public static class TTTT
{
	public static void FromEquipedAppearancesData(EquipedAppearanceData data, EquipedCostume? equippedCostume, UsingBaseAppearance? ba,
		IEnumerable<EquipingData> equips, IEnumerable<JerseyRecord> jerseys, bool male)
	{
		data.Male = male;
		if (equippedCostume != null)
			data.EquipedCostume = equippedCostume.Clone();
		data.EquipDatas.AddRange(equips.Select(e => new IsEquipingData { Id = e.id, Rank = e.rank, DyeHue = e.dyeHue }));
		data.JerseyRecords.AddRange(jerseys.Select(j => j.Clone()));
		data.BaseAppearanceDatas = (ba ?? new()).ToProto();
	}
}
