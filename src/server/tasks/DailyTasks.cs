using Google.Protobuf.Collections;
using Zt4Proto;

namespace Server;

/// <summary>Manages the daily tasks, whose steps earn rewards.</summary>
sealed class DailyTasks
{
	readonly World world;
	readonly List<(DailyTaskConfig Data, List<Grant> Rewards)> tasks = [];

	public DailyTaskConfigMsg Message { get; } = new();

	public DailyTasks(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("daily-tasks"))
		{
			var task = row.ToMessage<DailyTaskConfig>();
			var rewards = row.Grants("rewards");
			if ((int)task.Type != tasks.Count || rewards.Count != task.CompleteCounts.Count)
				throw row.Fault("the task is out of order, or the number of rewards differs from the number of steps");
			task.Rewards.Add(rewards.Select(r => r.AsAttachment()));
			tasks.Add((task, rewards));
			Message.Configs.Add(task);
		}
	}

	static string ProgressCounter(DailyTaskType type) => $"daily {(int)type}";

	static string TakenCounter(DailyTaskType type) => $"daily {(int)type} taken";

	/// <summary>
	/// Returns the name of a daily counter. It limits how many watched videos or opened chests the client can report for the daily tasks.
	/// </summary>
	static string AllowedCounter(DailyTaskType type) => $"daily {(int)type} allowed";

	public DailyTaskRecordMsg Record(Player player)
	{
		var today = world.DailyCounters(player);
		return new()
		{
			RefreshTime = (ulong)world.NextMidnight,
			Records =
			{
				tasks.Select(t => new DailyTaskRecord
				{
					Type = t.Data.Type,
					CompleteProgress = today.GetValueOrDefault(ProgressCounter(t.Data.Type)),
					CollectProgress = today.GetValueOrDefault(TakenCounter(t.Data.Type)),
				}),
			},
		};
	}

	/// <summary>Counts progress in a daily task that the server can check itself, such as finished matches.</summary>
	public void Count(Player player, DailyTaskType type)
	{
		var today = world.DailyCounters(player);
		today[ProgressCounter(type)] = today.GetValueOrDefault(ProgressCounter(type)) + 1;
		SendProgress(player, type);
	}

	/// <summary>
	/// Call this when a player watches a video or opens a chest. The client then reports it for the daily tasks, and the server only counts
	/// reports that it expects.
	/// </summary>
	public void ExpectReport(Player player, DailyTaskType type)
	{
		var today = world.DailyCounters(player);
		today[AllowedCounter(type)] = today.GetValueOrDefault(AllowedCounter(type)) + 1;
	}

	public void Report(Player player, DailyTaskType type)
	{
		var today = world.DailyCounters(player);
		if (today.GetValueOrDefault(ProgressCounter(type)) < today.GetValueOrDefault(AllowedCounter(type)))
			today[ProgressCounter(type)] = today.GetValueOrDefault(ProgressCounter(type)) + 1;
		SendProgress(player, type);
	}

	void SendProgress(Player player, DailyTaskType type)
	{
		if (world.Online.TryGetValue(player.Id, out var session) && session.HasLoadedProfile)
			session.Send(new CompleteDailyTaskMsg
			{
				Type = type,
				Count = world.DailyCounters(player).GetValueOrDefault(ProgressCounter(type)),
			});
	}

	/// <summary>Returns the rewards of all daily tasks that the player completed on a day but didn't claim.</summary>
	public IEnumerable<Grant> UnclaimedRewards(MapField<string, int> day) =>
		from task in tasks
		from step in task.Data.CompleteCounts.Zip(task.Rewards)
		where step.First > day.GetValueOrDefault(TakenCounter(task.Data.Type))
			&& step.First <= day.GetValueOrDefault(ProgressCounter(task.Data.Type))
		select step.Second;

	/// <summary>Pays the reward for the next completed step of a daily task.</summary>
	public void Collect(Session session, DailyTaskType type)
	{
		if ((int)type < 0 || (int)type >= tasks.Count)
			return;

		var today = world.DailyCounters(session.Player);
		var (task, rewards) = tasks[(int)type];
		var step = task.CompleteCounts.ToList().FindIndex(c => c > today.GetValueOrDefault(TakenCounter(type)));
		var isDone = step >= 0 && today.GetValueOrDefault(ProgressCounter(type)) >= task.CompleteCounts[step];
		if (isDone)
			today[TakenCounter(type)] = task.CompleteCounts[step];
		session.Send(new CollectDailyTaskRewardMsg { Type = type, CollectProgress = today.GetValueOrDefault(TakenCounter(type)) });
		if (isDone)
			world.Gifts.GiveAndShow(session, [rewards[step]], "daily task");
		else
			// Send the current daily tasks, because the client may still show those of an earlier day.
			session.Send(Record(session.Player));
	}
}
