/*
 * Fills a cell with an appearance item and lets the player wear it once it's unlocked. A click
 * only requests the change; the selection marks move when Replaced reports success, which updates
 * each cell in the list shared through SetParams.
 */
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>An appearance item in the wardrobe, such as a hairstyle.</summary>
public sealed class VC_BaseAppearance : Component
{
	List<VC_BaseAppearance> baseAppearances = [];

	public uint id { get; private set; }

	public bool IsDefault { get; private set; }

	/// <summary>Whether the player has unlocked the appearance item.</summary>
	public bool Combined { get; private set; }

	static EquipManager Equip => EquipManager.Instance;

	public void SetParams(uint id, List<VC_BaseAppearance> cells)
	{
		(this.id, baseAppearances) = (id, cells);
		if (Equip.GetBaseAppearance(id) is not { } look)
		{
			Node.Active = false;
			return;
		}
		Node.Active = true;
		this.SetShown("NewImage", Tips.Instance.HaveNewBA(id));
		Node.GetBelow<AppearanceStar>()?.SetStarCount(look.Rarity);
		this.SetSprite("AppearanceIcon", BaseAppearanceHelper.GetIconPath(look));
		var cards = Equip.GetOwnedAppearanceFrag(id);
		IsDefault = look.IsDefault;
		// A card count of -1 marks an unlocked item; default items need no cards.
		Combined = IsDefault || cards == -1;
		this.SetShown("MaskImage", !Combined);
		this.SetShown("FragBgImage", !Combined);
		// Passing 0 clears the selection marks, as it doesn't match the id of a real item.
		OnSelected(Combined && Equip.IsUsingAppearance(id) ? id : 0);
		if (Combined)
			Get<Button>()?.SetClick(Wear);
		else
		{
			// The cell may have shown an unlocked item before, whose click handler would otherwise
			// remain.
			Get<Button>()?.RemoveAllListeners();
			// With 3 cards of 10 the bar gets 0.3 and the text 3/10. A cost of 0 gives an empty
			// bar instead of a division by zero.
			Node.GetBelow<ESlider>()?.SetParams(look.CardCost > 0 ? (float)cards / look.CardCost : 0, $"{cards}/{look.CardCost}");
		}
	}

	void Wear()
	{
		if (Tips.Instance.HaveNewBA(id))
		{
			Tips.Instance.LookedBA(id);
			this.SetShown("NewImage", false);
		}
		// An item that's already worn isn't requested again.
		if (!Equip.IsUsingAppearance(id))
			Equip.ReplaceBaseAppearance(id);
	}

	public void OnSelected(uint id)
	{
		this.SetShown("SelectedBGImage", id == this.id);
		this.SetShown("SelectedIcon", id == this.id);
	}

	public void Replaced(bool succeeded)
	{
		if (!succeeded)
		{
			Log.Error("replace failed id = " + id);
			return;
		}
		foreach (var cell in baseAppearances)
			cell.OnSelected(id);
	}
}
