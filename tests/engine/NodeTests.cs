using System.Numerics;
using Engine;

namespace Tests;

public class NodeTests : WorldUnderTest
{
	[Fact]
	public void Hooks_come_in_their_order_and_follow_the_switches_above()
	{
		var parent = Node.Create("Parent");
		var a = Make("a", parent);
		Frames();
		Assert.Equal("a created, a enabled, a started, a update, a late", Told());

		parent.Active = false;
		Frames();
		a.Enabled = false;
		parent.Active = true;
		Assert.Equal("a disabled", Told());
		a.Enabled = true;
		Frames();
		Assert.Equal("a enabled, a update, a late", Told());
	}

	[Fact]
	public void What_is_made_in_an_update_is_started_before_anything_else()
	{
		Make("a", then: hook =>
		{
			if (hook == "update")
				Make("b");
		});
		Frames();
		Assert.EndsWith("a update, b created, b enabled, a late, b started, b late", Told());
	}

	[Fact]
	public void A_destroyed_node_is_gone_at_once_takes_leave_at_the_frames_end_and_never_comes_back()
	{
		var parent = Node.Create("Parent");
		Teller? b = null;
		Make("a", parent, hook =>
		{
			if (hook == "update")
				b!.Node.Destroy();
		});
		b = Make("b", parent);
		var below = Node.Create("Below", b.Node);
		Frames();
		Assert.EndsWith("a update, b disabled, a late, b destroyed", Told());
		Assert.Null(b.Live());
		Assert.Null(below.Live());

		b.Node.ToFront();
		b.Node.SetParent(parent);
		Assert.Null(World.Find("b"));
		Assert.Null(Make("orphan", b.Node).Live());
		Assert.Empty(Told());
	}

	[Fact]
	public void A_copy_points_to_its_own_parts_and_shares_what_lies_outside()
	{
		var (outside, whole) = (Node.Create("Outside"), Node.Create("Whole"));
		var part = Node.Create("Part", whole);
		part.Active = false;
		whole.Add<Teller>().Friend = part;
		whole.Add<Teller>().Friend = outside;

		var copy = whole.Copy();
		Assert.Equal("Whole(Clone)", copy.Name);
		Assert.False(copy.FindChildRecursive("Part")!.Active);
		Assert.Equal([copy.FindChildRecursive("Part"), outside], copy.AllBelow<Teller>().Select(t => t.Friend));
	}

	[Fact]
	public void A_new_parent_keeps_either_the_place_in_the_world_or_the_local_one()
	{
		var parent = Node.Create("Parent");
		(parent.Position, parent.Euler, parent.LocalScale) = (new(10, 0, 0), new(0, 90, 0), new(2));
		var (stays, follows) = (Node.Create("Stays"), Node.Create("Follows"));
		stays.Position = follows.Position = Vector3.UnitZ;
		stays.SetParent(parent);
		follows.SetParent(parent, keepWorldPose: false);
		Near(Vector3.UnitZ, stays.Position);
		Near(Vector3.One, stays.Scale);
		Near(new(12, 0, 0), follows.Position);
		parent.Position = default;
		Near(new(2, 0, 0), follows.Position);

		static void Near(Vector3 expected, Vector3 actual) => Assert.Equal(0, Vector3.Distance(expected, actual), 0.001f);
	}

	[Theory]
	[InlineData(0, 0, 1)]
	[InlineData(0, 0, -1)]
	[InlineData(1, 0, 0)]
	[InlineData(-3, 2, 1)]
	[InlineData(1, -5, -1)]
	public void Who_looks_at_something_keeps_his_head_up(float x, float y, float z)
	{
		var (node, way) = (Node.Create("Looks"), new Vector3(x, y, z));
		node.Position = new(4, 1, -2);
		node.LookAt(node.Position + way);
		Assert.Equal(1, Vector3.Dot(node.Forward, Vector3.Normalize(way)), 0.001f);
		Assert.True(node.Up.Y > 0, $"up is {node.Up}");
		Assert.Equal(0, node.Right.Y, 0.001f);
	}

	[Theory]
	[InlineData("created", "OnCreated")]
	[InlineData("started", "OnStarted")]
	[InlineData("update", "OnUpdate")]
	[InlineData("late", "OnLateUpdate")]
	[InlineData("destroyed", "OnDestroyed")]
	public void A_hook_that_throws_is_logged_once_with_its_place_and_all_go_on(string failing, string name)
	{
		var parent = Node.Create("Parent");
		Make("a", parent, hook =>
		{
			if (hook == failing)
				throw new InvalidOperationException($"in frame {Clock.FrameCount}");
		});
		Make("b", parent);
		Frames(100);
		parent.Destroy();
		Frames();
		Assert.StartsWith($"Teller.{name} on Parent/a", Assert.Single(Errors));
		Assert.Equal(200, Heard.Count(t => t.EndsWith("update")));
		Assert.Contains("b destroyed", Heard);
	}

	[Fact]
	public void A_tween_calls_all_back_past_a_fault_and_ends_with_its_node()
	{
		var (stays, goes) = (Node.Create("Stays"), Node.Create("Goes"));
		Tween.Scale(stays, new(2), 0).OnDone(() => throw new InvalidOperationException()).OnDone(() => Heard.Add("done"));
		Tween.Move(stays, Vector3.One, 0.1f).Loop(2);
		Tween.Scale(goes, new(2), 0.1f).OnDone(() => Heard.Add("ghost"));
		Frames();
		goes.Destroy();
		Frames(20);
		Assert.Equal("done", Told());
		Assert.Equal((new Vector3(2), Vector3.Zero), (stays.LocalScale, stays.LocalPosition));
		Assert.Contains("Stays", Assert.Single(Errors));
	}
}
