/*
 * Shows how much of a costume the player has collected and opens its details on a click. Show
 * reads the whole state afresh, Refresh repeats it for the current costume, and CostumeLooked
 * updates just the mark for new items.
 */
using System.Globalization;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A costume in the wardrobe's list.</summary>
public sealed class VC_Costume : Component
{
	static EquipManager Equip => EquipManager.Instance;

	public uint costumeId { get; private set; }

	public void Show(uint costumeId)
	{
		this.costumeId = costumeId;
		// The handler reads the property when clicked, so it opens the costume that the cell shows
		// at that time.
		Get<Button>()?.SetClick(() => CostumeShowPanel.Open(this.costumeId));
		if (Equip.GetCostume(costumeId) is not { } costume)
		{
			Log.Error("VC_Costume Error: costume is null, costumeId = " + costumeId);
			Node.Active = false;
			return;
		}
		Node.Active = true;
		this.SetText("CostumeName", CostumeText.Name(costume.CostumeName));
		this.SetSprite("CostumeIcon", CostumeHelper.GetIcon(costume));
		this.SetShown("InvalidPartImage", Equip.CostumeHaveInvalidPart(costumeId));
		var isComplete = Equip.CostumeAllPartsCombined(costumeId);
		this.SetShown("Percent100Image", isComplete);
		Equip.CostumeCollectedNum(costumeId, out var collected, out var total);
		// Two of three parts give 67%, and a costume without parts gives 0%. Complete costumes
		// show the Percent100Image instead.
		this.SetText("NumberText", (total > 0 ? collected * 100f / total : 0).ToString("F0", CultureInfo.InvariantCulture) + "%", show: !isComplete);
		this.SetShown("MaskImage", !isComplete && Equip.CostumeNoPart(costumeId));
		this.SetShown("SelectedImage", Equip.CostumeHaveEqupedPart(costumeId));
		CostumeLooked();
		if (Node.GetBelow<UIFlowLight2>() is { } light)
			if (isComplete)
				light.Enable();
			else
				light.Disable();
	}

	public void CostumeLooked() => this.SetShown("NewImage", Tips.Instance.HaveNewCostume(costumeId));

	public void Refresh()
	{
		// An id of 0 means that Show hasn't been called yet. Hidden cells are skipped, including
		// those that Show hid because their costume is unknown.
		if (costumeId != 0 && Node.ActiveInTree)
			Show(costumeId);
	}
}
