using Zt4Proto;

namespace ZT4.Client;

// The player's tasks.
partial class DataCenter
{
	public AllTaskInfo? allTaskInfo;
	public UserTaskInfo? userTaskInfo;

	/// <summary>Ids of tasks whose present stage was found completed.</summary>
	public readonly List<int> completeTaskList = [];

	/// <summary>The next state of the tasks is the first since the start.</summary>
	public bool firstEnter = true;

	/// <summary>Seconds until a task slot is free again; below 0 when nothing runs.</summary>
	public float task1RemainTime = -1, task2RemainTime = -1, task3RemainTime = -1;

	/// <summary>The daily task that was just completed.</summary>
	public string? taskName;
}
