namespace Server;

/// <summary>
/// Things to do after a while, or at a set time. The two are not the same: somebody may put the clock of the day, and who waits
/// for a minute still waits for a minute.
/// </summary>
sealed class Scheduler(TimeProvider time)
{
	/// <summary>Milliseconds by which the clock of the day may run off before it counts as put.</summary>
	const long Put = 5000;

	/// <summary>Milliseconds by which a turn of the server may come late.</summary>
	const long Late = 1000;

	/// <summary>Milliseconds after which much may have come due meanwhile.</summary>
	const long LongStandstill = 60000;

	readonly PriorityQueue<Timer, (long Time, long Order)> soon = new(), dated = new();
	readonly List<Routine> routines = [];
	readonly long start = time.GetTimestamp();
	readonly long startDate = time.GetUtcNow().ToUnixTimeMilliseconds();
	long order, drift, lastTurn;

	public sealed class Timer
	{
		internal Action? Ring;

		public void Cancel() => Ring = null;
	}

	sealed record Routine(Func<long> Next, Action Action)
	{
		public Timer? Alarm { get; set; }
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
		var late = Milliseconds - Math.Clamp(Next(soon), lastTurn, lastTurn + Put) - Late;
		if (lastTurn > 0 && late > 0)
			StalledTime += late;
		lastTurn = Milliseconds;
		if (late > LongStandstill)
			RingAll();
	}

	long Date => time.GetUtcNow().ToUnixTimeMilliseconds();

	/// <param name="seconds">From now.</param>
	public Timer After(double seconds, Action action) => Add(soon, Milliseconds + (long)(seconds * 1000), action);

	/// <param name="time">In Unix seconds.</param>
	public Timer At(long time, Action action) => Add(dated, time * 1000, action);

	/// <summary>Does something soon, at every such time, when the clock of the day was put, and after a long standstill: the next time may be another one then.</summary>
	/// <param name="next">The first such time after now, in Unix seconds.</param>
	public void Repeat(Func<long> next, Action action)
	{
		Routine routine = new(next, action);
		routines.Add(routine);
		After(0, () => Ring(routine));
	}

	void Ring(Routine routine)
	{
		routine.Alarm?.Cancel();
		routine.Alarm = At(routine.Next(), () => Ring(routine));
		routine.Action();
	}

	Timer Add(PriorityQueue<Timer, (long, long)> alarms, long milliseconds, Action action)
	{
		var alarm = new Timer { Ring = action };
		alarms.Enqueue(alarm, (milliseconds, order++));
		return alarm;
	}

	/// <summary>The next action whose time has come, or null.</summary>
	public Action? NextDue()
	{
		LookAtClock();
		return NextDue(soon, Milliseconds) ?? NextDue(dated, Date);
	}

	static Action? NextDue(PriorityQueue<Timer, (long Time, long)> alarms, long now)
	{
		while (alarms.TryPeek(out var alarm, out var when) && (alarm.Ring == null || when.Time <= now))
		{
			alarms.Dequeue();
			if (alarm.Ring is { } action)
				return action;
		}
		return null;
	}

	/// <summary>Milliseconds until something is due, or until somebody may have put the clock of the day.</summary>
	public int TimeToNext => (int)Math.Clamp(Math.Min(Next(soon) - Milliseconds, Next(dated) - Date), 0, Put);

	static long Next(PriorityQueue<Timer, (long Time, long)> alarms) => alarms.TryPeek(out _, out var when) ? when.Time : long.MaxValue;

	void LookAtClock()
	{
		var now = Date - MonotonicTime;
		if (Math.Abs(now - drift) < Put)
			return;

		drift = now;
		RingAll();
	}

	void RingAll()
	{
		foreach (var routine in routines)
			After(0, () => Ring(routine));
	}
}
