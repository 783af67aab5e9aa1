using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the state of temporary events, such as free energy, rewards for watching videos, and the winning streak.</summary>
public sealed class ActivityManager : Singleton<ActivityManager>, IGameMessageReceiver
{
	const int NoonSlotId = 1, EveningSlotId = 2;
	const int SecondsOfHour = 3600, SecondsOfDay = 24 * SecondsOfHour;

	/// <summary>
	/// Whether a window is already showing the reward for a complete winning streak. If so, the reward isn't shown again when the server
	/// sends it.
	/// </summary>
	public bool IsStreakCompleteRewardRequest { get; set; }

	// Free energy

	/// <summary>The times of day at which players can collect free energy, and how much they get.</summary>
	public DailyEnergyInit? DailyEnergyData { get; private set; }

	public DailyEnergyItem? Am_Item { get; private set; }

	public DailyEnergyItem? Pm_Item { get; private set; }

	static float HourOf(long now) => now % SecondsOfDay / (float)SecondsOfHour;

	public static bool IsOpen(DailyEnergyItem item) => HourOf(TimeHelper.Now) is var hour && item.StartTime < hour && hour < item.EndTime;

	/// <summary>Whether a new day has started, which makes the free energy available again.</summary>
	bool IsNewDay => DailyEnergyData?.RefreshTime is > 0 and var end && end <= TimeHelper.utcNow;

	/// <summary>
	/// Returns whether the player has already collected this free energy today. After the evening energy was collected or has expired,
	/// returns false for the noon energy. The player then sees a countdown to the next noon energy instead of "Claimed".
	/// </summary>
	public bool IsClaimed(DailyEnergyItem item) => item.IsGetted && !IsNewDay
		&& !(item.Id == NoonSlotId && Pm_Item is { } evening && (evening.IsGetted || evening.EndTime <= HourOf(TimeHelper.Now)));

	public bool HaveEnergyCanGet() => DailyEnergyData?.AllData.Any(i => !IsClaimed(i) && IsOpen(i)) == true;

	public long GetNextAmEnergyOpenTime() => GetNextEnergyOpenTime(Am_Item);

	public long GetNextPmEnergyOpenTime() => GetNextEnergyOpenTime(Pm_Item);

	/// <summary>Returns the time until the player can collect the given free energy, in seconds.</summary>
	public long GetNextEnergyOpenTime(DailyEnergyItem? item)
	{
		if (item == null)
			return 0;
		var secondOfDay = TimeHelper.Now % SecondsOfDay;
		var secondsUntilStart = item.StartTime * SecondsOfHour - secondOfDay;
		return secondsUntilStart < 0 ? secondsUntilStart + SecondsOfDay : secondsUntilStart;
	}

	// Bonuses for watching videos

	static readonly string[] bonusIcons = ["coin", "diamond", "icon_points", "Icon_Trophy01", "icon_totalstats"];

	/// <summary>The rewards that players can get for watching a video. Null until the server sends them.</summary>
	public RandAdsConfig? RandomAdsConfig { get; private set; }

	/// <summary>The id of the last reward that the player got for watching a video.</summary>
	public int CurrentRandomAdsId { get; private set; }

	public long DurationEndTime { get; private set; }

	/// <summary>The id of the reward for watching the next video, or 0 if there is none.</summary>
	public int NextRandomAdsId { get; private set; }

	/// <summary>The id of the video reward that temporarily improves all attributes of the player.</summary>
	public const int AttributesBonusId = 5;

	/// <summary>How much the reward for watching a video currently improves each attribute of the player.</summary>
	public int AttributesBonus =>
		DurationEndTime > TimeHelper.utcNow && CurrentRandomAdsId == AttributesBonusId ? GetRandomAdsItem(AttributesBonusId)?.Count ?? 0 : 0;

	public RandAdsItem? GetRandomAdsItem(int id) => RandomAdsConfig?.Items.FirstOrDefault(i => i.Id == id);

	public Sprite? GetRandomAdsRewardImage(int id)
	{
		if (bonusIcons.ElementAtOrDefault(id - 1) is { } icon)
			return ResourceManager.Instance.Load<Sprite>("UI/Common/" + icon);
		Log.Error($"random ads reward id: {id} error");
		return null;
	}

	// Winning streak

	bool isFirstEnter = true;

	public WinningStreakConfigMsg winningStreakConfigMsg { get; private set; } = new();

	public WinningStreakRecordMsg winningStreakRecordMsg { get; private set; } = new();

	public bool enableWinningStreak { get; set; }

	/// <summary>
	/// The number of wins in the winning streak when the hub last showed it. If the number has changed since then, the hub animates it.
	/// </summary>
	public int LastWinninngStreakCount { get; set; }

	/// <summary>Whether the player's winning streak has ended with a reward. The next streak can only start after a cooldown.</summary>
	public bool IsStreakComplete => winningStreakRecordMsg.Complete;

	/// <summary>Tells the server whether the player continues their winning streak or ends it to collect the reward.</summary>
	public void ReqeustChanllegeSelect(bool cont) => Game.Instance.SendExternalMsg(new WinningStreakChallengeMsg { ContinueChanllenge = cont });

	/// <summary>Tells the server whether the player wants to continue their winning streak after losing a match.</summary>
	/// <param name="ads">True if the player has watched a video to continue their streak, false if they pay with coins</param>
	public void ReqeustFailContinue(bool cont, bool ads) =>
		Game.Instance.SendExternalMsg(new WinningStreakFailContinueMsg { ContinueChanllenge = cont, ContinueType = ads ? 0 : 1 });

	void UpdateStreak(WinningStreakRecordMsg record)
	{
		winningStreakRecordMsg = record;
		if (!isFirstEnter)
			return;
		isFirstEnter = false;
		LastWinninngStreakCount = record.Lose ? 0 : record.WinningStreakCnt;
	}

	public void ReciveMessage(IMessage message)
	{
		var streak = winningStreakRecordMsg;
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgLoadServerConfig }:
				enableWinningStreak = Application.TryGetConfigValue<bool>("enable_winning_streak", out var on) && on;
				break;
			// Stop waiting for the winning-streak reward, because the server doesn't send it after a disconnect.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnectShutdown }:
				IsStreakCompleteRewardRequest = false;
				break;
			case DailyEnergyInit slots:
				DailyEnergyData = slots;
				Am_Item = slots.AllData.LastOrDefault(i => i.Id == NoonSlotId) ?? Am_Item;
				Pm_Item = slots.AllData.LastOrDefault(i => i.Id == EveningSlotId) ?? Pm_Item;
				break;
			case RandAdsConfig config:
				RandomAdsConfig = config;
				break;
			case GetNextRandAds next:
				NextRandomAdsId = next.Id;
				break;
			case StartAdsAddition bonus:
				(NextRandomAdsId, CurrentRandomAdsId, DurationEndTime) = (0, bonus.Id, bonus.EndTime);
				break;
			case WinningStreakConfigMsg config:
				winningStreakConfigMsg = config;
				break;
			case WinningStreakRecordMsg record:
				UpdateStreak(record);
				break;
			case WinningStreakChallengeMsg answer:
				(streak.SelectProgress, streak.Complete, streak.MedalEndTime) = (answer.SelectProgress, answer.Complete, answer.MedalEndTime);
				break;
			case WinningStreakFailContinueMsg answer:
				(streak.Lose, streak.WinningStreakCnt) = (answer.Lose, answer.WinningStreakCnt);
				break;
			case WinningStreakUpdateMsg update:
				(streak.Lose, streak.WinningStreakCnt, streak.TopWinningStreakCnt) =
					(update.Lose, update.WinningStreakCnt, update.TopWinningStreakCnt);
				break;
		}
		if (message is WinningStreakRecordMsg or WinningStreakFailContinueMsg or WinningStreakUpdateMsg && !winningStreakRecordMsg.Lose)
			WinningStreak.SetOfferSeen(false);
	}
}
