using Base;

namespace ZT4.Client;

/// <summary>Runs delayed tasks in step with the logic frames. Delays are rounded up to whole frames of 33 ms.</summary>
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

	public void CancelTask(LogicFrameTask task) => allTasks.Find(w => w.Task == task)?.Cancelled = true;

	public void ClearAllTask() => allTasks.Clear();

	/// <summary>Runs all delayed tasks that are due.</summary>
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
			// Remove the task before running it, because it may change the list of tasks.
			allTasks.RemoveAt(i--);
			if (waiting.Task.Task is { } task)
				Fault.Guard(task, "A logic frame task");
		}
	}
}
