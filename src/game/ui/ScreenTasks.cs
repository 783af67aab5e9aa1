using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>The timers, coroutines and delayed actions of a view or window, which are cancelled when it closes.</summary>
sealed class ScreenTasks
{
	readonly List<Timer> timers = [];
	readonly List<Routine> routines = [];
	readonly List<LogicFrameTask> tasks = [];

	public Timer Add(Timer timer)
	{
		// Remove finished timers. Otherwise the list would keep growing, because the hub stays open for hours.
		timers.RemoveAll(static t => t.isDone);
		timers.Add(timer);
		return timer;
	}

	/// <summary>
	/// Runs an action after a delay, unless the view or window closes first. The delay is counted in logic frames, as required for anything
	/// that affects a shot.
	/// </summary>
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

	/// <summary>Starts a coroutine that keeps running while the view or window is hidden.</summary>
	public Routine Start(IEnumerator steps)
	{
		routines.RemoveAll(static r => r.Done);
		var routine = MonoHelper.StartRoutine(steps);
		routines.Add(routine);
		return routine;
	}

	public void CancelAll()
	{
		foreach (var task in tasks)
			LogicTickTaskManager.Instance.CancelTask(task);
		tasks.Clear();
		foreach (var timer in timers)
			timer.Cancel();
		timers.Clear();
		// Copy the list of coroutines, because stopping one may start another one.
		foreach (var routine in routines.ToArray())
			MonoHelper.StopRoutine(routine);
		routines.Clear();
	}
}
