/*
 * Checks that long lists create cells just for the visible rows and reuse them, and that section
 * heights follow from their grids. The first two tests add a scroll component to the shared list,
 * fill it, scroll and run a frame before they look at the cells. VisibleItems reads the cell
 * indices back and ignores cells whose X is 9999 or more, which is how hidden cells are told
 * apart. ProbeRow.InstanceCount shows whether cells were created or reused.
 */
using System.Numerics;
using Engine;
using Helper;
using ZT4.Client;

namespace Tests;

public class ListTests : IDisposable
{
	readonly ScreensUnderTest screens = new(("Row", """<ProbeRow size="400 90"/>"""));

	/// <summary>
	/// Must stay below the screens field: initialisers run in order, and this one needs the canvas.
	/// </summary>
	readonly Node list = Template.Parse("""
		<ScrollRect name="List" size="500 400" content="@Content">
			<Column name="Content" anchor="wide top" pivot="0.5 1" size="0 0" spacing="10"/>
			<Node name="Cells" anchor="stretch"/>
		</ScrollRect>
		""").Copy(Canvas.Main!.Node);

	public void Dispose() => screens.Dispose();

	/// <summary>Returns the numbers of the visible list items, from top to bottom.</summary>
	int[] VisibleItems() => [.. list.FindChildRecursive("Cells")!.Children.Where(c => c.Rect!.AnchoredPosition.X < 9999)
		.OrderByDescending(c => c.Rect!.AnchoredPosition.Y).ThenBy(c => c.Rect!.AnchoredPosition.X).Select(c => c.Get<ProbeRow>()!.GetCellIndex())];

	[Fact]
	public void A_list_of_a_thousand_rows_only_creates_visible_cells()
	{
		var rows = list.Add<ScrollRectEx>();
		(rows.cellPrefab, rows.CellParent) = (Assets.Load<Node>("Row"), list.FindChildRecursive("Cells"));
		// Reset after the prefab is loaded, so only the list's own cells count.
		ProbeRow.InstanceCount = 0;
		rows.FillCells(1000);
		screens.RunFrames();
		Assert.Equal([0, 1, 2, 3], VisibleItems());
		// Each row takes 90 units plus a gap of 10, but there is no gap after the last one.
		Assert.Equal(1000 * 100 - 10, list.FindChildRecursive("Content")!.Rect!.Height);

		var scroll = list.Get<ScrollRect>()!;
		scroll.Offset = new(0, 50);
		screens.RunFrames();
		// Shifted by half a row, the 400 visible units touch five rows.
		Assert.Equal([0, 1, 2, 3, 4], VisibleItems());

		// When the list jumps to a distant position, the new rows must be visible immediately.
		scroll.NormalizedPosition = Vector2.Zero;
		screens.RunFrames();
		// Only the last four are compared, because row 995 ends exactly at the upper edge and may
		// be included.
		Assert.Equal([996, 997, 998, 999], VisibleItems()[^4..]);
		for (var i = 0; i < 200; i++)
		{
			scroll.Offset -= new Vector2(0, 333);
			screens.RunFrames();
		}
		// After scrolling 200 times by 333 units, a handful of instances proves that cells are
		// reused.
		Assert.InRange(ProbeRow.InstanceCount, 4, 8);

		rows.FillCells(0);
		screens.RunFrames();
		Assert.Empty(VisibleItems());
	}

	[Fact]
	public void A_heading_in_a_list_is_shown_above_the_grid_it_belongs_to()
	{
		var rows = list.Add<ScrollRectEx1>();
		rows.CellParent = list.FindChildRecursive("Cells");
		var prefab = Assets.Load<Node>("Row")!;
		LayoutDesc title = new() { Prefab = prefab, Ids = [100], CellSize = new(500, 60) };
		LayoutDesc grid = new()
		{
			Prefab = prefab,
			Ids = [.. Enumerable.Range(1, 7).Select(i => (uint)i)],
			ConstraintCount = 3,
			CellSize = new(100, 190),
			Spacing = new(10, 10)
		};
		rows.FillCells([title, grid]);
		screens.RunFrames();
		// The title is 60 units high and each row 200. The third row starts at 460, which is below the visible 400 units.
		Assert.Equal([100, 1, 2, 3, 4, 5, 6], VisibleItems());
		// 60 for the title plus 3 * 200. Unlike in the list above, the gap after the last row is
		// included.
		Assert.Equal(660, list.FindChildRecursive("Content")!.Rect!.Height);
		// Half of the gap lies on each side of a cell: X is 5 + 50, and Y is 60 + 5 + 95. The cell
		// is found by its id, which is also its name.
		Assert.Equal(new(55, -160), list.FindChildRecursive("Cells")!.FindChildRecursive("1")!.Rect!.AnchoredPosition);
		Assert.Null(rows.GetCell(7));

		// grid.pos is used after FillCells, and is a normalised scroll position, not a distance.
		list.Get<ScrollRect>()!.NormalizedPosition = new(0, grid.pos);
		screens.RunFrames();
		Assert.Equal([100, 1, 2, 3, 4, 5, 6, 7], VisibleItems());
		list.Get<ScrollRect>()!.NormalizedPosition = Vector2.Zero;
		screens.RunFrames();
		Assert.Equal(7, rows.GetCell(7)!.GetCellIndex());

		ProbeRow.InstanceCount = 0;
		list.Get<ScrollRect>()!.NormalizedPosition = Vector2.One;
		rows.FillCells([title]);
		screens.RunFrames();
		Assert.Equal([100], VisibleItems());
		// The title must reuse an existing cell although the list was refilled.
		Assert.Equal(0, ProbeRow.InstanceCount);
	}

	[Fact]
	public void The_height_of_a_list_section_depends_on_the_number_of_rows_in_its_grid()
	{
		var parent = Template.Parse("""
			<Node size="300 10">
				<Node name="a" size="300 50">
					<Node size="300 40"/>
					<Grid cellSize="90 70" spacing="0 10" columns="2" padding="0 0 5 5"><Node/><Node/><Node/><Node/><Node/></Grid>
				</Node>
				<Node name="b" size="300 50"><Node size="300 30"/><Grid columns="2"><Node/></Grid></Node>
			</Node>
			""").Copy(Canvas.Main!.Node);
		// Replaces the heights of 10 and 50 given in the XML. The first grid needs 3 * 70 + 2 * 10
		// + 5 + 5 = 240 units.
		EasyLayoutHelper.EasyLayout(parent);
		// The first section is 40 units high, plus three rows of 70 with gaps and padding. The second one is 30 units high, plus a row of
		// 100.
		Assert.Equal(280 + 130, parent.Rect!.Height);
		Assert.Equal(-280, parent.FindChildRecursive("b")!.Rect!.AnchoredPosition.Y);
	}
}
