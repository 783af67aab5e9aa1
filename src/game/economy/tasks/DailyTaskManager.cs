using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the daily tasks, the player's progress and the rewards that can be collected.</summary>
public sealed class DailyTaskManager : Singleton<DailyTaskManager>, IGameMessageReceiver
{
	const uint FansNeeded = 500;

	/// <summary>Maps task types to the text ids of their titles.</summary>
	public readonly Dictionary<string, string> taskTitle = new()
	{
		[nameof(DailyTaskType.DailyTaskTour)] = Texts.DailyTaskDuel,
		[nameof(DailyTaskType.DailyTaskAds)] = "TXT_DailyTask_Videos",
		[nameof(DailyTaskType.DailyTaskPve)] = "TXT_PVE_Entrance",
		[nameof(DailyTaskType.DailyTaskLottery)] = Texts.LuckyWheel,
		[nameof(DailyTaskType.DailyTaskChest)] = Texts.Chest,
	};

	/// <summary>The daily tasks and their rewards. Null until the server sends them.</summary>
	public DailyTaskConfigMsg? configs { get; private set; }

	public DailyTaskRecordMsg? records { get; private set; }

	public DailyTaskConfig? GetConfig(DailyTaskType type) => configs?.Configs.FirstOrDefault(c => c.Type == type);

	DailyTaskRecord? GetRecord(DailyTaskType type) => records?.Records.FirstOrDefault(r => r.Type == type);

	/// <summary>Returns whether daily tasks are unlocked. The hub unlocks them when the player has enough fans.</summary>
	public bool CanShowTask() => DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans >= FansNeeded && Archive.GetShowTask();

	/// <summary>Returns whether the player can collect a reward for any daily task.</summary>
	public bool ShowDailyTaskTip() => records?.Records.Any(IsReady) == true;

	public bool IsReady(DailyTaskRecord record) =>
		GetConfig(record.Type)?.CompleteCounts.Any(step => record.CompleteProgress >= step && record.CollectProgress < step) == true;

	/// <summary>Returns the player's progress towards the next step of a daily task, from 0 to 1.</summary>
	public float StepProgress(DailyTaskRecord record) =>
		GetConfig(record.Type)?.CompleteCounts.FirstOrDefault(step => record.CompleteProgress < step) is > 0 and var next
			? (float)record.CompleteProgress / next
			: 0;

	/// <summary>Tells the server that the player has watched a video or opened a chest, because this can complete a daily task.</summary>
	public void ReqeustCompleteDailyTask(DailyTaskType type) => Game.Instance.SendExternalMsg(new CompleteDailyTaskMsg { Type = type });

	public void ReqeustCollectRewards(DailyTaskType type) => Game.Instance.SendExternalMsg(new CollectDailyTaskRewardMsg { Type = type });

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case DailyTaskConfigMsg all: configs = all; break;
			case DailyTaskRecordMsg today: records = today; break;
			case CollectDailyTaskRewardMsg collected when GetRecord(collected.Type) is { } record:
				record.CollectProgress = collected.CollectProgress;
				break;
			case CompleteDailyTaskMsg progress: HandleCompleteDailyTask(progress); break;
		}
	}

	void HandleCompleteDailyTask(CompleteDailyTaskMsg progress)
	{
		if (GetRecord(progress.Type) is not { } record)
			return;
		var before = record.CompleteProgress;
		record.CompleteProgress = progress.Count;
		if (GetConfig(progress.Type)?.CompleteCounts.Any(step => before < step && step <= progress.Count) != true)
			return;
		DataCenter.Instance.SetCompletedTask(progress.Type);
		if (CanShowTask())
			ResourceManager.Instance.Load<Node>("UIPrefab/TaskChallenge")?.Copy();
	}
}
