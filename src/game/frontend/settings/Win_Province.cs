/*
 * Lists the provinces as a group of toggles and preselects the one whose ID is the first
 * parameter. The rows write the player's choice into the local player data. OnClose sends that
 * value, changed or not, and then notifies the subscribers of OnCloseEvent.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player choose the province for their regional ranking.</summary>
public sealed class Win_Province : UIWindowBase
{
	const float ScrollPerRow = 0.125f;
	const int Columns = 4;

	public event Action? OnCloseEvent;

	static PlayerData? Me => DataCenter.Instance.MyPlayerMsg?.BasicData;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.SetWindowBlurBg();
		this.SetButton("CloseProvinceButton", null, CloseWindow);
		ShowProvinces(paras.GetText(0));
	}

	void ShowProvinces(string current)
	{
		if (Node.FindChildRecursive("ChooseProvinceContent") is not { } content)
			return;
		// Removes the existing rows first, so that the list doesn't show a province twice.
		content.DestroyChildren();
		var group = content.GetOrAdd<ToggleGroup>();
		var (index, selectedIndex) = (0, 0);
		foreach (var (name, id) in DataCenter.Instance.AllProvincesDictionary)
		{
			if (id == current)
				selectedIndex = index;
			index++;
			Assets.Spawn("UIPrefab/Window/Settings/ProvinceButtonItem", content)?.Get<ProvinceButtonItem>()?.SetParams(name, id == current, group);
		}
		// The integer division turns the index into a row. For example, index 9 is in row 9 / 4 =
		// 2, which gives 1 - 2 * 0.125 = 0.75.
		if (Node.GetBelow<ScrollRect>() is { } scroll)
			scroll.NormalizedPosition = new(0, 1 - selectedIndex / Columns * ScrollPerRow);
	}

	public override void OnClose()
	{
		base.OnClose();
		Game.Instance.SendExternalMsg(new ChangeProvince { Province = Me?.Province ?? "" });
		OnCloseEvent?.Invoke();
	}
}
