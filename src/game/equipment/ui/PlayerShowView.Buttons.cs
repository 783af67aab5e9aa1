using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The column of keys beside the lists, one for each part, and the dots that tell of news.
partial class PlayerShowView
{
	const string EQUIP_PART_BUTTON = "UIPrefab/ViewComponet/Equipment/VC_EquipPartButton";

	/// <summary>A key and the gap below it.</summary>
	const float KeyPitch = 130;

	readonly Dictionary<Part, EquipPartButton> equipPartButtons = [];

	Node PartButtons => Node.Find("PartButtons")!;

	T AddPartButton<T>(string template) where T : Component => ResourceManager.Instance.Load<Node>(template)!.Copy(PartButtons).Get<T>()!;

	void SetKeys(int count) => PartButtons.Rect!.Height = count * KeyPitch;

	void InitEquip()
	{
		SetKeys(3);
		if (equipPartButtons.Count > 0)
			return;
		foreach (var part in (ReadOnlySpan<Part>)[Part.Ball, Part.Gloves, Part.Boots])
			equipPartButtons[part] = AddPartButton<EquipPartButton>(EQUIP_PART_BUTTON);
		foreach (var (part, button) in equipPartButtons)
			button.SetParams(equipPartButtons, part, ShowEquip);
	}

	public void ShowEquip(Part part) => equips?.MoveToPart(part);

	/// <summary>Only the keys of the panel that shows are there.</summary>
	void SwitchPartButton(int show)
	{
		this.SetShown("Title", show != CostumePanelID);
		foreach (var button in equipPartButtons.Values)
		{
			button.Node.Active = show == EquipPanelID;
			if (show != EquipPanelID)
				continue;
			button.SetType();
			button.UpgradeTip();
		}
	}

	/// <summary>Marks the tabs that hold something new, and the keys of the one that shows.</summary>
	public void SetRedTip()
	{
		if (tabs == null)
			return;
		var tips = Tips.Instance;
		bool[] news = [tips.HaveNewEquip() && DataCenter.Instance.UnlockedMaxStaNum > 1, tips.HaveNewJersey(), tips.NumberHasNew(), tips.HaveNewCompCostume(), tips.HaveNewBA()];
		for (var i = 0; i < news.Length && i < tabs.TabButtons.Count; i++)
			tabs.GetRedDot(i).Active = news[i];
		foreach (var key in PartButtons.Children)
			if (key.Active)
				key.Get<HubPartButton>()?.RedTip();
	}

	public void SetUpgradeTip()
	{
		foreach (var button in equipPartButtons.Values)
			button.UpgradeTip();
	}
}
