/*
 * Fills a grid with one cell per costume id, highest id first, and passes later messages and
 * refreshes on to those cells. SetParams has to run first, because the other methods only walk the
 * cells that it made.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the costumes in a grid.</summary>
public sealed class VC_CostumesShow : Component
{
	const string CellTemplate = "UIPrefab/ViewComponet/Equipment/VC_Costume";

	readonly List<VC_Costume> cells = [];

	public void SetParams(List<uint> costumeIds)
	{
		if (costumeIds.Count == 0)
			return;
		var template = ResourceManager.Instance.Load<Node>(CellTemplate)!;
		if (Get<GridLayout>() is { } grid)
		{
			grid.Columns = VC_Equips.Columns;
			grid.Spacing = VC_Equips.Gap;
			grid.CellSize = VC_Equips.CellSizeIn(Node.Parent!.Rect!.Width, template);
		}
		var index = 0;
		foreach (var id in costumeIds.OrderDescending())
		{
			// Cells from an earlier call are reused in order, and the template is copied only when
			// they run out: with 3 cells and 5 ids, two copies are made.
			if (index == cells.Count)
				cells.Add(template.Copy(Node).Get<VC_Costume>()!);
			cells[index++].Show(id);
		}
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgCostumePartLooked:
				foreach (var cell in cells)
					cell.CostumeLooked();
				break;
		}
	}

	public void RefreshCells()
	{
		foreach (var cell in cells)
			cell.Refresh();
	}
}
