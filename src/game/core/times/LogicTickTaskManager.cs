using Base;

namespace ZT4.Client;

/// <summary>Runs tasks in step with the match clock: a task of D ms is due at step D / 33 (rounded up) + 1 after it was added.</summary>
public sealed class LogicTickTaskManager : Singleton<LogicTickTaskManager>, IFixedUpdate
{
	sealed class Waiting(LogicFrameTask task)
	{
		public LogicFrameTask Task => task;
		public uint DeltaTime;
		public bool Cancelled;
	}

	readonly List<Waiting> allTasks = [];

	public void AddTask(LogicFrameTask task) => allTasks.Add(new(task));

	/// <summary>Another task may do it: the list goes on in its order.</summary>
	public void CancelTask(LogicFrameTask task) => allTasks.Find(w => w.Task == task)?.Cancelled = true;

	public void ClearAllTask() => allTasks.Clear();

	/// <summary>One step. A task that was added by another one is looked at in the same step.</summary>
	public void OnFixedUpdate()
	{
		for (var i = 0; i < allTasks.Count; i++)
		{
			var waiting = allTasks[i];
			if (waiting.Cancelled)
			{
				allTasks.RemoveAt(i--);
				continue;
			}
			if (waiting.DeltaTime < waiting.Task.Duration)
			{
				waiting.DeltaTime += Time.DeltaTimeMs;
				continue;
			}
			// Gone before it runs: one that throws must not come again in each step.
			allTasks.RemoveAt(i--);
			if (waiting.Task.Task is { } task)
				Fault.Guard(task, "A logic frame task");
		}
	}
}
