using Zt4Proto;

namespace ZT4.Client;

// The player's tasks and their progress.
partial class Login
{
	public AllTaskInfo? allTaskInfo { get; private set; }
	public UserTaskInfo? userTaskInfo { get; private set; }

	/// <summary>The ids of all tasks whose current stage is known to be completed.</summary>
	public List<int> completeTaskList { get; } = [];

	/// <summary>Whether the server hasn't sent any task progress since the login.</summary>
	public bool firstEnter { get; private set; } = true;

	/// <summary>The time until the first task slot is available again, in seconds. -1 if it's available now.</summary>
	public float task1RemainTime { get; private set; } = -1;
	public float task2RemainTime { get; private set; } = -1;
	public float task3RemainTime { get; private set; } = -1;

	/// <summary>
	/// Saves the progress and finds newly completed tasks. After the first message, only one task is added per message, so that each can be
	/// announced.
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

	/// <summary>Returns whether the current stage of a task is completed, so that its reward can be collected.</summary>
	public bool IsComplete(UserTask task) =>
		task.RemainTime <= 0
		&& allTaskInfo?.TaskInfo.FirstOrDefault(t => t.TaskId == task.TaskId)?.Tasks.ElementAtOrDefault(task.TaskIndex - 1) is { } stage
		&& task.CompleteTask >= stage.Value;
}
