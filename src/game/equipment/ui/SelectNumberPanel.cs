/*
 * Lists the numbers that can be printed now, in pooled cells that are kept between refills and
 * released on closing. Choosing a cell opens a confirmation dialog, whose callback prints the
 * number on the jersey given to Open and closes this window. Other windows use the same filter
 * through the static members, without an open window.
 */
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player select the number to print on a jersey or shorts.</summary>
public sealed class SelectNumberPanel : SideWindow
{
	const string CellTemplate = "UIPrefab/ViewComponet/Equipment/VC_Number";

	const int SingleColumnMax = 3;

	const float Gap = 12;

	readonly List<Node> cells = [];
	uint jerseyId;
	string shownState = "";

	static EquipManager Equip => EquipManager.Instance;

	static IEnumerable<(JerseyNumberRecord Record, JerseyNumberBaseData Number)> PrintableNumbers =>
		Equip.GetAvailableNumbers().Select(static r => (r, Equip.GetNumberBaseData(r.NumberId)!))
			.Where(static n => n.Item2 != null && CanPrint(n.r, n.Item2));

	public static bool HasAny => PrintableNumbers.Any();

	public static void Open(uint jerseyId) => ViewManager.Instance.OpenWindow(WindowID.Win_SelectNumber, [jerseyId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		jerseyId = paras.Get<uint>(0);
		ZT4.ObjectPool.Instance.RegisterType(PoolType.JerseyNumberPrefab, ResourceManager.Instance.Load<Node>(CellTemplate), 4);
		Fill();
	}

	void Fill()
	{
		// Remembered so that OnStateChanged refills the list only when the state of the numbers
		// differs from what is shown.
		shownState = Equip.NumbersState;
		var content = Node.FindChildRecursive("Content")!;
		// Ordinary numbers get the first key 0 and are sorted by rank, then number; special ones
		// are sorted by their number. Ordinary 7 of rank 2, ordinary 9 of rank 1 and special 5
		// come out as 9, 7, special 5.
		JerseyNumberRecord[] printable =
		[
			.. PrintableNumbers
				.OrderBy(static n => n.Number.Special ? n.Number.Number : 0).ThenBy(static n => n.Number.Rank).ThenBy(static n => n.Number.Number)
				.Select(static n => n.Record),
		];
		// Surplus cells go back to the pool from the end, so cells[i] keeps matching printable[i].
		for (; cells.Count > printable.Length; cells.RemoveAt(cells.Count - 1))
			ZT4.ObjectPool.Instance.Release(PoolType.JerseyNumberPrefab, cells[^1]);
		for (var i = 0; i < printable.Length; i++)
		{
			if (i == cells.Count)
			{
				if (ZT4.ObjectPool.Instance.Get(PoolType.JerseyNumberPrefab) is not { } cell)
					return;
				cell.SetParent(content, keepWorldPose: false);
				cells.Add(cell);
			}
			cells[i].Get<VC_Number>()!.Show(printable[i], Confirm);
		}
		// Zero is excluded because FillPanel divides by the number of cells.
		if (cells.Count is > 0 and <= SingleColumnMax)
			FillPanel(content.Get<GridLayout>()!, content.Parent!.Rect!.Size);
	}

	void FillPanel(GridLayout grid, Vector2 size)
	{
		// Cells shrink only if they don't fit with a gap above, between and below them: two cells
		// in a height of 600 get at most (600 - 36) / 2 = 282.
		var height = Math.Min(grid.CellSize.Y, (size.Y - Gap * (cells.Count + 1)) / cells.Count);
		(grid.Columns, grid.CellSize, grid.Spacing) = (1, new(size.X - 2 * Gap, height), new(Gap));
		// Half of the unused height. Two cells of 200 take 412 with the gap between them, which
		// leaves (600 - 412) / 2 = 94.
		grid.Padding = grid.Padding with { Z = (size.Y - cells.Count * (height + Gap) + Gap) / 2 };
	}

	/// <summary>
	/// Returns whether the player can print a jersey number. Special numbers can expire, and can only be printed on one jersey.
	/// </summary>
	static bool CanPrint(JerseyNumberRecord record, JerseyNumberBaseData number) =>
		!number.Special
			? record.Count > 0
			: (JerseyNumberRecordHelper.IsForever(record) || (long)record.ExpireTime >= TimeHelper.utcNow) && !Equip.UsingNumber(record.NumberId);

	public static bool CanPrint(uint numberId) => PrintableNumbers.Any(n => n.Record.NumberId == numberId);

	public override void OnStateChanged()
	{
		if (shownState != Equip.NumbersState)
			Fill();
	}

	void Confirm(uint numberId) => PrintConfirmTipPanel.Open(numberId, jerseyId, () =>
	{
		Equip.PrintNumber(jerseyId, numberId);
		CloseWindow();
	});

	public override void OnClose()
	{
		base.OnClose();
		foreach (var cell in cells)
			ZT4.ObjectPool.Instance.Release(PoolType.JerseyNumberPrefab, cell);
		cells.Clear();
	}
}
