using Zt4Proto;

namespace ZT4.Client;

public static class EquipingDataHelper
{
	/// <summary>Returns the item that is worn on a part of the body. All its values are 0 if there is none.</summary>
	public static EquipingData GetEquipingData(IReadOnlyList<EquipingData> e, Part part)
	{
		foreach (var worn in e)
			if (EquipManager.Instance.GetEquipment(worn.id)?.part == part)
				return worn;
		return default;
	}
}
