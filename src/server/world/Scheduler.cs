namespace Server;

/// <summary>
/// Things to do after a while, or at a set time. The two are not the same: somebody may put the clock of the day, and who waits
/// for a minute still waits for a minute.
/// </summary>
sealed class Scheduler(TimeProvider time)
{
	/// <summary>Milliseconds by which the clock of the day may run off before it counts as put.</summary>
	const long ClockTolerance = 5000;

	/// <summary>Milliseconds by which a turn of the server may come late.</summary>
	const long AllowedDelay = 1000;

	/// <summary>Milliseconds after which much may have come due meanwhile.</summary>
	const long LongStall = 60000;

	readonly PriorityQueue<Timer, (long Time, long Order)> delayed = new(), dated = new();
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

	/// <summary>Unix milliseconds as they were at the start, and from then on as many as really went by: nobody can put this clock.</summary>
	public long MonotonicTime => startDate + (long)time.GetElapsedTime(start).TotalMilliseconds;

	/// <summary>Milliseconds for which the server itself stood still, in all: its machine slept, or its disk kept it waiting.</summary>
	public long StalledTime { get; private set; }

	/// <summary>The same clock without those: who waits for a player's word waits no longer than it could be heard.</summary>
	public long Milliseconds => MonotonicTime - StalledTime;

	/// <summary>Begins a turn of the server.</summary>
	public void BeginStep()
	{
		var late = Milliseconds - Math.Clamp(NextTime(delayed), lastStep, lastStep + ClockTolerance) - AllowedDelay;
		if (lastStep > 0 && late > 0)
			StalledTime += late;
		lastStep = Milliseconds;
		if (late > LongStall)
			RunAllRepeated();
	}

	long ClockTime => time.GetUtcNow().ToUnixTimeMilliseconds();

	/// <param name="seconds">From now.</param>
	public Timer After(double seconds, Action action) => Add(delayed, Milliseconds + (long)(seconds * 1000), action);

	/// <param name="time">In Unix seconds.</param>
	public Timer At(long time, Action action) => Add(dated, time * 1000, action);

	/// <summary>Does something soon, at every such time, when the clock of the day was put, and after a long standstill: the next time may be another one then.</summary>
	/// <param name="next">The first such time after now, in Unix seconds.</param>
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

	/// <summary>The next action whose time has come, or null.</summary>
	public Action? NextDue()
	{
		DetectClockChange();
		return NextDue(delayed, Milliseconds) ?? NextDue(dated, ClockTime);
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

	/// <summary>Milliseconds until something is due, or until somebody may have put the clock of the day.</summary>
	public int TimeToNext => (int)Math.Clamp(Math.Min(NextTime(delayed) - Milliseconds, NextTime(dated) - ClockTime), 0, ClockTolerance);

	static long NextTime(PriorityQueue<Timer, (long Time, long)> timers) => timers.TryPeek(out _, out var due) ? due.Time : long.MaxValue;

	void DetectClockChange()
	{
		var now = ClockTime - MonotonicTime;
		if (Math.Abs(now - clockOffset) < ClockTolerance)
			return;

		clockOffset = now;
		RunAllRepeated();
	}

	void RunAllRepeated()
	{
		foreach (var item in repeated)
			After(0, () => Run(item));
	}
}
