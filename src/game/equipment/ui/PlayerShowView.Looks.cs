using System.Collections;
using System.Numerics;
using Engine;
using Helper;
using Zt4Proto;

namespace ZT4.Client;

// The wardrobe's tab for the player's face, with a group for each part, such as hair or eyes.
partial class PlayerShowView
{
	const string FACADE_PART_BUTTON = "UIPrefab/ViewComponet/Equipment/VC_AppearancePartButton",
		SAME_PART_FACADE = "UIPrefab/ViewComponet/Equipment/VC_SamePartAppearance";

	const int CellsPerFrame = 10;

	const float MoveTime = 0.3f, GroupThreshold = 0.33f;

	readonly List<AppearancePartButton> baseAppearancePartButtons = [];
	readonly List<VC_SamePartAppearanceShow> sameTypeAppearances = [];
	bool isScrollBegin, hasNewLooks;
	float lastScrollOffset;

	ScrollRect Looks => Node.Get<ScrollRect>("VC_BaseAppearance")!;

	void ShowLooks()
	{
		EntityGenerator.Instance.MyPlayerRebuild(true);
		InitAppearanceTabs();
		StartRoutine(InitBaseAppearance());
	}

	void InitAppearanceTabs()
	{
		SetButtonCount(BaseAppearancePartHelper.COUNT);
		if (baseAppearancePartButtons.Count > 0)
			return;
		for (var i = 0; i < BaseAppearancePartHelper.COUNT; i++)
		{
			baseAppearancePartButtons.Add(AddPartButton<AppearancePartButton>(FACADE_PART_BUTTON));
			sameTypeAppearances.Add(ResourceManager.Instance.Load<Node>(SAME_PART_FACADE)!.Copy(Looks.Content).Get<VC_SamePartAppearanceShow>()!);
		}
		for (var i = 0; i < baseAppearancePartButtons.Count; i++)
			baseAppearancePartButtons[i].SetParams(baseAppearancePartButtons, Part.SkinColor + i, ShowAppearance);
		Looks.Changed += MarkGroupInView;
	}

	IEnumerator InitBaseAppearance()
	{
		yield return FillLooks();
		StartRoutine(CheckScrollFinish());
	}

	IEnumerator FillLooks()
	{
		hasNewLooks = false;
		var owned = EquipManager.Instance.GetOwnedBaseAppearances();
		var filledCells = 0;
		for (var i = 0; i < sameTypeAppearances.Count; i++)
		{
			var looks = owned.GetValueOrDefault(Part.SkinColor + i) ?? [];
			sameTypeAppearances[i].SetParams(Part.SkinColor + i, looks);
			EasyLayoutHelper.EasyLayout(Looks.Content!);
			filledCells += looks.Count;
			if (filledCells is > 0 and < CellsPerFrame)
				continue;
			filledCells = 0;
			yield return null;
		}
		EasyLayoutHelper.EasyLayout(Looks.Content!);
	}

	/// <summary>Scrolls to a part of the face, such as the hair, and removes the red dots from its new styles.</summary>
	public void ShowAppearance(Part part)
	{
		var scrollRange = Looks.Content!.Rect!.Height - Looks.Node.Rect!.Height;
		var to = scrollRange <= 0 ? 1 : Math.Clamp(1 - GetAppearancePartHeight(part) / scrollRange, 0, 1);
		Tween.Value(Looks.NormalizedPosition.Y, to, MoveTime, y => Looks.NormalizedPosition = new(0, y), Looks.Node);
		ReadNewBa(part);
	}

	/// <summary>
	/// Returns how far the items for a part of the face, such as the hairstyles, are from the top of the list, in canvas units.
	/// </summary>
	public float GetAppearancePartHeight(Part part) =>
		sameTypeAppearances.Where(g => g.part < part).Sum(g => EasyLayoutHelper.GetHeightWithChildHaveGrid(g.Node));

	void MarkGroupInView(Vector2 position)
	{
		isScrollBegin = true;
		var (threshold, scrollOffset) = (GroupThreshold * Looks.Node.Rect!.Height, Looks.Offset.Y);
		var index = sameTypeAppearances.Count - 1;
		if (Looks.NormalizedPosition.Y >= 0.01f)
			while (index > 0 && scrollOffset < -sameTypeAppearances[index].Node.Rect!.AnchoredPosition.Y - threshold)
				index--;
		baseAppearancePartButtons[index].SetSelected();
	}

	// Removes the red dots from new hairstyles and other looks when the player has seen them.
	IEnumerator CheckScrollFinish()
	{
		while (showPanelId == BaseAppearancePanelID)
		{
			if (isScrollBegin && MathF.Abs(lastScrollOffset - Looks.Offset.Y) < 0.01f)
			{
				isScrollBegin = false;
				ReadNewBa((Part)currentPart);
			}
			lastScrollOffset = Looks.Offset.Y;
			yield return Wait.Seconds(1);
		}
	}

	void ReadNewBa(Part part)
	{
		if (Tips.Instance.HaveNewBA(part))
			foreach (var cell in sameTypeAppearances.Find(g => g.part == part)?.vc_BaseAppearances ?? [])
				if (Tips.Instance.HaveNewBA(cell.id))
					Tips.Instance.LookedBA(cell.id);
	}

	public void ReplaceBaseAppearance(uint baseAppearanceId)
	{
		if (EquipManager.Instance.GetBaseAppearance(baseAppearanceId) is { } look)
			sameTypeAppearances.Find(g => g.part == (Part)look.Part)?.ReplaceAppearance(baseAppearanceId);
	}
}
