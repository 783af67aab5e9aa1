/*
 * Chooses between three looks for an equipment cell: locked by stadium level, not yet found, or
 * owned. SetParams binds the item and ShowItem picks the look; derived classes supply the owned
 * one and can extend the other two. Cells can be bound again to other items, so each look sets the
 * shared nodes that another may have changed.
 */
using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Base class for list cells that show an item of equipment with its rarity, its rank and the player's cards.</summary>
public abstract class VC_BaseEquip : EquipmentCell
{
	const float MissingAlphaFactor = 0.6f;

	/// <summary>
	/// The cover's own alpha, stored before it's first changed. Without it, repeated calls would
	/// multiply the factor: 0.5 would become 0.3, then 0.18.
	/// </summary>
	float? lockedAlpha;

	/// <summary>
	/// Null until Bind has succeeded, so id, Locked and ShowItem need a bound item.
	/// </summary>
	protected Equipment equip { get; private set; } = null!;

	public uint id => equip.id;

	protected bool Locked => DataCenter.Instance.UnlockedMaxStaNum < equip.stadiumLv;

	/// <returns>False if the item isn't in the catalogue</returns>
	protected bool Bind(uint id, Equipment? equipment)
	{
		// An item passed by the caller takes precedence; the catalogue is searched only when it's
		// null.
		if ((equipment ?? EquipManager.Instance.GetEquipment(id)) is not { } item)
		{
			Node.Active = false;
			return false;
		}
		Node.Active = true;
		equip = item;
		return true;
	}

	protected void ShowItem()
	{
		this.SetSprite("EquipIconImage", equip.iconPath);
		this.SetSprite("TitleImage", EquipRarityHelper.GetBGImagePath(equip.rarity));
		this.SetText("EquipNameText", equip.name);
		// Tested before the rank, so an item above the player's stadium level looks locked
		// whatever its rank.
		if (Locked)
			ShowLocked();
		else if (equip.rank < 1)
			ShowMissing();
		else
		{
			this.SetShown("LockImage", false);
			this.SetShown("AppendText", false);
			this.SetShown("EquipRankText", true);
			ShowRank(true);
			ShowOwned();
		}
	}

	protected virtual void ShowLocked()
	{
		ShowCover(true);
		this.SetShown("CanUpgrageImage", false);
		this.SetShown("IsEquipingImage", false);
		this.SetShown("EquipRankText", false);
		this.SetText("AppendText", Equipment.StadiumUnlockText(StadiumManager.Instance.getStadiumNameByLevel(equip.stadiumLv)));
	}

	protected virtual void ShowMissing()
	{
		ShowCover(false);
		this.SetShown("CanUpgrageImage", false);
		this.SetShown("IsEquipingImage", false);
		ShowRank(false);
		// The node is active for items with cards although ShowRank has just disabled its
		// graphics. The text about missing items appears only when there are no cards.
		this.SetShown("EquipRankText", equip.NotFoundAndHaveFrag);
		this.SetText("AppendText", Equipment.notFoundText, show: !equip.NotFoundAndHaveFrag);
		if (equip.NotFoundAndHaveFrag)
			ShowCards(equip.fragmentCount, equip.GetUpCardCost());
	}

	/// <summary>
	/// Runs after ShowItem has hidden the cover and shown the rank, so overrides only add what is
	/// specific to their cell.
	/// </summary>
	protected abstract void ShowOwned();

	void ShowCover(bool locked)
	{
		this.SetShown("LockImage", true);
		if (Node.Get<Image>("LockImage") is not { } cover)
			return;
		lockedAlpha ??= cover.Alpha;
		cover.Alpha = lockedAlpha.Value * (locked ? 1 : MissingAlphaFactor);
		// The cover's first child is visible for locked items only; missing items share the cover,
		// but at 0.6 of its alpha.
		if (cover.Node.Children is [var lockIcon, ..])
			lockIcon.Active = locked;
	}

	/// <summary>Shows or hides the item's rank.</summary>
	void ShowRank(bool show)
	{
		if (Node.FindChildRecursive("EquipRankText") is not { } rank)
			return;
		// Switches only the graphics on the node itself, so its children can stay visible while
		// the rank is hidden.
		foreach (var part in rank.Components.OfType<Graphic>())
			part.Enabled = show;
		if (rank.Get<Text>() is { } text)
			text.Value = equip.rank.ToString(CultureInfo.InvariantCulture);
	}

	protected void ShowCards(int owned, int needed)
	{
		this.SetText("FragCountText", $"{owned}/{needed}");
		// A full width of 200 with 3 of 4 cards gives 150. Extra cards don't lengthen the bar past
		// its full width, and a need of 0 empties it.
		if (Node.FindChildRecursive("FragCountImage")?.Rect is { } bar && Node.FindChildRecursive("MaxImage")?.Rect is { } full)
			bar.Width = needed > 0 ? full.Width * Math.Clamp((float)owned / needed, 0, 1) : 0;
	}

	public virtual void SetParams(uint id, Equipment? equipment)
	{
		if (Bind(id, equipment))
			ShowItem();
	}

	public override void ScrollCellIndex(int idx, object?[] paras) => SetParams((uint)idx, null);
}
