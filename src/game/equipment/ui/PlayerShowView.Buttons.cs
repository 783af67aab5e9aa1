/*
 * Creates the buttons beside the wardrobe's lists and matches them to the open tab. Each Init
 * method builds its group on the first visit to a tab. The groups share the PartButtons node, so
 * SwitchPartButton has to run after the Init method to hide those of other tabs. Clicks scroll a
 * list through the Show methods, while MarkRarityInView works the other way and selects a button
 * from the scroll position.
 */
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The buttons next to the wardrobe's lists, and the red dots that mark new items.
partial class PlayerShowView
{
	const string EQUIP_PART_BUTTON = "UIPrefab/ViewComponet/Equipment/VC_EquipPartButton",
		JERSEY_PART_BUTTON = "UIPrefab/ViewComponet/Equipment/VC_JerseyPartButton",
		k_jersey_number_rarity_button = "UIPrefab/ViewComponet/Equipment/VC_JerseyNumberRarityButton";

	/// <summary>The height of a button and the gap below it, in canvas units.</summary>
	const float ButtonHeight = 130;

	const float ButtonsMargin = 54;

	readonly Dictionary<Part, EquipPartButton> equipPartButtons = [];
	readonly List<JerseyPartButton> jerseyPartButtons = [];
	readonly List<JerseyNumberRarityButton> jerseyNumberRarityButtons = [];

	Node PartButtons => Node.FindChildRecursive("PartButtons")!;

	T AddPartButton<T>(string template) where T : Component => ResourceManager.Instance.Load<Node>(template)!.Copy(PartButtons).Get<T>()!;

	void SetButtonCount(int count)
	{
		// For example, 3 buttons give a height of 390 here and 444 for the title.
		PartButtons.Rect!.Height = count * ButtonHeight;
		Node.FindChildRecursive("Title")!.Rect!.Height = count * ButtonHeight + ButtonsMargin;
	}

	void InitEquip()
	{
		// Set on each visit, even if the buttons exist, because another tab may have left a
		// different height.
		SetButtonCount(3);
		if (equipPartButtons.Count > 0)
			return;
		foreach (var part in (ReadOnlySpan<Part>)[Part.Ball, Part.Gloves, Part.Boots])
			equipPartButtons[part] = AddPartButton<EquipPartButton>(EQUIP_PART_BUTTON);
		// A second loop, so that each button receives the complete group.
		foreach (var (part, button) in equipPartButtons)
			button.SetParams(equipPartButtons, part, ShowEquip);
	}

	void InitJerseyTabs()
	{
		SetButtonCount(2);
		if (jerseyPartButtons.Count > 0)
			return;
		for (var i = 0; i < 2; i++)
			jerseyPartButtons.Add(AddPartButton<JerseyPartButton>(JERSEY_PART_BUTTON));
		// Relies on the shorts coming directly after the jersey in Part.
		for (var i = 0; i < 2; i++)
			jerseyPartButtons[i].SetParams(jerseyPartButtons, Part.Jersey + i, ShowJersey);
	}

	void InitJerseyNumberTabs()
	{
		var ranks = EquipManager.Instance.GetNumberRanks();
		SetButtonCount(ranks.Count);
		if (jerseyNumberRarityButtons.Count > 0)
			return;
		foreach (var _ in ranks)
			jerseyNumberRarityButtons.Add(AddPartButton<JerseyNumberRarityButton>(k_jersey_number_rarity_button));
		for (var i = 0; i < ranks.Count; i++)
			jerseyNumberRarityButtons[i].SetParams(jerseyNumberRarityButtons, ranks[i], ShowJerseyNumber);
	}

	public void ShowEquip(Part part) => equips?.MoveToPart(part);

	public void ShowJersey(Part part) => jerseys?.MoveToPart(part);

	public void ShowJerseyNumber(int rarity) => numbers?.MoveToPart(rarity);

	void MarkRarityInView(Vector2 position)
	{
		// Rarity 1 belongs to index 0, which assumes that the ranks run from 1 without gaps. An
		// index outside the list, such as -1, selects nothing.
		if (numbers != null && jerseyNumberRarityButtons.ElementAtOrDefault(numbers.GetScrollPosRarity(position) - 1) is { } button)
			button.SetSelected();
	}

	/// <summary>Shows the buttons that belong to a tab of the wardrobe, and hides all others.</summary>
	void SwitchPartButton(int panelId)
	{
		this.SetShown("Title", panelId != CostumePanelID);
		// Components that PanelOf doesn't know count as -1, so the highest value is the tab of the
		// button's own component.
		foreach (var button in PartButtons.Children)
			button.Active = panelId == button.Components.Max(PanelOf);
		if (panelId == EquipPanelID)
			SetUpgradeTip();
	}

	static int PanelOf(Component button) => button switch
	{
		EquipPartButton => EquipPanelID,
		JerseyPartButton => JerseyPanelID,
		JerseyNumberRarityButton => NumberPanelID,
		AppearancePartButton => BaseAppearancePanelID,
		_ => -1,
	};

	/// <summary>Updates the red dots on the tabs of the wardrobe, and on the buttons next to the open list.</summary>
	public void SetRedTip()
	{
		// Null until Init has run.
		if (tabs == null)
			return;
		var tips = Tips.Instance;
		// The order must match the tab ids, because the index picks the tab's red dot.
		bool[] hasNew =
		[
			tips.HaveNewEquip() && !EquipmentLocked,
			tips.HaveNewJersey(),
			tips.NumberHasNew(),
			tips.HaveNewCompCostume(),
			tips.HaveNewBA(),
		];
		for (var i = 0; i < hasNew.Length && i < tabs.TabButtons.Count; i++)
			tabs.GetRedDot(i).Active = hasNew[i];
		foreach (var button in PartButtons.Children)
			if (button.Active)
			{
				// JerseyNumberRarityButton doesn't derive from PartButton, so it needs its own
				// lookup.
				button.Get<PartButton>()?.RedTip();
				button.Get<JerseyNumberRarityButton>()?.RedTip();
			}
	}

	public void SetUpgradeTip()
	{
		foreach (var button in equipPartButtons.Values)
			button.UpgradeTip();
	}
}
