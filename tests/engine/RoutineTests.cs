/*
 * Checks when coroutines start, resume, stop and fail, and that scenes load independently of each
 * other. RecordWait is the probe: it yields one given wait and records each stage, so a missing
 * "resumed" means that the routine was stopped during the wait, while "disposed" shows that its
 * finally block still ran.
 */
using System.Collections;
using Engine;

namespace Tests;

public class RoutineTests : WorldUnderTest
{
	IEnumerator RecordWait(object? wait)
	{
		try
		{
			Events.Add("started");
			yield return wait;
			Events.Add("resumed");
		}
		finally
		{
			Events.Add("disposed");
		}
	}

	/// <summary>
	/// With frames of 0.02 seconds, 0.095 seconds take five frames, or ten at half speed. Waiting
	/// for a frame ignores the time scale, so it also ends at scale 0.
	/// </summary>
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
	public void A_coroutine_starts_immediately_and_waits_for_the_requested_time(string waitType, float timeScale, int expectedFrames)
	{
		Clock.Scale = timeScale;
		var frameCount = 0;
		var routine = Routine.Start(RecordWait(waitType switch
		{
			"end of frame" => Wait.EndOfFrame,
			"seconds" => Wait.Seconds(0.095f),
			"true condition" => Wait.Until(() => true),
			"later condition" => Wait.Until(() => frameCount == 2),
			"inner" => RecordWait(Wait.Seconds(0.095f)),
			"other" => Routine.Start(RecordWait(Wait.Seconds(0.095f))),
			_ => null,
		}));
		Assert.Contains("started", Events);
		// The limit turns a routine that never ends into a failed assertion instead of an endless
		// loop. The count rises after each frame, so the condition "frameCount == 2" is met in the
		// third.
		for (; !routine.Done && frameCount < 100; frameCount++)
			RunFrames();
		Assert.Equal(expectedFrames, frameCount);
	}

	[Theory]
	[InlineData("handle", "started, disposed")]
	[InlineData("component destroyed", "started, disposed")]
	[InlineData("parent off", "started, disposed")]
	[InlineData("component off", "started, resumed, disposed")]
	[InlineData("component off, then parent", "started, disposed")]
	public void A_coroutine_stops_with_its_component_or_node(string cause, string expected)
	{
		var parent = Node.Create("Parent");
		var owner = Node.Create("Owner", parent).Add<EventRecorder>();
		var routine = owner.StartRoutine(RecordWait(null));
		if (cause == "handle")
			routine.Stop();
		if (cause == "component destroyed")
			owner.Destroy();
		owner.Enabled = !cause.Contains("component off");
		parent.Active = !cause.Contains("parent");
		// The parent is active again before any frame runs, so a routine stopped by its
		// deactivation must stay stopped.
		parent.Active = true;
		RunFrames(2);
		Assert.Equal(expected, TakeEvents());
	}

	[Fact]
	public void A_coroutine_that_deactivates_its_own_node_runs_until_its_next_yield()
	{
		var owner = Node.Create("Owner").Add<EventRecorder>();
		owner.StartRoutine(Close());
		RunFrames(3);
		Assert.Equal("closed, disposed", TakeEvents());

		IEnumerator Close()
		{
			try
			{
				yield return null;
				owner.Node.Active = false;
				Events.Add("closed");
				// The routine is stopped here, so "ghost" is never recorded.
				yield return null;
				Events.Add("ghost");
			}
			finally
			{
				Events.Add("disposed");
			}
		}
	}

	[Fact]
	public void An_exception_only_stops_the_coroutine_that_caused_it()
	{
		var owner = Node.Create("Owner").Add<EventRecorder>();
		var startFrame = Clock.FrameCount;
		// The condition must not throw in the starting frame, so that the exception occurs while
		// waiting and not inside StartRoutine.
		owner.StartRoutine(RecordWait(Wait.Until(() => Clock.FrameCount > startFrame ? throw new InvalidOperationException() : false)));
		owner.StartRoutine(RecordWait(Fail()));
		owner.StartRoutine(RecordWait(null));
		RunFrames(5);
		// The first two routines are disposed without resuming; only the third gets past its wait.
		Assert.Equal("started, started, started, disposed, disposed, resumed, disposed", TakeEvents());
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
		RunFrames();
		Assert.All(loads, load => Assert.True(load.Done));
		Assert.Equal(["Art02", "GameDesign"], Scenes.Loaded.Select(s => s.Name).Order());
		// Loading a scene that is already loaded returns the existing one.
		Assert.Same(Scenes.Find("GameDesign"), Scenes.Load("GameDesign"));
		Scenes.Unload("GameDesign");
		Assert.Null(World.Find("DummyBall3"));
		Assert.Single(Scenes.Loaded);
	}
}
