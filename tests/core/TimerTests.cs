/*
 * Checks timers, the once-per-second signal and delayed tasks by advancing the game by hand. The
 * Timer tests run frames of 0.1 seconds, while the task test calls OnFixedUpdate itself. Callbacks
 * fill lists or counters that are compared afterwards, and exceptions thrown on purpose must end
 * up in game.Errors.
 */
using System.Collections;
using Engine;
using ZT4.Client;
using Timer = ZT4.Client.Timer;

namespace Tests;

public class TimerTests
{
	[Fact]
	public void An_exception_in_one_timer_does_not_stop_other_timers()
	{
		using var game = new CoreUnderTest();
		List<string> fired = [];
		// Registered first, so that its exception comes before the other timers' turn. Only one
		// error may be logged, although the timer would otherwise update for several frames.
		Timer.Register(0.5f, null, onUpdate: _ => throw new InvalidOperationException("on purpose"));
		Timer.Register(1, () => fired.Add("once"));
		Timer.Register(0.35f, () => fired.Add("loop"), isLooped: true);
		Timer.Register(1.5f, () => fired.Add("real"), useRealTime: true);
		var cancelled = Timer.Register(0.2f, () => fired.Add("cancelled"));
		Timer.Cancel(cancelled);
		// About 1.1 seconds pass: enough for two loops of 0.35 seconds and the one-second timer,
		// but not for the 1.5-second one.
		game.RunFrames(11, 0.1f);
		Assert.Equal(["loop", "loop", "once"], fired);
		Assert.Single(game.Errors, static error => error.Contains(nameof(TimerTests)));

		// With the scale at zero, game time stands still. Only the real-time timer can finish, and
		// the loop stays at two.
		Clock.Scale = 0;
		game.RunFrames(20, 0.1f);
		Assert.Equal(["loop", "loop", "once", "real"], fired);
	}

	[Fact]
	public void A_timer_is_cancelled_when_its_owner_is_destroyed()
	{
		using var game = new CoreUnderTest();
		var fired = 0;
		var paused = Timer.Register(2, () => fired++, "paused");
		var owner = Node.Create("Owner").Add<Camera>();
		Timer.Register(1, () => fired += 100, "owned", autoDestroyOwner: owner);
		game.RunFrames(5, 0.1f);
		// Pausing keeps the elapsed 0.5 seconds through the next 100 frames. After resuming, 14
		// frames lead to 1.9 seconds and two more to 2.1, past the limit of 2.
		paused.Pause();
		owner.Node.Destroy();
		game.RunFrames(100, 0.1f);
		Assert.Equal(0.5f, paused.GetTimeElapsed(), 2);
		Assert.False(Timer.Contains("owned"));
		paused.Resume();
		game.RunFrames(14, 0.1f);
		Assert.Equal(0, fired);
		game.RunFrames(2, 0.1f);
		Assert.Equal(1, fired);
	}

	[Fact]
	public void The_timer_tells_countdowns_to_update_once_per_second()
	{
		using var game = new CoreUnderTest();
		var secondCount = 0;
		MonoHelper.StartRoutine(Count());
		game.RunFrames(30, 0.1f);
		Assert.InRange(secondCount, 3, 4);

		IEnumerator Count()
		{
			// The check runs after each yield, thus once per frame. Three seconds give 3 or 4
			// signals, depending on where the first one falls.
			for (; ; secondCount += Timer.UpdateSeconds ? 1 : 0)
				yield return null;
		}
	}

	[Fact]
	public void Delayed_tasks_run_only_once_even_if_they_throw_an_exception()
	{
		using var game = new CoreUnderTest();
		var tasks = LogicTickTaskManager.Instance;
		List<uint> ran = [];
		foreach (var duration in new uint[] { 0, 33, 34, 100 })
			tasks.AddTask(new() { Duration = duration, Task = () => ran.Add(duration) });
		tasks.AddTask(new() { Duration = 0, Task = () => throw new InvalidOperationException("on purpose") });
		// The counts fit a clock that starts at 0 and grows by 33 per tick: 0, 33, 66, 99, 132.
		// Duration 34 thus waits for the third tick and 100 for the fifth, while the fourth runs
		// nothing.
		int[] after = [1, 2, 3, 3, 4];
		foreach (var expected in after)
		{
			tasks.OnFixedUpdate();
			Assert.Equal(expected, ran.Count);
		}
		Assert.Single(game.Errors);

		// Without a duration the task would be due at the next tick, so an unchanged count proves
		// that it was cleared.
		tasks.AddTask(new() { Task = () => ran.Add(9) });
		tasks.ClearAllTask();
		tasks.OnFixedUpdate();
		Assert.Equal(4, ran.Count);
	}
}
