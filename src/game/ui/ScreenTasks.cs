using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Timers and routines that a screen has begun. They end with it.</summary>
sealed class ScreenTasks
{
	readonly List<Timer> timers = [];
	readonly List<Routine> routines = [];
	readonly List<LogicFrameTask> tasks = [];

	public Timer Add(Timer timer)
	{
		// The hub begins new ones for hours.
		timers.RemoveAll(static t => t.isDone);
		timers.Add(timer);
		return timer;
	}

	/// <param name="seconds">logic time</param>
	public void After(float seconds, Action action)
	{
		LogicFrameTask task = new() { Duration = (uint)MathF.Round(seconds * Constants.SecondToMs) };
		task.Task = () =>
		{
			tasks.Remove(task);
			action();
		};
		tasks.Add(task);
		LogicTickTaskManager.Instance.AddTask(task);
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
		foreach (var task in tasks)
			LogicTickTaskManager.Instance.CancelTask(task);
		tasks.Clear();
		foreach (var timer in timers)
			timer.Cancel();
		timers.Clear();
		// A routine that is stopped may still tidy up, and begin another.
		foreach (var routine in routines.ToArray())
			MonoHelper.StopRoutine(routine);
		routines.Clear();
	}
}
