using System.Collections;
using Engine;

namespace Tests;

public class RoutineTests : WorldUnderTest
{
	IEnumerator Waiting(object? wait)
	{
		try
		{
			Heard.Add("begun");
			yield return wait;
			Heard.Add("over");
		}
		finally
		{
			Heard.Add("tidied");
		}
	}

	[Theory]
	[InlineData("frame", 1, 1)]
	[InlineData("frame", 0, 1)]
	[InlineData("end of frame", 1, 1)]
	[InlineData("seconds", 1, 5)]
	[InlineData("seconds", 0.5f, 10)]
	[InlineData("what holds", 1, 0)]
	[InlineData("what will hold", 1, 3)]
	[InlineData("inner", 1, 5)]
	[InlineData("other", 1, 5)]
	public void A_routine_begins_within_the_call_and_waits_as_long_as_it_asks(string what, float scale, int frames)
	{
		Clock.Scale = scale;
		var passed = 0;
		var routine = Routine.Start(Waiting(what switch
		{
			"end of frame" => Wait.EndOfFrame,
			"seconds" => Wait.Seconds(0.095f),
			"what holds" => Wait.Until(() => true),
			"what will hold" => Wait.Until(() => passed == 2),
			"inner" => Waiting(Wait.Seconds(0.095f)),
			"other" => Routine.Start(Waiting(Wait.Seconds(0.095f))),
			_ => null,
		}));
		Assert.Contains("begun", Heard);
		for (; !routine.Done && passed < 100; passed++)
			Frames();
		Assert.Equal(frames, passed);
	}

	[Theory]
	[InlineData("handle", "begun, tidied")]
	[InlineData("component destroyed", "begun, tidied")]
	[InlineData("parent off", "begun, tidied")]
	[InlineData("component off", "begun, over, tidied")]
	[InlineData("component off, then parent", "begun, tidied")]
	public void It_ends_with_its_component_or_its_node(string how, string expected)
	{
		var parent = Node.Create("Parent");
		var owner = Node.Create("Owner", parent).Add<Teller>();
		var routine = owner.StartRoutine(Waiting(null));
		if (how == "handle")
			routine.Stop();
		if (how == "component destroyed")
			owner.Destroy();
		owner.Enabled = !how.Contains("component off");
		parent.Active = !how.Contains("parent");
		parent.Active = true;
		Frames(2);
		Assert.Equal(expected, Told());
	}

	[Fact]
	public void One_that_closes_its_own_node_finishes_its_stretch_before_it_is_tidied()
	{
		var owner = Node.Create("Owner").Add<Teller>();
		owner.StartRoutine(Close());
		Frames(3);
		Assert.Equal("closed, tidied", Told());

		IEnumerator Close()
		{
			try
			{
				yield return null;
				owner.Node.Active = false;
				Heard.Add("closed");
				yield return null;
				Heard.Add("ghost");
			}
			finally
			{
				Heard.Add("tidied");
			}
		}
	}

	[Fact]
	public void A_fault_in_a_stretch_or_in_a_condition_ends_that_routine_only()
	{
		var owner = Node.Create("Owner").Add<Teller>();
		var first = Clock.FrameCount;
		owner.StartRoutine(Waiting(Wait.Until(() => Clock.FrameCount > first ? throw new InvalidOperationException() : false)));
		owner.StartRoutine(Waiting(Fail()));
		owner.StartRoutine(Waiting(null));
		Frames(5);
		Assert.Equal("begun, begun, begun, tidied, tidied, over, tidied", Told());
		Assert.Equal(2, Errors.Count(e => e.Contains("Teller on Owner")));

		static IEnumerator Fail()
		{
			yield return null;
			throw new InvalidOperationException();
		}
	}

	[Fact]
	public void Scenes_load_side_by_side_and_a_missing_one_keeps_nobody_waiting()
	{
		Assets.Open(ServerUnderTest.ContentFolder);
		Routine[] loads = [.. ((string[])["GameDesign", "Nowhere", "Art02"]).Select(name => Routine.Start(Scenes.LoadAsync(name)))];
		BackgroundWork.WaitForAll();
		Frames();
		Assert.All(loads, load => Assert.True(load.Done));
		Assert.Equal(["Art02", "GameDesign"], Scenes.Loaded.Select(s => s.Name).Order());
		Assert.Same(Scenes.Find("GameDesign"), Scenes.Load("GameDesign"));
		Scenes.Unload("GameDesign");
		Assert.Null(World.Find("DummyBall3"));
		Assert.Single(Scenes.Loaded);
	}
}
