using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>A skill in another screen; what it can do shows while a finger rests on it.</summary>
public sealed class SkillShow : Component, IPointerDown, IPointerUp
{
	public static string maxLvStr => TextManager.Instance["TXT_00101"];

	public static string getUpgradeInfo(int equiplv, int skilllv) => string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_00103"], equiplv, skilllv);

	protected override void OnCreated() => ShowPanel(false);

	protected override void OnDisabled() => ShowPanel(false);

	public void PointerDown(PointerEvent e) => ShowPanel(true);

	public void PointerUp(PointerEvent e) => ShowPanel(false);

	void ShowPanel(bool shown)
	{
		if (Node.Child("SkillShowPanel") is { } panel)
			panel.Active = shown;
	}
}
