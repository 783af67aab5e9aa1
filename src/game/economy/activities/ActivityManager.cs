using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Events that run for a time: the free tickets of noon and evening, bonuses for watching a film, and the winning streak.</summary>
public sealed class ActivityManager : Singleton<ActivityManager>, IGameMessageReceiver
{
	const int Noon = 1, Evening = 2;
	const int SecondsOfHour = 3600, SecondsOfDay = 24 * SecondsOfHour;

	/// <summary>The streak's last reward was taken: its window has shown it already.</summary>
	public bool IsStreakCompleteRewardRequest { get; set; }

	// Free tickets

	/// <summary>Null until the server has told.</summary>
	public DailyEnergyInit? DailyEnergyData { get; private set; }

	public DailyEnergyItem? Am_Item { get; private set; }

	public DailyEnergyItem? Pm_Item { get; private set; }

	static float HourOf(long now) => now % SecondsOfDay / (float)SecondsOfHour;

	public static bool IsOpen(DailyEnergyItem item) => HourOf(TimeHelper.Now) is var hour && item.StartTime < hour && hour < item.EndTime;

	/// <summary>The server says when the player's day ends; that it has ended it says only at its own midnight.</summary>
	bool IsNewDay => DailyEnergyData?.RefreshTime is > 0 and var end && end <= TimeHelper.utcNow;

	/// <summary>Claimed today. Once the evening's are claimed or over, those of noon are tomorrow's.</summary>
	public bool IsClaimed(DailyEnergyItem item) => item.IsGetted && !IsNewDay
		&& !(item.Id == Noon && Pm_Item is { } evening && (evening.IsGetted || evening.EndTime <= HourOf(TimeHelper.Now)));

	public bool HaveEnergyCanGet() => DailyEnergyData?.AllData.Any(i => !IsClaimed(i) && IsOpen(i)) == true;

	public long GetNextAmEnergyOpenTime() => GetNextEnergyOpenTime(Am_Item);

	public long GetNextPmEnergyOpenTime() => GetNextEnergyOpenTime(Pm_Item);

	/// <summary>Seconds, by the player's own clock.</summary>
	public long GetNextEnergyOpenTime(DailyEnergyItem? item)
	{
		if (item == null)
			return 0;
		var ofDay = TimeHelper.Now % SecondsOfDay;
		var wait = item.StartTime * SecondsOfHour - ofDay;
		return wait < 0 ? wait + SecondsOfDay : wait;
	}

	// Bonuses for watching a film

	static readonly string[] bonusIcons = ["coin", "diamond", "icon_points", "Icon_Trophy01", "icon_totalstats"];

	/// <summary>What watching a film can bring; null until the server has told.</summary>
	public RandAdsConfig? RandomAdsConfig { get; private set; }

	/// <summary>The bonus that runs now, and the UTC second of its end.</summary>
	public int CurrentRandomAdsId { get; private set; }

	public long DurationEndTime { get; private set; }

	/// <summary>What the next film brings; 0 for nothing.</summary>
	public int NextRandomAdsId { get; private set; }

	/// <summary>Of the bonuses the one that raises all attributes for a while.</summary>
	public const int AttributesBonusId = 5;

	/// <summary>What the running bonus adds to each attribute; 0 while there is none.</summary>
	public int AttributesBonus => DurationEndTime > TimeHelper.utcNow && CurrentRandomAdsId == AttributesBonusId ? GetRandomAdsItem(AttributesBonusId)?.Count ?? 0 : 0;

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

	/// <summary>What the player was shown last: the next count begins there.</summary>
	public int LastWinninngStreakCount { get; set; }

	/// <summary>It was ended and its reward taken; the next one has not begun.</summary>
	public bool IsStreakComplete => winningStreakRecordMsg.Complete;

	/// <param name="cont">false takes the reward and ends the streak</param>
	public void ReqeustChanllegeSelect(bool cont) => Game.Instance.SendExternalMsg(new WinningStreakChallengeMsg { ContinueChanllenge = cont });

	/// <param name="ads">a film was seen; else it costs coins</param>
	public void ReqeustFailContinue(bool cont, bool ads) => Game.Instance.SendExternalMsg(new WinningStreakFailContinueMsg { ContinueChanllenge = cont, ContinueType = ads ? 0 : 1 });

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
			// What was on its way does not come any more, and the next reward is another one.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnectShutdown }:
				IsStreakCompleteRewardRequest = false;
				break;
			case DailyEnergyInit slots:
				DailyEnergyData = slots;
				Am_Item = slots.AllData.LastOrDefault(i => i.Id == Noon) ?? Am_Item;
				Pm_Item = slots.AllData.LastOrDefault(i => i.Id == Evening) ?? Pm_Item;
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
			case WinningStreakUpdateMsg news:
				(streak.Lose, streak.WinningStreakCnt, streak.TopWinningStreakCnt) = (news.Lose, news.WinningStreakCnt, news.TopWinningStreakCnt);
				break;
		}
	}
}
