/*
 * Fills a list with one cell for each appearance item and reuses the cells it already has.
 * SetParams sets the heading and calls LoadUI, which takes missing cells from the object pool,
 * fills or hides each cell, orders them and lets Arrange size the grid. The cells stay in
 * vc_BaseAppearances between calls, so the list can also hold hidden ones.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists the appearance items for one part of the face, such as all hairstyles.</summary>
public sealed class VC_SamePartAppearanceShow : Component
{
	const string MoreButtonTemplate = "UIPrefab/ViewComponet/Equipment/VC_GetMoreAppearance";

	public readonly List<VC_BaseAppearance> vc_BaseAppearances = [];

	[NoCopy]
	public Part part { get; private set; }

	public void SetParams(Part part, List<BaseAppearance> appearances)
	{
		this.part = part;
		this.SetText("AppearancePartText", EquipPartHelper.GetString(part));
		this.SetSprite("AppearancePartImage", BaseAppearancePartHelper.GetTexPath(part, true));
		LoadUI(appearances);
	}

	public void LoadUI(List<BaseAppearance> appearances)
	{
		var list = Node.FindChildRecursive("Appearances")!;
		var moreButton = Node.GetBelow<VC_GetMoreAppearance>()?.Node ?? ResourceManager.Instance.Load<Node>(MoreButtonTemplate)!.Copy(list);
		// With 3 cells and 5 items, two cells are fetched. With 5 cells and 3 items, the last two
		// are hidden below. If the pool has none to give, shownCount limits the list to the cells
		// that exist.
		while (vc_BaseAppearances.Count < appearances.Count && ZT4.ObjectPool.Instance.Get(PoolType.BaseAppearancePrefab) is { } cell)
		{
			cell.SetParent(list, keepWorldPose: false);
			vc_BaseAppearances.Add(cell.Get<VC_BaseAppearance>()!);
		}
		var (defaultCount, shownCount) = (0, Math.Min(appearances.Count, vc_BaseAppearances.Count));
		for (var i = 0; i < vc_BaseAppearances.Count; i++)
			if (i < shownCount)
			{
				vc_BaseAppearances[i].SetParams(appearances[i].BaseAppearanceId, vc_BaseAppearances);
				defaultCount += vc_BaseAppearances[i].IsDefault ? 1 : 0;
			}
			else
				vc_BaseAppearances[i].Node.Active = false;
		// Only the nodes are reordered. With 2 default items, combined ones are moved to index 2,
		// behind the defaults.
		foreach (var cell in vc_BaseAppearances[..shownCount])
			cell.Node.Index = cell.IsDefault ? 0 : cell.Combined ? defaultCount : int.MaxValue;
		moreButton.ToFront();
		Arrange(list);
	}

	void Arrange(Node list)
	{
		if (list.Get<GridLayout>() is not { } grid)
			return;
		grid.Columns = VC_Equips.Columns + 1;
		// Spacing is subtracted once per column: a width of 600 with 5 columns and a spacing of 10
		// gives 600 / 5 - 10 = 110.
		var cellSize = Node.Rect!.Width / grid.Columns - grid.Spacing.X;
		grid.CellSize = new(cellSize);
	}

	/// <summary>Highlights the hairstyle or other appearance item that the player has just selected.</summary>
	public void ReplaceAppearance(uint appearanceId) => vc_BaseAppearances.Find(c => c.Node.Active && c.id == appearanceId)?.Replaced(true);
}
