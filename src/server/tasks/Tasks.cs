using Zt4Proto;

namespace Server;

/// <summary>Manages the players' tasks. Each player has up to three tasks, with several steps that have their own rewards.</summary>
sealed class Tasks
{
	const int SlotCount = 3;

	/// <summary>
	/// How many task steps earn extra points for a new player. These are the first steps that they complete, in any task. The client must
	/// use the same number.
	/// </summary>
	const int FirstSteps = 3;

	/// <summary>
	/// How many points a new player gets for each of their first task steps. Points fill a progress bar, and a full bar earns a free spin
	/// of the lucky wheel. The client must use the same number.
	/// </summary>
	const int PointsOfFirstSteps = 100;

	const string ReplacedCounter = "task changed";

	readonly World world;
	readonly List<Task> tasks = [];
	readonly int newTaskDelay, barSize;

	/// <summary>Players whose task progress has changed since it was last sent to their clients.</summary>
	readonly HashSet<uint> changed = [];

	sealed record Task(TaskInfo Data, TaskType Type, double Weight);

	public AllTaskInfo Message { get; } = new();

	public Tasks(World world)
	{
		this.world = world;
		newTaskDelay = world.Settings.Int("UserTaskInfo", "seconds");
		barSize = world.Settings.Int("UserTaskInfo", "bar");
		foreach (var row in world.Catalogues.Tables.Read("tasks"))
		{
			var data = new TaskInfo
			{
				TaskId = row.Int("task_id"),
				StartTaskValue = row.Int("start_task_value"),
				TextTitle = row.Text("text_title"),
				TextDetail = row.Text("text_detail"),
				SpecialTask = row.Int("special_Task"),
				GuidType = row.Int("guid_type"),
			};
			foreach (var step in row.Text("tasks").Split('|'))
				data.Tasks.Add(step.Split('>') is [var value, var balls, var points]
					&& int.TryParse(value, out var v) && int.TryParse(balls, out var b) && int.TryParse(points, out var p)
					? new Zt4Proto.Tasks { Value = v, GoldBall = b, TaskPoint = p }
					: throw row.Fault($"\"{step}\" must have the form value>balls>points"));
			if (data.TaskId != tasks.Count + 1 || !Enum.TryParse<TaskType>(row.Text("TaskType").Replace("_", ""), out var type))
				throw row.Fault($"task {data.TaskId} is out of order or has an unknown TaskType");
			tasks.Add(new(data, type, row.Number("weight")));
			Message.TaskInfo.Add(data);
		}
	}

	/// <summary>Gives the player new tasks when the cooldown is over.</summary>
	public void FillSlots(Player player)
	{
		while (player.Tasks.Slots.Count < SlotCount)
			player.Tasks.Slots.Add(new TaskSlot());
		foreach (var slot in player.Tasks.Slots)
			if (slot.Task == 0 && world.RemainingWait(slot.NextAt, newTaskDelay) == 0)
				FillSlot(player, slot);
	}

	void FillSlot(Player player, TaskSlot slot)
	{
		Task[] availableTasks =
			[.. tasks.Where(t => t.Weight > 0 && CanBeDone(player, t) && player.Tasks.Slots.All(s => s.Task != t.Data.TaskId))];
		var draw = world.Random.NextDouble() * availableTasks.Sum(t => t.Weight);
		var task = availableTasks.FirstOrDefault(t => (draw -= t.Weight) < 0) ?? availableTasks[^1];
		uint[] skills = [.. player.Skills.Keys];
		(slot.Task, slot.Step, slot.Progress, slot.NextAt) = (task.Data.TaskId, 1, 0, 0);
		slot.Skill = task.Data.SpecialTask != 0 && skills.Length > 0 ? skills[world.Random.Next(skills.Length)] : 0;
	}

	/// <summary>
	/// Whether it is possible for the player to complete this task. For example, a task to upgrade skills is impossible if all skills have
	/// reached their highest level.
	/// </summary>
	bool CanBeDone(Player player, Task task)
	{
		var lastStepValue = task.Data.Tasks[^1].Value;
		return task.Type switch
		{
			TaskType.ClubFriendMath => world.Clubs.Of(player) != null,
			TaskType.GetFansLetter => player.Awards.DueLetter != 0 && world.FanLetters.UnopenedCount(player) >= lastStepValue,
			TaskType.ItemUpGrade => world.Catalogues.Skills.UpgradesLeft(player) >= lastStepValue,
			TaskType.EquipUpgrade => player.Stadium > 1 && world.Catalogues.Wear.UpgradesLeft(player) >= lastStepValue,
			_ => true,
		};
	}

	/// <param name="skill">Id of the skill, if one was used</param>
	public void Count(Player player, TaskType type, int count = 1, uint skill = 0)
	{
		if (count <= 0)
			return;

		FillSlots(player);
		foreach (var slot in player.Tasks.Slots)
			if (slot.Task != 0 && tasks[slot.Task - 1].Type == type && (slot.Skill == 0 || slot.Skill == skill))
			{
				slot.Progress += count;
				changed.Add(player.Id);
			}
	}

	/// <summary>Updates the progress of tasks that require several successes in a row, such as wins.</summary>
	public void SetBest(Player player, TaskType type, int value)
	{
		FillSlots(player);
		foreach (var slot in player.Tasks.Slots)
			if (slot.Task != 0 && tasks[slot.Task - 1].Type == type)
				slot.Progress = Math.Max(slot.Progress, value);
	}

	public void CountMatch(Player player, Side side, Side other, bool won)
	{
		var statistics = side.Statistics;
		Count(player, TaskType.InBall, side.Goals);
		Count(player, TaskType.InBallDeadSpace, statistics.CornerGoals);
		Count(player, TaskType.InBallHigh, statistics.HighGoals);
		Count(player, TaskType.FullSpeedBall, statistics.FullSpeedGoals);
		Count(player, TaskType.DefancHdldBall, statistics.Saves);
		Count(player, TaskType.SendEmoj, statistics.Emojis);
		Count(player, TaskType.UseItemCount, statistics.Skills.Count);
		foreach (var skill in statistics.Skills)
			Count(player, TaskType.UseSpecailItem, skill: skill);
		if (!won)
			return;

		Count(player, TaskType.Win);
		SetBest(player, TaskType.WinInRow, player.Matches.WinsInRow);
		if (side.Goals - other.Goals >= 3)
			Count(player, TaskType.BigWin);
		if (statistics.Skills.Count == 0)
			Count(player, TaskType.WinNotUseItem);
		if (statistics.ShotKinds.Count == 1)
			Count(player, statistics.ShotKinds.Single() switch
			{
				ShotKind.Curve => TaskType.WinOnlyCurveBall,
				ShotKind.Drop => TaskType.WinOnlyDropBall,
				_ => TaskType.WinOnlyStraightBall,
			});
	}

	/// <summary>Sends players the changed progress of their tasks, except during a match.</summary>
	public void SendChanges()
	{
		foreach (var id in changed.ToArray())
			if (world.Matches.Of(id) == null && world.Online.TryGetValue(id, out var session) && session.HasLoadedProfile)
				session.Send(PlayerTasks(session.Player));
		changed.Clear();
	}

	public UserTaskInfo PlayerTasks(Player player)
	{
		changed.Remove(player.Id);
		FillSlots(player);
		return new()
		{
			UsesrId = player.Id,
			DailyFirst = !world.DailyCounters(player).ContainsKey(ReplacedCounter),
			TotalEXP = (uint)player.Tasks.Points,
			CompleteTotalCount = player.Tasks.CollectedSteps,
			AllTask =
			{
				player.Tasks.Slots.Select(s => new UserTask
				{
					TaskId = s.Task,
					TaskIndex = s.Step,
					CompleteTask = s.Progress,
					RemainTime = (int)world.RemainingWait(s.NextAt, newTaskDelay),
					ItemId = (int)s.Skill,
				}),
			},
		};
	}

	/// <summary>
	/// Replaces one of the player's tasks, even during the cooldown for a new one. The first replacement of each day is free; others
	/// require a watched video.
	/// </summary>
	/// <param name="slot">The task's position in the list, from 1</param>
	/// <param name="byVideo">Whether to use a watched video and keep the free replacement for later</param>
	public bool Replace(Session session, int slot, bool byVideo)
	{
		var player = session.Player;
		FillSlots(player);
		if (slot < 1 || slot > SlotCount
			|| (byVideo || world.DailyCounters(player).ContainsKey(ReplacedCounter)) && !world.AdOffers.TryPay(session, AdOffers.OtherTask))
			return false;

		if (!byVideo)
			world.DailyCounters(player)[ReplacedCounter] = 1;
		FillSlot(player, player.Tasks.Slots[slot - 1]);
		return true;
	}

	/// <summary>Pays the reward for a completed step of one of the player's tasks.</summary>
	/// <param name="slot">The task's position in the list, from 1</param>
	public bool Collect(Player player, int slot)
	{
		if (slot < 1 || slot > player.Tasks.Slots.Count || player.Tasks.Slots[slot - 1] is not { Task: > 0 } taskSlot)
			return false;

		var steps = tasks[taskSlot.Task - 1].Data.Tasks;
		var step = steps[taskSlot.Step - 1];
		if (taskSlot.Progress < step.Value)
			return false;

		player.Tasks.Points += player.Tasks.CollectedSteps < FirstSteps ? PointsOfFirstSteps : step.TaskPoint;
		player.Tasks.CollectedSteps++;
		world.TargetGames.AddBalls(player, step.GoldBall);
		if (++taskSlot.Step > steps.Count)
			(taskSlot.Task, taskSlot.Step, taskSlot.Progress, taskSlot.Skill, taskSlot.NextAt) = (0, 0, 0, 0, world.Now + newTaskDelay);
		return true;
	}

	/// <summary>
	/// Exchanges a full progress bar of the player's tasks for a free spin of the lucky wheel. Returns false if the bar isn't full.
	/// </summary>
	public bool TradePointsForTurn(Player player)
	{
		if (player.Tasks.Points < barSize)
			return false;

		player.Tasks.Points -= barSize;
		player.ExtraTurns++;
		return true;
	}
}
