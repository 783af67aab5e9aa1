using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists the player's jersey numbers, grouped by rarity.</summary>
public sealed class VC_NumberPanel : Component
{
	const string TemplateFolder = "UIPrefab/ViewComponet/Equipment/";

	const float MoveTime = 0.3f;

	const float SectionMargin = 12;

	const int SpecialRarity = 6;

	/// <summary>The scroll positions at which the jersey numbers of each rarity start.</summary>
	readonly List<float> sectionPositions = [];
	bool inited;

	/// <summary>Whether the wardrobe's tab with jersey numbers is open.</summary>
	[NoCopy]
	public bool isShow { get; set; }

	ScrollRectEx1 List => Node.GetAbove<ScrollRectEx1>()!;

	ScrollRect Scroll => Node.GetAbove<ScrollRect>()!;

	string shownState = "";

	/// <summary>Updates the list if the player's jersey numbers have changed.</summary>
	public void Refresh()
	{
		if (shownState != EquipManager.Instance.NumbersState)
			Show();
	}

	/// <summary>Fills the list with the player's jersey numbers.</summary>
	public void Show()
	{
		shownState = EquipManager.Instance.NumbersState;
		var list = List;
		var width = list.Node.Rect!.Width;
		var columns = ZT4.Application.aspect < 0.5625f ? 3 : 2;
		Node Template(string name) => ResourceManager.Instance.Load<Node>(TemplateFolder + name)!;
		var (spacer, cell, emptyRow) = (Template("VC_NumberEmpty"), Template("VC_Number"), Template("VC_NumberUnavailable"));

		List<LayoutDesc> blocks = [new() { Prefab = spacer, Ids = [0], ConstraintCount = 1, CellSize = new(width, spacer.Rect!.Height) }];
		foreach (var rarity in EquipManager.Instance.GetNumberRanks())
		{
			var records = rarity >= SpecialRarity
				? EquipManager.Instance.GetSpecialNumber()
				: EquipManager.Instance.GetNumberWithRarity(rarity);
			records.Sort(static (a, b) => GetNumber(a).CompareTo(GetNumber(b)));
			blocks.Add(records.Count > 0
				? new()
				{
					Prefab = cell,
					Ids = [.. Enumerable.Range(0, records.Count).Select(i => (uint)i)],
					paras = [records],
					ConstraintCount = columns,
					CellSize = new(width / columns - VC_Equips.Gap.X, cell.Rect!.Height),
					Spacing = VC_Equips.Gap
				}
				: new()
				{
					Prefab = emptyRow,
					Ids = [(uint)rarity],
					paras = [false],
					ConstraintCount = 1,
					CellSize = new(width, emptyRow.Rect!.Height),
					Spacing = new(0, VC_Equips.Gap.Y)
				});
		}
		list.FillCells(blocks);
		inited = true;
		FindSections(blocks);
	}

	static int GetNumber(JerseyNumberRecord record) => EquipManager.Instance.GetNumberBaseData(record.NumberId)?.Number ?? 0;

	void FindSections(List<LayoutDesc> blocks)
	{
		var scrollRange = Scroll.Content!.Rect!.Height - Scroll.Node.Rect!.Height;
		var offset = scrollRange > 0 ? SectionMargin / scrollRange : 0;
		sectionPositions.Clear();
		for (var i = 1; i < blocks.Count && blocks[i].pos > 0; i++)
			sectionPositions.Add(Math.Clamp(blocks[i].pos + (i >= 2 ? offset : 0), 0, 1));
		// While the player scrolls, the button for the rarity at the top of the list is highlighted. The last rarities can't reach the top,
		// because the list is too short. Divide the remaining scroll range among them, so that their buttons are highlighted, too.
		var (lastPosition, remaining) = (sectionPositions.Count > 0 ? sectionPositions[^1] : 1, blocks.Count - 1 - sectionPositions.Count);
		for (var i = 1; i <= remaining; i++)
			sectionPositions.Add(lastPosition * (remaining - i) / remaining);
	}

	public void MoveToPart(int rarity)
	{
		if (rarity >= 1 && rarity <= sectionPositions.Count)
			Tween.Value(Scroll.NormalizedPosition.Y, sectionPositions[rarity - 1], MoveTime, y => Scroll.NormalizedPosition = new(0, y), Node);
	}

	/// <summary>
	/// Returns the rarity of the jersey numbers at the given scroll position. The list is grouped by rarity, and the button for the current
	/// group is highlighted.
	/// </summary>
	public int GetScrollPosRarity(Vector2 scrollPosition)
	{
		if (scrollPosition.Y <= 0 || sectionPositions.Count == 0)
			return SpecialRarity;
		if (scrollPosition.Y >= sectionPositions[0])
			return 1;
		for (var rarity = 1; rarity <= sectionPositions.Count; rarity++)
			if (scrollPosition.Y <= sectionPositions[rarity - 1] + 0.001f
				&& scrollPosition.Y > sectionPositions[Math.Min(rarity, sectionPositions.Count - 1)] + 0.001f)
				return rarity;
		return SpecialRarity;
	}

	public void ReceiveMessage(IMessage message)
	{
		if (!inited)
			return;
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpPrintJerseyNumber or OPCODE_GAME.OpTakeDownJerseyNumber:
			case OPCODE_GAME.MsgRedTipUpdate or OPCODE_GAME.OpCombineJerseyNumber when isShow:
				Show();
				break;
		}
	}
}
