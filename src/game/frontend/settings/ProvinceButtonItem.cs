/*
 * Fills one row of the list that Win_Province builds. Turning the toggle on only writes the
 * province's ID into the local player data; Win_Province sends it when it closes.
 */
using Engine;

namespace ZT4.Client;

/// <summary>A province in the selection list.</summary>
public sealed class ProvinceButtonItem : Component
{
	public void SetParams(string provinceName, bool isSelect, ToggleGroup group)
	{
		Node.Get<Text>("ProvinceNameText")!.Value = provinceName;
		var toggle = Node.GetBelow<Toggle>()!;
		toggle.Join(group);
		toggle.RemoveAllListeners();
		toggle.Changed += on =>
		{
			if (on && DataCenter.Instance.MyPlayerMsg?.BasicData is { } me)
				me.Province = DataCenter.Instance.AllProvincesDictionary[provinceName];
		};
		toggle.IsOn = isSelect;
	}
}
