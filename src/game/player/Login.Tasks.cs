using Zt4Proto;

namespace ZT4.Client;

// The player's tasks.
partial class Login
{
	public AllTaskInfo? allTaskInfo { get; private set; }
	public UserTaskInfo? userTaskInfo { get; private set; }

	/// <summary>Ids of tasks whose present stage was found completed.</summary>
	public List<int> completeTaskList { get; } = [];

	/// <summary>The next state of the tasks is the first since the start.</summary>
	public bool firstEnter { get; private set; } = true;

	/// <summary>Seconds until a task slot is free again; below 0 when nothing runs.</summary>
	public float task1RemainTime { get; private set; } = -1;
	public float task2RemainTime { get; private set; } = -1;
	public float task3RemainTime { get; private set; } = -1;

	/// <summary>
	/// Notes which tasks have been completed: all of them the first time, later one a message, so that each gets its word.
	/// </summary>
	void UpdateTasks(UserTaskInfo tasks)
	{
		userTaskInfo = tasks;
		(task1RemainTime, task2RemainTime, task3RemainTime) = (RemainingTime(0), RemainingTime(1), RemainingTime(2));
		foreach (var task in tasks.AllTask)
		{
			if (!IsComplete(task) || completeTaskList.Contains(task.TaskId))
				continue;

			completeTaskList.Add(task.TaskId);
			if (!firstEnter)
				break;
		}
		firstEnter = false;
	}

	float RemainingTime(int slot) => userTaskInfo?.AllTask.ElementAtOrDefault(slot)?.RemainTime is > 0 and var seconds ? seconds : -1;

	/// <summary>Its present stage is done, and the reward waits.</summary>
	public bool IsComplete(UserTask task) =>
		task.RemainTime <= 0
		&& allTaskInfo?.TaskInfo.FirstOrDefault(t => t.TaskId == task.TaskId)?.Tasks.ElementAtOrDefault(task.TaskIndex - 1) is { } stage
		&& task.CompleteTask >= stage.Value;
}
