namespace Server;

/// <summary>Runs actions after a delay or at a certain time. Delays stay correct if the system clock changes.</summary>
sealed class Scheduler(TimeProvider time)
{
	/// <summary>How far the system clock may drift before the scheduler treats it as changed, in milliseconds.</summary>
	const long ClockTolerance = 5000;

	/// <summary>How late a server step may start before the server counts as stalled, in milliseconds.</summary>
	const long AllowedDelay = 1000;

	/// <summary>
	/// If the server was stalled for more than this many milliseconds, all recurring actions, such as the hourly backup, run immediately.
	/// After a shorter stall, they run at their usual times.
	/// </summary>
	const long LongStall = 60000;

	readonly PriorityQueue<Timer, (long Time, long Order)> delayTimers = new(), clockTimers = new();
	readonly List<RepeatedAction> repeated = [];
	readonly long start = time.GetTimestamp();
	readonly long startDate = time.GetUtcNow().ToUnixTimeMilliseconds();
	long order, clockOffset, lastStep;

	public sealed class Timer
	{
		internal Action? Action;

		public void Cancel() => Action = null;
	}

	sealed record RepeatedAction(Func<long> Next, Action Action)
	{
		public Timer? Timer { get; set; }
	}

	/// <summary>The Unix time in milliseconds. Changes of the system clock after the server's start don't affect it.</summary>
	public long MonotonicTime => startDate + (long)time.GetElapsedTime(start).TotalMilliseconds;

	/// <summary>How many milliseconds the server has been stalled in total, for example while the machine was asleep.</summary>
	public long StalledTime { get; private set; }

	/// <summary>The server's clock for timeouts, in milliseconds. It pauses while the server is stalled.</summary>
	public long ActiveMilliseconds => MonotonicTime - StalledTime;

	/// <summary>Starts a pass of the server's main loop, and measures how long the server was stalled before it.</summary>
	public void BeginStep()
	{
		var delay = ActiveMilliseconds - Math.Clamp(NextTime(delayTimers), lastStep, lastStep + ClockTolerance) - AllowedDelay;
		if (lastStep > 0 && delay > 0)
			StalledTime += delay;
		lastStep = ActiveMilliseconds;
		if (delay > LongStall)
			RunRepeatedActions();
	}

	long ClockTime => time.GetUtcNow().ToUnixTimeMilliseconds();

	/// <param name="seconds">Delay in seconds</param>
	public Timer After(double seconds, Action action) => Add(delayTimers, ActiveMilliseconds + (long)(seconds * 1000), action);

	/// <param name="time">Unix time in seconds</param>
	public Timer At(long time, Action action) => Add(clockTimers, time * 1000, action);

	/// <summary>
	/// Runs an action immediately, and then again at each scheduled time. A long stall of the server or a change of the system clock causes
	/// an additional run, because a scheduled time may have been missed.
	/// </summary>
	/// <param name="next">A function that returns when the action runs next, as Unix time in seconds</param>
	public void Repeat(Func<long> next, Action action)
	{
		RepeatedAction item = new(next, action);
		repeated.Add(item);
		After(0, () => Run(item));
	}

	void Run(RepeatedAction item)
	{
		item.Timer?.Cancel();
		item.Timer = At(item.Next(), () => Run(item));
		item.Action();
	}

	Timer Add(PriorityQueue<Timer, (long, long)> timers, long milliseconds, Action action)
	{
		var timer = new Timer { Action = action };
		timers.Enqueue(timer, (milliseconds, order++));
		return timer;
	}

	/// <summary>Returns the next scheduled action that is due, or null.</summary>
	public Action? NextDue()
	{
		DetectClockChange();
		return NextDue(delayTimers, ActiveMilliseconds) ?? NextDue(clockTimers, ClockTime);
	}

	static Action? NextDue(PriorityQueue<Timer, (long Time, long)> timers, long now)
	{
		while (timers.TryPeek(out var timer, out var due) && (timer.Action == null || due.Time <= now))
		{
			timers.Dequeue();
			if (timer.Action is { } action)
				return action;
		}
		return null;
	}

	/// <summary>
	/// How long the server can sleep until the next scheduled action, in milliseconds. The maximum is a few seconds, so that the server
	/// notices changes of the system clock.
	/// </summary>
	public int TimeToNext =>
		(int)Math.Clamp(Math.Min(NextTime(delayTimers) - ActiveMilliseconds, NextTime(clockTimers) - ClockTime), 0, ClockTolerance);

	static long NextTime(PriorityQueue<Timer, (long Time, long)> timers) => timers.TryPeek(out _, out var due) ? due.Time : long.MaxValue;

	void DetectClockChange()
	{
		var offset = ClockTime - MonotonicTime;
		if (Math.Abs(offset - clockOffset) < ClockTolerance)
			return;

		clockOffset = offset;
		RunRepeatedActions();
	}

	void RunRepeatedActions()
	{
		foreach (var item in repeated)
			After(0, () => Run(item));
	}
}
