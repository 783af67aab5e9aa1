using Zt4Proto;

namespace ZT4.Client;

public static class EquipingDataHelper
{
	/// <summary>What is worn on a part; all zeros when nothing is.</summary>
	public static EquipingData GetEquipingData(IReadOnlyList<EquipingData> e, Part part)
	{
		foreach (var worn in e)
			if (EquipManager.Instance.GetEquipment(worn.id)?.part == part)
				return worn;
		return default;
	}
}
