/*
 * Checks the sizes and positions computed by columns, grids and rows, and which element a pointer
 * hits. Most tests build a tree from XML, change a property and read the result at once, without
 * running a frame, so reading a value has to bring the layout up to date. Expected values are in
 * canvas units, with Y growing upwards, so children below the top edge have negative positions.
 */
using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Positions, sizes and hit tests must be correct even if nothing has been drawn yet.</summary>
public class LayoutTests : IDisposable
{
	readonly ScreensUnderTest screens = new();

	public void Dispose() => screens.Dispose();

	static Node AddToCanvas(string xml) => Template.Parse(xml).Copy(Canvas.Main!.Node);

	[Fact]
	public void A_UI_column_is_as_tall_as_its_wrapped_text()
	{
		var column = AddToCanvas("""
			<Column with="ContentFitter" size="300 10" spacing="10" fill="true">
				<Text name="a" with="ContentFitter" wrap="true" bestFit="false" fontSize="30" value="one"/>
				<Text name="b" with="ContentFitter" wrap="true" bestFit="false" fontSize="30" value="some words that need two lines"/>
			</Column>
			""");
		// A line is 36 units high at font size 30. At a width of 300, the second text needs two
		// lines, and at 900 only one.
		Assert.Equal(36 + 10 + 72, column.Rect!.Height, 0.01f);
		column.Rect.Width = 900;
		Assert.Equal(36 + 10 + 36, column.Rect.Height, 0.01f);
		column.Get<Text>("a")!.FontSize = 60;
		column.Get<LinearLayout>()!.Spacing = 20;
		// The first text is now 72 units high and the gap is 20. The position refers to the centre
		// of the second text, 18 units below its top.
		Assert.Equal(-(72 + 20 + 18), column.FindChildRecursive("b")!.Rect!.AnchoredPosition.Y, 0.01f);
	}

	/// <summary>
	/// The last row holds two cells of 100 in a width of 300, which leaves a margin of 50. The
	/// centre of its second cell is at 50 + 100 + 50 = 200 instead of 150.
	/// </summary>
	[Fact]
	public void A_grid_can_centre_its_last_row()
	{
		var grid = AddToCanvas("""
			<Grid size="300 200" cellSize="100" columns="3" centersLastRow="true">
				<Node name="first"/><Node/><Node/><Node/><Node name="last"/>
			</Grid>
			""");
		Assert.Equal([50, 200], new[] { "first", "last" }.Select(name => grid.FindChildRecursive(name)!.Rect!.AnchoredPosition.X));
	}

	[Fact]
	public void A_grid_gets_more_columns_in_a_wider_window()
	{
		var grid = AddToCanvas("""
			<Grid with="ContentFitter" anchor="wide top" size="0 0" cellSize="600 100">
				<Node/><Node/><Node/><Node name="last"/>
			</Grid>
			""");
		Assert.Equal(200, grid.Rect!.Height);
		Screen.SetSize(2560, 1080);
		Assert.Equal(100, grid.Rect.Height);
		// All four cells now share one row, so the centre of the last is at 3 * 600 + 300.
		Assert.Equal(new(2100, -50), grid.FindChildRecursive("last")!.Rect!.AnchoredPosition);

		(grid.Get<GridLayout>()!.Rows, grid.Get<GridLayout>()!.Downwards) = (3, true);
		// Filled downwards with three rows, the fourth cell starts the second column: 600 + 300.
		Assert.Equal(new(900, -50), grid.FindChildRecursive("last")!.Rect!.AnchoredPosition);
	}

	[Fact]
	public void Enabling_a_layout_for_one_frame_updates_the_positions_of_its_children()
	{
		var row = AddToCanvas("""<Row size="900 100"><Node/></Row>""");
		var layout = row.Get<LinearLayout>()!;
		layout.Enabled = false;
		var added = row.Children[0].Copy(row);
		// The new node is still invisible because it will be animated, but it already needs its space.
		added.LocalScale = Vector3.Zero;
		// Reads the position while the layout is off. Whatever this settles must not keep the
		// layout from moving the node later.
		_ = added.Position;
		layout.Enabled = true;
		screens.RunFrames();
		layout.Enabled = false;
		// The node is second, after one of 100 units, and must keep this position once the layout
		// is off again.
		Assert.Equal(new(150, -50), added.Rect!.AnchoredPosition);
	}

	[Fact]
	public void A_toggle_inside_a_button_can_be_clicked()
	{
		var card = AddToCanvas("""<Button size="600 300"><Toggle name="Switch" style="switch"/></Button>""");
		screens.Tap("Switch");
		Assert.True(card.Get<Toggle>("Switch")!.IsOn);
	}

	[Fact]
	public void A_UI_element_with_a_scale_of_zero_receives_no_clicks()
	{
		var page = AddToCanvas("""<Node anchor="stretch"><Area size="100 100"/></Node>""");
		// Proves that the area is hit at its normal scale, so the null below can only come from
		// the scale of zero.
		Assert.NotNull(UIPointer.Hit(Screen.Size / 2));
		page.LocalScale = Vector3.Zero;
		Assert.Null(UIPointer.Hit(Screen.Size / 2));
	}
}
