/*
 * Checks the node tree: the order of component events, destruction, copying, parenting, rotation,
 * and how exceptions in components and tweens are contained. Many tests attach recorders that add
 * lines such as "a update" to Events. RunFrames advances the world, and TakeEvents returns the
 * recorded lines and empties the list, so each assertion covers only what happened since the
 * previous one.
 */
using System.Numerics;
using Engine;

namespace Tests;

public class NodeTests : WorldUnderTest
{
	[Fact]
	public void Component_events_are_only_called_if_all_parent_nodes_are_active()
	{
		var parent = Node.Create("Parent");
		var a = CreateRecorder("a", parent);
		RunFrames();
		Assert.Equal("a created, a enabled, a started, a update, a late", TakeEvents());

		parent.Active = false;
		RunFrames();
		// The component is already inactive through its parent, so this raises no second
		// "disabled". It also keeps the component off when the parent comes back.
		a.Enabled = false;
		parent.Active = true;
		Assert.Equal("a disabled", TakeEvents());
		a.Enabled = true;
		RunFrames();
		// There is no second "a started", because a component starts only once.
		Assert.Equal("a enabled, a update, a late", TakeEvents());
	}

	[Fact]
	public void A_component_created_during_an_update_starts_before_its_late_update()
	{
		CreateRecorder("a", onEvent: hook =>
		{
			if (hook == "update")
				CreateRecorder("b");
		});
		RunFrames();
		// In its first frame b gets no update, since it was created during that phase, but it is
		// started before its own late update.
		Assert.EndsWith("a update, b created, b enabled, a late, b started, b late", TakeEvents());
	}

	[Fact]
	public void A_destroyed_node_cannot_be_added_again()
	{
		var parent = Node.Create("Parent");
		// Declared early because the hook captures it. It is assigned before the first frame runs,
		// and a is created first so that its update precedes b's.
		EventRecorder? b = null;
		CreateRecorder("a", parent, hook =>
		{
			if (hook == "update")
				b!.Node.Destroy();
		});
		b = CreateRecorder("b", parent);
		var below = Node.Create("Below", b.Node);
		RunFrames();
		// Destroying disables b at once, which cancels its update, but "destroyed" only follows
		// after the late updates.
		Assert.EndsWith("a update, b disabled, a late, b destroyed", TakeEvents());
		Assert.Null(b.Live());
		Assert.Null(below.Live());

		// Calls on a destroyed node are ignored without an exception, and a component added to it
		// raises no events.
		b.Node.ToFront();
		b.Node.SetParent(parent);
		Assert.Null(World.Find("b"));
		Assert.Null(CreateRecorder("orphan", b.Node).Live());
		Assert.Empty(TakeEvents());
	}

	[Fact]
	public void A_cloned_node_refers_to_its_own_children()
	{
		var (outside, whole) = (Node.Create("Outside"), Node.Create("Whole"));
		var part = Node.Create("Part", whole);
		part.Active = false;
		whole.Add<EventRecorder>().OtherNode = part;
		whole.Add<EventRecorder>().OtherNode = outside;

		var copy = whole.Copy();
		Assert.Equal("Whole(Clone)", copy.Name);
		Assert.False(copy.FindChildRecursive("Part")!.Active);
		// A reference into the copied tree is redirected to the copy, while one to a node outside
		// still points to the same node.
		Assert.Equal([copy.FindChildRecursive("Part"), outside], copy.AllBelow<EventRecorder>().Select(t => t.OtherNode));
	}

	[Fact]
	public void Changing_the_parent_of_a_node_can_keep_its_world_position_or_its_local_position()
	{
		var parent = Node.Create("Parent");
		(parent.Position, parent.Euler, parent.LocalScale) = (new(10, 0, 0), new(0, 90, 0), new(2));
		var (unmovedNode, movedNode) = (Node.Create("Stays"), Node.Create("Follows"));
		unmovedNode.Position = movedNode.Position = Vector3.UnitZ;
		unmovedNode.SetParent(parent);
		movedNode.SetParent(parent, keepWorldPose: false);
		AssertNear(Vector3.UnitZ, unmovedNode.Position);
		AssertNear(Vector3.One, unmovedNode.Scale);
		// The local position (0, 0, 1) is doubled to (0, 0, 2), turned by 90 degrees to (2, 0, 0)
		// and moved by 10 to (12, 0, 0).
		AssertNear(new(12, 0, 0), movedNode.Position);
		parent.Position = default;
		AssertNear(new(2, 0, 0), movedNode.Position);

		static void AssertNear(Vector3 expected, Vector3 actual) => Assert.Equal(0, Vector3.Distance(expected, actual), 0.001f);
	}

	[Theory]
	[InlineData(0, 0, 1)]
	[InlineData(0, 0, -1)]
	[InlineData(1, 0, 0)]
	[InlineData(-3, 2, 1)]
	[InlineData(1, -5, -1)]
	public void Rotating_a_node_towards_a_point_keeps_the_node_upright(float x, float y, float z)
	{
		var (node, direction) = (Node.Create("Looks"), new Vector3(x, y, z));
		node.Position = new(4, 1, -2);
		node.LookAt(node.Position + direction);
		Assert.Equal(1, Vector3.Dot(node.Forward, Vector3.Normalize(direction)), 0.001f);
		Assert.True(node.Up.Y > 0, $"up is {node.Up}");
		// A level right-hand axis means that the node does not roll sideways.
		Assert.Equal(0, node.Right.Y, 0.001f);
	}

	[Theory]
	[InlineData("created", "OnCreated")]
	[InlineData("started", "OnStarted")]
	[InlineData("update", "OnUpdate")]
	[InlineData("late", "OnLateUpdate")]
	[InlineData("destroyed", "OnDestroyed")]
	public void An_exception_in_one_component_does_not_stop_other_components(string failingEvent, string methodName)
	{
		var parent = Node.Create("Parent");
		CreateRecorder("a", parent, hook =>
		{
			if (hook == failingEvent)
				throw new InvalidOperationException($"in frame {Clock.FrameCount}");
		});
		CreateRecorder("b", parent);
		RunFrames(100);
		parent.Destroy();
		RunFrames();
		// A failing update throws in all 100 frames, with a different frame number each time, yet
		// is logged only once.
		Assert.StartsWith($"EventRecorder.{methodName} on Parent/a", Assert.Single(Errors));
		// Two components times 100 frames: the failing one still gets its updates.
		Assert.Equal(200, Events.Count(t => t.EndsWith("update")));
		Assert.Contains("b destroyed", Events);
	}

	[Fact]
	public void A_tween_continues_after_an_exception_in_its_callback()
	{
		var (remainingNode, destroyedNode) = (Node.Create("Stays"), Node.Create("Goes"));
		Tween.Scale(remainingNode, new(2), 0).OnDone(() => throw new InvalidOperationException()).OnDone(() => Events.Add("done"));
		Tween.Move(remainingNode, Vector3.One, 0.1f).Loop(2);
		Tween.Scale(destroyedNode, new(2), 0.1f).OnDone(() => Events.Add("ghost"));
		RunFrames();
		destroyedNode.Destroy();
		RunFrames(20);
		Assert.Equal("done", TakeEvents());
		// The second loop runs backwards, so the moved node ends where it began.
		Assert.Equal((new Vector3(2), Vector3.Zero), (remainingNode.LocalScale, remainingNode.LocalPosition));
		Assert.Contains("Stays", Assert.Single(Errors));
	}
}
