using Base;

namespace ZT4.Client;

/// <summary>Runs delayed tasks in step with the logic frames. Delays are rounded up to whole frames of 33 ms.</summary>
public sealed class LogicTickTaskManager : Singleton<LogicTickTaskManager>, IFixedUpdate
{
	sealed class PendingTask(LogicFrameTask task)
	{
		public LogicFrameTask Task => task;
		public uint DeltaTime;
		public bool Cancelled;
	}

	readonly List<PendingTask> allTasks = [];

	public void AddTask(LogicFrameTask task) => allTasks.Add(new(task));

	public void CancelTask(LogicFrameTask task) => allTasks.Find(w => w.Task == task)?.Cancelled = true;

	public void ClearAllTask() => allTasks.Clear();

	/// <summary>Runs all delayed tasks that are due.</summary>
	public void OnFixedUpdate()
	{
		for (var i = 0; i < allTasks.Count; i++)
		{
			var pendingTask = allTasks[i];
			if (pendingTask.Cancelled)
			{
				allTasks.RemoveAt(i--);
				continue;
			}
			if (pendingTask.DeltaTime < pendingTask.Task.Duration)
			{
				pendingTask.DeltaTime += Time.DeltaTimeMs;
				continue;
			}
			// Remove the task before running it, because it may change the list of tasks.
			allTasks.RemoveAt(i--);
			if (pendingTask.Task.Task is { } task)
				Fault.Guard(task, "A logic frame task");
		}
	}
}
