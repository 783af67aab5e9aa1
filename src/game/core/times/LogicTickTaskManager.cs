using Base;

namespace ZT4.Client;

/// <summary>Runs tasks in step with the match clock: a task of D ms is due at step D / 33 (rounded up) + 1 after it was added.</summary>
public sealed class LogicTickTaskManager : Singleton<LogicTickTaskManager>, IFixedUpdate
{
	sealed class Waiting(LogicFrameTask task)
	{
		public LogicFrameTask Task => task;
		public uint DeltaTime;
	}

	readonly List<Waiting> allTasks = [];

	public void AddTask(LogicFrameTask task) => allTasks.Add(new(task));

	public void CancelTask(LogicFrameTask task)
	{
		var index = allTasks.FindIndex(w => w.Task == task);
		if (index >= 0)
			allTasks.RemoveAt(index);
	}

	public void ClearAllTask() => allTasks.Clear();

	/// <summary>One step. A task that was added by another one is looked at in the same step.</summary>
	public void OnFixedUpdate()
	{
		for (var i = 0; i < allTasks.Count; i++)
		{
			var waiting = allTasks[i];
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
