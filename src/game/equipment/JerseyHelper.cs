using Zt4Proto;

namespace ZT4.Client;

public static class JerseyHelper
{
	public static string GetIconPath(JerseyBaseData jersey) => "UI/JerseyIcon/" + jersey.Icon;

	public static JerseyBaseData? GetBaseData(JerseyRecord? record) =>
		record == null ? null : EquipManager.Instance.GetJerseyBaseData(record.JerseyId);

	/// <summary>Returns whether the player has unlocked a jersey, for example by collecting all of its cards.</summary>
	public static bool Combined(JerseyRecord? record) => record?.FragCount == -1;
}
