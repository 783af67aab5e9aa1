using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Timers and routines that a screen has begun. They end with it.</summary>
sealed class ScreenWork
{
	readonly List<Timer> timers = [];
	readonly List<Routine> routines = [];

	public Timer Add(Timer timer)
	{
		// The hub begins new ones for hours.
		timers.RemoveAll(static t => t.isDone);
		timers.Add(timer);
		return timer;
	}

	/// <summary>Begins a routine that goes on while the screen's node is inactive.</summary>
	public Routine Start(IEnumerator steps)
	{
		routines.RemoveAll(static r => r.Done);
		var routine = MonoHelper.StartRoutine(steps);
		routines.Add(routine);
		return routine;
	}

	public void End()
	{
		foreach (var timer in timers)
			timer.Cancel();
		timers.Clear();
		// A routine that is stopped may still tidy up, and begin another.
		foreach (var routine in routines.ToArray())
			routine.Stop();
		routines.Clear();
	}
}
