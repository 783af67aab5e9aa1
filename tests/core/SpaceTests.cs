/*
 * Checks the conversion between pitch and world coordinates, the order in which child nodes are
 * searched, and the random choice from lists.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

public class SpaceTests
{
	[Fact]
	public void Pitch_coordinates_convert_to_world_coordinates_and_back()
	{
		var v = new Vector3(100, 200, 300);
		// World x is -y / 100, world y is z / 100 and world z is x / 100, so (100, 200, 300)
		// becomes (-2, 3, 1).
		Assert.Equal(new(-2, 3, 1), CoordinateSysExt.ToEngineVector3(v));
		Assert.Equal(v, CoordinateSysExt.ToMyVector3(CoordinateSysExt.ToEngineVector3(v)));
		Assert.Equal("x:1.0 y:2.0z:3.0", new Vector3(1, 2, 3).ToStringWithFormat("F1"));
	}

	[Fact]
	public void Child_nodes_are_searched_and_listed_in_breadth_first_order()
	{
		var root = Template.Parse("""
			<Object name="root">
				<Object name="a"><Object name="b"/><Object name="ball"/></Object>
				<Object name="d"><Object name="e"/></Object>
				<Object name="ball"/>
			</Object>
			""");
		Assert.Same(root.Children[0].Children[0], root.FindChildRecursive("b"));
		// The "ball" directly under the root wins over the one inside "a", which comes earlier in
		// the template but lies deeper.
		Assert.Same(root.Children[2], root.FindChildRecursive("ball"));
		Assert.Null(root.FindChildRecursive("Ball"));
		Assert.Equal(["root", "a", "d", "ball", "b", "ball", "e"], CoordinateSysExt.GetChilds(root)!.Select(n => n.Name));
		// A node without children gives null, not an empty list.
		Assert.Null(CoordinateSysExt.GetChilds(root.Children[2]));
	}

	[Fact]
	public void RandomGetAndRemove_removes_the_element_it_returns()
	{
		List<int> list = [1, 2, 3, 4];
		var taken = CoordinateSysExt.RandomGetAndRemove(list);
		Assert.Equal([1, 2, 3, 4], list.Append(taken).Order());
		Assert.Equal(0, CoordinateSysExt.RandomGet(new List<int>()));
	}
}
