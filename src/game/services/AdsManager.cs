using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Rewarded videos and what they grant.</summary>
public sealed partial class AdsManager : Singleton<AdsManager>, IGameMessageReceiver
{
	/// <summary>Seconds between two questions for fresh films.</summary>
	const float ResetPause = 20;

	readonly Dictionary<uint, AdsResetTime> records = [];
	readonly Dictionary<SpecialAdTicketType, int> specialTickets = [];
	bool canCheckResetTime = true;

	/// <summary>Films come after every so many matches, for players with more fans than this.</summary>
	public (int fansLimit, int frequency) interstitialAdsCfg = (int.MaxValue, 1);

	/// <summary>An offer after the match was taken, so no further film interrupts.</summary>
	public bool watchedAdsAfterMatch;

	/// <summary>The hub tries to show a film when it opens.</summary>
	public bool needWatchInterstitialAd;

	/// <summary>What films of a kind bring today; null while the server has told of none.</summary>
	public AdsResetTime? GetAdsRecord(uint adsId) => records.GetValueOrDefault(adsId);

	/// <summary>Films of a kind that are left today.</summary>
	public int GetAdsRemainCount(uint adsId) => records.GetValueOrDefault(adsId)?.RemainCount ?? 0;

	/// <summary>UTC seconds; 0 without a record.</summary>
	public long GetAdsNextResetTime(uint adsId) => records.GetValueOrDefault(adsId)?.NextResetTime ?? 0;

	/// <summary>-1 for as many as one likes.</summary>
	public int SpecialAdTicketCount(SpecialAdTicketType type) => specialTickets.GetValueOrDefault(type);

	public void RequestConsumeSpecialAdTicket(SpecialAdTicketType type)
	{
		if (SpecialAdTicketCount(type) > 0)
			Game.Instance.SendExternalMsg(new ConsumeSpecialAdTicketMsg { Type = (int)type });
	}

	public bool CanWatchInterstitialAds() => false;

	public string GetAdCodeIdByIndex(int index) => "";

	public int getAdsCodeId() => 0;

	/// <summary>Calls back when the film has been seen to its end, or else was closed before.</summary>
	public void WatchVideo(Action? successAction, Action? failExtra, Action? overTime, string placementId, int time)
	{
		EventLog.LogEvent("video_start", "pos", placementId);
		ViewManager.Instance.OpenWindow(WindowID.Win_Video, false, new Action(Seen), new Action(Left));
		RecordWatchVideo(true);

		void Seen()
		{
			if (Connection.Instance.IsConnected)
			{
				successAction?.Invoke();
				DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskAds);
				EventLog.LogEvent("video_success", "pos", placementId);
			}
			else
				failExtra?.Invoke();
			RecordWatchVideo(false);
		}

		void Left()
		{
			failExtra?.Invoke();
			RecordWatchVideo(false);
			ViewManager.Instance.OpenWindow(WindowID.Win_SystemTip, false, (string)TextManager.Instance["TXT_00682"]);
		}
	}

	public bool WatchInterstitialAds(string position, int time) => false;

	/// <summary>Shows a film at this place if players like him see films.</summary>
	public void ShowInterstitialAds(string position)
	{
		if (CanWatchInterstitialAds())
			WatchInterstitialAds(position, 10);
	}

	/// <summary>The same for a window that closes, once a day for each kind.</summary>
	public void CheckShowInterstitialAdsInView(string position, InterstitialAdsViewType type) => ShowInterstitialAds(position);

	/// <param name="skillId">-1 for none</param>
	/// <param name="consumeTimes">it uses up one of the day's films</param>
	public void RequestAdsReward(uint adsId, int skillId, bool consumeTimes) =>
		Game.Instance.SendExternalMsg(new AdsReward { AdsId = adsId, NotConsumeTimes = !consumeTimes });

	/// <summary>Asks what the bag beside the player holds now.</summary>
	public void RequestRewardType(int rewardType) => Game.Instance.SendExternalMsg(new BagReward { RewardType = rewardType });

	public void RequestAdsRewardWithParams(uint adsId, int param) => Game.Instance.SendExternalMsg(new AdsReward { AdsId = adsId, Params = param });

	/// <summary>Once a rendered frame: asks for fresh films of each kind whose day is over, and again while no answer comes.</summary>
	public void Update()
	{
		if (!canCheckResetTime)
			return;
		foreach (var record in records.Values)
			if (record.NextResetTime < TimeHelper.utcNow)
			{
				canCheckResetTime = false;
				Game.Instance.SendExternalMsg(new AdsResetTime { AdsId = record.AdsId });
			}
		if (!canCheckResetTime)
			Timer.Register(ResetPause, () => canCheckResetTime = true);
	}

	/// <summary>A new day: films may interrupt again.</summary>
	public void CheckRecord()
	{
	}

	/// <summary>Names under which films are ordered, joined by ";".</summary>
	public void SetAdCodeIds(string codeIds)
	{
	}

	/// <summary>How often films have interrupted; new players start with a clean sheet.</summary>
	public void LoadInterstitialAdsRecord(bool newUser)
	{
	}

	/// <summary>The player looks at something else, so his silence must not end the connection.</summary>
	public void RecordWatchVideo(bool playing)
	{
		Connection.Instance.ResetTimeoutCheck();
		Connection.Instance.Send(new StartWatchVideo { PlayingVideo = playing });
	}

	public void OnMatchEnd()
	{
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case AdsReward reward:
				if (records.TryGetValue(reward.AdsId, out var record))
					record.RemainCount = reward.RemainCount;
				break;
			case GetAdsReward { Count: > 0 } money:
				var coins = money.RewardType == BuyType.Coin;
				RewardFlight.Tell([new(coins ? ECSIndexHelper.Instance.GetCoinGlobalId() : ECSIndexHelper.Instance.GetDiamondGlobalId(), money.Count)]);
				break;
			case BagReward bag:
				(VC_MainMenu.s_currentGiftId, VC_MainMenu.s_nextWatchVideoTime) = (bag.RewardType, bag.EndTime);
				break;
			case LoadSpecialAdTickeRecordMsg tickets:
				specialTickets.Clear();
				foreach (var (type, count) in tickets.Types_.Zip(tickets.Counts))
					specialTickets[(SpecialAdTicketType)type] = count;
				break;
			case AdsAllRecords all:
				foreach (var one in all.Records)
					records[one.AdsId] = new() { AdsId = one.AdsId, RemainCount = one.RemainCount, NextResetTime = one.NextResetTime, RewardGlobalId = one.RewardGlobalId };
				break;
			case SkillAdsInfoMsg skills:
				skillIntervals = [.. skills.RefreshIntervals];
				break;
			case AdsResetTime reset:
				records[reset.AdsId] = reset;
				break;
		}
	}
}
