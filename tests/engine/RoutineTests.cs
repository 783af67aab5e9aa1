using System.Collections;
using Engine;

namespace Tests;

public class RoutineTests : WorldUnderTest
{
	IEnumerator Waiting(object? wait)
	{
		try
		{
			Events.Add("begun");
			yield return wait;
			Events.Add("over");
		}
		finally
		{
			Events.Add("tidied");
		}
	}

	[Theory]
	[InlineData("frame", 1, 1)]
	[InlineData("frame", 0, 1)]
	[InlineData("end of frame", 1, 1)]
	[InlineData("seconds", 1, 5)]
	[InlineData("seconds", 0.5f, 10)]
	[InlineData("true condition", 1, 0)]
	[InlineData("later condition", 1, 3)]
	[InlineData("inner", 1, 5)]
	[InlineData("other", 1, 5)]
	public void A_coroutine_starts_immediately_and_waits_for_the_requested_time(string what, float scale, int frames)
	{
		Clock.Scale = scale;
		var passed = 0;
		var routine = Routine.Start(Waiting(what switch
		{
			"end of frame" => Wait.EndOfFrame,
			"seconds" => Wait.Seconds(0.095f),
			"true condition" => Wait.Until(() => true),
			"later condition" => Wait.Until(() => passed == 2),
			"inner" => Waiting(Wait.Seconds(0.095f)),
			"other" => Routine.Start(Waiting(Wait.Seconds(0.095f))),
			_ => null,
		}));
		Assert.Contains("begun", Events);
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
	public void A_coroutine_stops_with_its_component_or_node(string cause, string expected)
	{
		var parent = Node.Create("Parent");
		var owner = Node.Create("Owner", parent).Add<EventRecorder>();
		var routine = owner.StartRoutine(Waiting(null));
		if (cause == "handle")
			routine.Stop();
		if (cause == "component destroyed")
			owner.Destroy();
		owner.Enabled = !cause.Contains("component off");
		parent.Active = !cause.Contains("parent");
		parent.Active = true;
		Frames(2);
		Assert.Equal(expected, TakeEvents());
	}

	[Fact]
	public void A_coroutine_that_deactivates_its_own_node_runs_until_its_next_yield()
	{
		var owner = Node.Create("Owner").Add<EventRecorder>();
		owner.StartRoutine(Close());
		Frames(3);
		Assert.Equal("closed, tidied", TakeEvents());

		IEnumerator Close()
		{
			try
			{
				yield return null;
				owner.Node.Active = false;
				Events.Add("closed");
				yield return null;
				Events.Add("ghost");
			}
			finally
			{
				Events.Add("tidied");
			}
		}
	}

	[Fact]
	public void An_exception_only_stops_the_coroutine_that_caused_it()
	{
		var owner = Node.Create("Owner").Add<EventRecorder>();
		var first = Clock.FrameCount;
		owner.StartRoutine(Waiting(Wait.Until(() => Clock.FrameCount > first ? throw new InvalidOperationException() : false)));
		owner.StartRoutine(Waiting(Fail()));
		owner.StartRoutine(Waiting(null));
		Frames(5);
		Assert.Equal("begun, begun, begun, tidied, tidied, over, tidied", TakeEvents());
		Assert.Equal(2, Errors.Count(e => e.Contains("EventRecorder on Owner")));

		static IEnumerator Fail()
		{
			yield return null;
			throw new InvalidOperationException();
		}
	}

	[Fact]
	public void A_missing_scene_does_not_stop_other_scenes_from_loading()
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
