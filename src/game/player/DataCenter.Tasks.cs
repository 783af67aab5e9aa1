using Zt4Proto;

namespace ZT4.Client;

// The player's tasks.
partial class DataCenter
{
	public AllTaskInfo? allTaskInfo { get => login.allTaskInfo; private set => login.allTaskInfo = value; }
	public UserTaskInfo? userTaskInfo { get => login.userTaskInfo; private set => login.userTaskInfo = value; }

	/// <summary>Ids of tasks whose present stage was found completed.</summary>
	public List<int> completeTaskList => login.completeTaskList;

	/// <summary>The next state of the tasks is the first since the start.</summary>
	public bool firstEnter { get => login.firstEnter; private set => login.firstEnter = value; }

	/// <summary>Seconds until a task slot is free again; below 0 when nothing runs.</summary>
	public float task1RemainTime { get => login.task1RemainTime; private set => login.task1RemainTime = value; }
	public float task2RemainTime { get => login.task2RemainTime; private set => login.task2RemainTime = value; }
	public float task3RemainTime { get => login.task3RemainTime; private set => login.task3RemainTime = value; }

	/// <summary>The daily task that was just completed.</summary>
	public string? taskName { get => login.taskName; set => login.taskName = value; }

	/// <summary>
	/// Notes which tasks have been completed: all of them the first time, later one a message, so that each gets its word.
	/// </summary>
	void TakeTasks(UserTaskInfo tasks)
	{
		userTaskInfo = tasks;
		(task1RemainTime, task2RemainTime, task3RemainTime) = (Waits(0), Waits(1), Waits(2));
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

	float Waits(int slot) => userTaskInfo?.AllTask.ElementAtOrDefault(slot)?.RemainTime is > 0 and var seconds ? seconds : -1;

	bool IsComplete(UserTask task) =>
		task.RemainTime <= 0
		&& allTaskInfo?.TaskInfo.FirstOrDefault(t => t.TaskId == task.TaskId)?.Tasks.ElementAtOrDefault(task.TaskIndex - 1) is { } stage
		&& task.CompleteTask >= stage.Value;
}
