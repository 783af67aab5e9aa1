using Google.Protobuf.Collections;
using Zt4Proto;

namespace Server;

/// <summary>Career games run on the player's machine; here stand only energy, progress and rewards.</summary>
sealed class Careers
{
	const string Topic = "PveLevelRecordMsg", EnergyVideos = "career energy", Continues = "career continues", PaidChapters = "career chapters", Owed = "career owed";

	readonly World world;
	readonly int limit, seconds, mostVideos, videoPause, mostContinues, leastLevel, mostChapters;

	/// <summary>Rewards of each chapter's levels.</summary>
	readonly List<List<List<Grant>>> chapters = [];

	public Careers(World world)
	{
		this.world = world;
		limit = world.Settings.Int(Topic, "daily_energy_max");
		seconds = world.Settings.Int(Topic, "energy_refresh_interval");
		mostVideos = world.Settings.Int(Topic, "ads_recover_energy_max");
		videoPause = world.Settings.Int(Topic, "ads_recover_interval");
		mostContinues = world.Settings.Int(Topic, "remain_ads_count");
		leastLevel = world.Settings.Int("PveLevelFinishMsg", "seconds");
		mostChapters = world.Settings.Int("PveLevelFinishMsg", "chapters");

		foreach (var row in world.Catalogues.Tables.ReadShared("PVE"))
		{
			var (chapter, level) = (row.Int("Base_Num"), row.Int("Sub_Num"));
			if (level == 1)
				chapters.Add([]);
			if (chapter != chapters.Count || level != chapters[^1].Count + 1)
				throw row.Fault($"level {chapter}-{level} is out of place");
			chapters[^1].Add(row.LevelGrants("Reward"));
		}
	}

	int Limit(Player player) => limit + player.Career.LimitAdd;

	bool HavePassed(int seconds, long since) => world.Left(since + seconds, seconds) == 0;

	/// <summary>Adds the points that are due and moves the start on by whole periods.</summary>
	public void Refresh(Player player)
	{
		var career = player.Career;
		(career.EnergyAt, career.VideoAt) = (Math.Min(career.EnergyAt, world.Now), Math.Min(career.VideoAt, world.Now));
		if (career.Energy >= Limit(player))
			return;

		var due = (int)Math.Min((world.Now - career.EnergyAt) / seconds, Limit(player) - career.Energy);
		career.Energy += due;
		career.EnergyAt += due * (long)seconds;
	}

	/// <summary>
	/// Gives back the point for a level in which nothing was won: the player left it, or his link broke, or it began by itself
	/// after the one before.
	/// </summary>
	public bool GiveBack(Player player)
	{
		var career = player.Career;
		if (career.NextLevel != 1)
			return false;

		Refresh(player);
		(career.Chapter, career.NextLevel) = (0, 0);
		if (career.Energy < Limit(player))
			career.Energy++;
		return true;
	}

	public PveLevelRecordMsg Record(Player player)
	{
		Refresh(player);
		var today = world.Today(player);
		return new()
		{
			BaseNumComplete = player.Career.Chapters,
			SubNumPaid = player.Career.PaidLevels,
			RemainAdsCount = mostContinues - today.GetValueOrDefault(Continues),
			Energy = player.Career.Energy,
			EnergyRecoverStartTime = player.Career.EnergyAt,
			AdsRecoverCnt = today.GetValueOrDefault(EnergyVideos),
			LastAdsRecoverTime = player.Career.VideoAt,
			EnergyReset = true,
			DailyEnergyMax = limit,
			AdsRecoverEnergyMax = mostVideos,
			EnergyRefreshInterval = seconds,
			AdsRecoverInterval = videoPause,
			SkilpMatchLoseCount = world.Settings.Int(Topic, "skilp_match_lose_count"),
			PowerUp = world.Settings.Int(Topic, "power_up"),
		};
	}

	/// <summary>A point of energy opens a chapter at its first level.</summary>
	public bool Begin(Player player)
	{
		Refresh(player);
		var career = player.Career;
		if (career.Energy <= 0)
			return false;

		if (career.Energy == Limit(player))
			career.EnergyAt = world.Now;
		career.Energy--;
		(career.Chapter, career.NextLevel, career.BegunAt) = (0, 1, world.Now);
		return true;
	}

	public int TakeVideo(Session session)
	{
		var player = session.Player;
		var today = world.Today(player);
		var taken = today.GetValueOrDefault(EnergyVideos);
		if (taken < mostVideos && HavePassed(videoPause, player.Career.VideoAt) && session.HasWatched())
		{
			today[EnergyVideos] = ++taken;
			player.Career.VideoAt = world.Now;
			player.Career.Energy++;
		}
		return taken;
	}

	/// <summary>A lost level may go on after a video, so many times a day, or for a ticket.</summary>
	/// <returns>How often it still may today; null after a refusal.</returns>
	public int? Continue(Session session)
	{
		var today = world.Today(session.Player);
		var used = today.GetValueOrDefault(Continues);
		if (used >= mostContinues && !session.Videos.HasTicket || !session.HasWatched())
			return null;

		if (!session.Videos.WasTicket)
			today[Continues] = used + 1;
		return ContinuesLeft(session.Player);
	}

	public int ContinuesLeft(Player player) => mostContinues - world.Today(player).GetValueOrDefault(Continues);

	/// <summary>
	/// Only the levels of the furthest chapter pay, in their order and each once. Nobody can have won several in no time; but two may
	/// come close together, when one was left out for a film or the line has held the first up.
	/// </summary>
	public void Finish(Session session, int chapter, int level)
	{
		var player = session.Player;
		var career = player.Career;
		if (career.NextLevel == 0 || level != career.NextLevel || chapter < 1 || chapter > Math.Min(career.Chapters + 1, chapters.Count)
			|| career.Chapter != 0 && chapter != career.Chapter || !HavePassed((level - 1) * leastLevel, career.BegunAt))
			return;

		(career.Chapter, career.NextLevel) = (chapter, level + 1);
		world.DailyTasks.Count(player, DailyTaskType.DailyTaskPve);
		if (chapter > career.Chapters && level == career.PaidLevels + 1 && IsPaidToday(player))
		{
			career.PaidLevels = level;
			// The game knows the prizes from its table, but not what lies in a chest.
			var chests = world.Gifts.Give(player, chapters[chapter - 1][level - 1], "career level").Where(static g => g.IsChest).Select(static g => g.AsPackage()).ToArray();
			if (chests.Length > 0)
				session.Send(new GainRewardMsg { GainType = "career", Rewards = { chests } });
		}
		if (level < chapters[chapter - 1].Count)
			return;

		if (chapter > career.Chapters)
		{
			if (career.PaidLevels == 0)
				Count(player, Owed);
			(career.Chapters, career.PaidLevels) = (chapter, 0);
		}
		(career.Chapter, career.NextLevel) = (0, 0);
	}

	void Count(Player player, string what)
	{
		var today = world.Today(player);
		today[what] = today.GetValueOrDefault(what) + 1;
	}

	/// <summary>A chapter that has begun to pay goes on to do so.</summary>
	bool IsPaidToday(Player player)
	{
		if (player.Career.PaidLevels > 0)
			return true;
		if (world.Today(player).GetValueOrDefault(PaidChapters) >= mostChapters)
			return false;

		Count(player, PaidChapters);
		return true;
	}

	/// <summary>Prizes of chapters that were too many for one day: those of the first of them count for the new one, and the rest waits on.</summary>
	/// <param name="last">the counts of his last day</param>
	public IEnumerable<Grant> Leftovers(Player player, MapField<string, int> last)
	{
		var owed = Math.Min(last.GetValueOrDefault(Owed), player.Career.Chapters);
		var paid = Math.Min(owed, mostChapters);
		if (owed > 0)
			(player.Today.Counts[PaidChapters], player.Today.Counts[Owed]) = (paid, owed - paid);
		return chapters.Skip(player.Career.Chapters - owed).Take(paid).SelectMany(static levels => levels).SelectMany(static grants => grants);
	}
}
