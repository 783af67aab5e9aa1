using System.Globalization;
using System.Text.RegularExpressions;
using Google.Protobuf.Collections;
using Zt4Proto;

namespace Server;

/// <summary>Manages the energy, progress and rewards of the career (single-player mode).</summary>
sealed partial class Careers
{
	const string Section = "PveLevelRecordMsg",
		EnergyVideosCounter = "career energy",
		ContinuesCounter = "career continues",
		UnpaidLevelsCounter = "career owed";

	/// <summary>
	/// The tolerance for the minimum time of a career task, in seconds. The message that starts the level can arrive late, so the measured
	/// time can be too short.
	/// </summary>
	const int MaxDelay = 5;

	const int TasksPerLevel = 5;

	readonly World world;
	readonly int energyLimit, secondsPerPoint, maxVideos, videoCooldown, maxContinues;
	readonly List<List<CareerTask>> levels = [];

	/// <param name="Seconds">The shortest time in which a player can win the career task, in seconds</param>
	sealed record CareerTask(List<Grant> Rewards, double Seconds);

	public Careers(World world)
	{
		this.world = world;
		energyLimit = world.Settings.Int(Section, "daily_energy_max");
		secondsPerPoint = world.Settings.Int(Section, "energy_refresh_interval");
		maxVideos = world.Settings.Int(Section, "ads_recover_energy_max");
		videoCooldown = world.Settings.Int(Section, "ads_recover_interval");
		maxContinues = world.Settings.Int(Section, "remain_ads_count");
		if (world.Settings.Numbers("PveLevelFinishMsg", "seconds") is not [var secondsPerSave, var secondsToFirstGoal, var secondsPerGoal])
			throw new InvalidDataException("settings.csv: PveLevelFinishMsg, seconds must have three values");

		TableRow? last = null;
		foreach (var row in world.Catalogues.Tables.ReadShared("PVE"))
		{
			if (levels is [] or [.., { Count: TasksPerLevel }])
				levels.Add([]);
			var (level, task) = (levels.Count, levels[^1].Count + 1);
			if (row.Int("Base_Num") != level || row.Int("Sub_Num") != task)
				throw row.Fault($"task {level}-{task} must be here, because each level has {TasksPerLevel} tasks");
			var count = CountPattern().Match(row.Text("Param")) is { Success: true } match
				? int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture)
				: 1;
			levels[^1].Add(new(row.CareerGrants("Reward"),
				row.Text("Mode") == "keeping" ? count * secondsPerSave : secondsToFirstGoal + (count - 1) * secondsPerGoal));
			last = row;
		}
		if (last != null && levels[^1].Count < TasksPerLevel)
			throw last.Fault($"level {levels.Count} has only {levels[^1].Count} of {TasksPerLevel} tasks");
	}

	/// <summary>Finds the number of goals or saves that a career task requires.</summary>
	[GeneratedRegex(@"\b(?:goal|save):(\d+)")]
	private static partial Regex CountPattern();

	int Limit(Player player) => energyLimit + player.Career.LimitAdd;

	/// <summary>The clock for measuring how long a player needs, in seconds. Changes of the system clock don't affect it.</summary>
	long MonotonicSeconds => world.Scheduler.MonotonicTime / 1000;

	/// <summary>Adds the career energy that has regenerated since the last call.</summary>
	public void Refresh(Player player)
	{
		var career = player.Career;
		career.EnergyRefillStart = Math.Min(career.EnergyRefillStart, world.Now);
		career.LastVideoAt = Math.Min(career.LastVideoAt, world.Now);
		if (career.Energy >= Limit(player))
			return;

		var regeneratedPoints = (int)Math.Min((world.Now - career.EnergyRefillStart) / secondsPerPoint, Limit(player) - career.Energy);
		career.Energy += regeneratedPoints;
		career.EnergyRefillStart += regeneratedPoints * (long)secondsPerPoint;
	}

	/// <summary>Refunds the career energy if the player started a level but didn't win its first task.</summary>
	public bool RefundUnusedEnergy(Player player)
	{
		var career = player.Career;
		if (career.NextTask != 1)
			return false;

		Refresh(player);
		(career.Level, career.NextTask) = (0, 0);
		if (career.Energy < Limit(player))
			career.Energy++;
		return true;
	}

	public PveLevelRecordMsg Record(Player player)
	{
		Refresh(player);
		var today = world.DailyCounters(player);
		return new()
		{
			BaseNumComplete = player.Career.CompletedLevels,
			SubNumPaid = player.Career.PaidTasks,
			RemainAdsCount = maxContinues - today.GetValueOrDefault(ContinuesCounter),
			Energy = player.Career.Energy,
			EnergyRecoverStartTime = player.Career.EnergyRefillStart,
			AdsRecoverCnt = today.GetValueOrDefault(EnergyVideosCounter),
			LastAdsRecoverTime = player.Career.LastVideoAt,
			EnergyReset = true,
			DailyEnergyMax = energyLimit,
			AdsRecoverEnergyMax = maxVideos,
			EnergyRefreshInterval = secondsPerPoint,
			AdsRecoverInterval = videoCooldown,
			SkilpMatchLoseCount = world.Settings.Int(Section, "skilp_match_lose_count"),
			PowerUp = world.Settings.Int(Section, "power_up"),
		};
	}

	/// <summary>Spends one point of career energy and starts a career level. Returns false if the player has no career energy.</summary>
	public bool StartLevel(Player player)
	{
		Refresh(player);
		var career = player.Career;
		if (career.Energy <= 0)
			return false;

		if (career.Energy == Limit(player))
			career.EnergyRefillStart = world.Now;
		career.Energy--;
		(career.Level, career.NextTask, career.BegunAt) = (0, 1, MonotonicSeconds);
		return true;
	}

	public int GiveEnergyForVideo(Session session)
	{
		var player = session.Player;
		var today = world.DailyCounters(player);
		var taken = today.GetValueOrDefault(EnergyVideosCounter);
		if (taken < maxVideos && world.RemainingWait(player.Career.LastVideoAt + videoCooldown, videoCooldown) == 0
			&& session.TryUseVideo())
		{
			today[EnergyVideosCounter] = ++taken;
			player.Career.LastVideoAt = world.Now;
			player.Career.Energy++;
		}
		return taken;
	}

	/// <summary>Lets the player continue a lost career task after watching a video or using an ad ticket.</summary>
	/// <returns>How many more times the player can watch a video to continue today, or null if the request was refused</returns>
	public int? Continue(Session session)
	{
		var today = world.DailyCounters(session.Player);
		var used = today.GetValueOrDefault(ContinuesCounter);
		if (used >= maxContinues && !session.Videos.HasTicket || !session.TryUseVideo())
			return null;

		if (!session.Videos.UsedTicket)
			today[ContinuesCounter] = used + 1;
		return ContinuesLeft(session.Player);
	}

	public int ContinuesLeft(Player player) => maxContinues - world.DailyCounters(player).GetValueOrDefault(ContinuesCounter);

	/// <summary>
	/// Completes a career task that the player has won, unless the win was impossibly fast. Each task is only rewarded the first time.
	/// </summary>
	public void Finish(Session session, int level, int task)
	{
		var player = session.Player;
		var career = player.Career;
		if (career.NextTask == 0 || task != career.NextTask || level < 1 || level > Math.Min(career.CompletedLevels + 1, levels.Count)
			|| career.Level != 0 && level != career.Level || IsTooFast(career, level, task))
			return;

		(career.Level, career.NextTask) = (level, task + 1);
		world.DailyTasks.Count(player, DailyTaskType.DailyTaskPve);
		if (level > career.CompletedLevels && task == career.PaidTasks + 1)
		{
			career.PaidTasks = task;
			var gifts = world.Gifts.Give(player, levels[level - 1][task - 1].Rewards, "career task");
			// The client adds the coins for each task by itself, and only lists the rewards for the last one. Older clients also know
			// these, except the contents of chests.
			var giftsToShow = session.CanConfirmRewards && task == levels[level - 1].Count ? gifts : gifts.FindAll(static g => g.IsChest);
			if (giftsToShow.Count > 0)
				world.Gifts.Show(session, giftsToShow, "career");
		}
		if (task < levels[level - 1].Count)
			return;

		if (level > career.CompletedLevels)
			(career.CompletedLevels, career.PaidTasks) = (level, 0);
		(career.Level, career.NextTask) = (0, 0);
	}

	/// <summary>
	/// Whether the player has completed a career task faster than possible. Returns false if the level seems to have started in the future,
	/// which happens if the system clock is set back before a server restart.
	/// </summary>
	bool IsTooFast(Career career, int level, int task) =>
		MonotonicSeconds - career.BegunAt is >= 0 and var elapsed && elapsed < ShortestTime(level, task);

	/// <summary>
	/// Returns the shortest possible time from the start of a career level until the given task is completed, in seconds.
	/// </summary>
	int ShortestTime(int level, int task) => Math.Max(0, (int)levels[level - 1].Take(task).Sum(static l => l.Seconds) - MaxDelay);

	/// <summary>Returns the career rewards that an earlier version of the game didn't pay because of its daily limit.</summary>
	public IEnumerable<Grant> UnpaidRewards(Player player, MapField<string, int> last) =>
		levels.Take(player.Career.CompletedLevels).TakeLast(last.GetValueOrDefault(UnpaidLevelsCounter))
			.SelectMany(static tasks => tasks).SelectMany(static task => task.Rewards);
}
