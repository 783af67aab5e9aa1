using Zt4Proto;

namespace ZT4.Client;

// The player's tasks and their progress.
partial class Login
{
	public AllTaskInfo? allTaskInfo { get; private set; }
	public UserTaskInfo? userTaskInfo { get; private set; }

	/// <summary>The ids of the tasks that the player has completed since the login, even if they have collected the reward.</summary>
	public List<int> completeTaskList { get; } = [];

	/// <summary>Whether the client is still waiting for the player's task progress after the login.</summary>
	public bool firstEnter { get; private set; } = true;

	/// <summary>How long the player has to wait for a new task in the first task slot, in seconds.</summary>
	public float task1RemainTime { get; private set; } = -1;
	public float task2RemainTime { get; private set; } = -1;
	public float task3RemainTime { get; private set; } = -1;

	/// <summary>Saves the player's progress in their tasks, and finds tasks that they have just completed.</summary>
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

	/// <summary>Returns whether the player can collect a reward for a task.</summary>
	public bool IsComplete(UserTask task) =>
		task.RemainTime <= 0
		&& allTaskInfo?.TaskInfo.FirstOrDefault(t => t.TaskId == task.TaskId)?.Tasks.ElementAtOrDefault(task.TaskIndex - 1) is { } stage
		&& task.CompleteTask >= stage.Value;
}
