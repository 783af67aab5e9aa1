using Zt4Proto;

namespace ZT4.Client;

public static class EquipingDataHelper
{
	/// <summary>Returns the item that a player wears on a part of the body. If there is none, the id of the result is 0.</summary>
	public static EquipingData GetEquipingData(IReadOnlyList<EquipingData> e, Part part)
	{
		foreach (var worn in e)
			if (EquipManager.Instance.GetEquipment(worn.id)?.part == part)
				return worn;
		return default;
	}
}
