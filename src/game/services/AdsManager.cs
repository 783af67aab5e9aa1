using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Manages rewarded videos, full-screen ads and the rewards for watching videos.</summary>
public sealed partial class AdsManager : Singleton<AdsManager>, IGameMessageReceiver
{
	/// <summary>Types of rewarded videos, with the same numbers as on the server.</summary>
	public const uint SkillAdsId = 1, EquipAdsId = 2, MatchWinReward = 3, MatchLoseReward = 4, TicketAdsId = 6, MainAdsId = 7, LackAssetsGem = 12,
		LackAssetsCoin = 13, TaskAdsId = 14;

	/// <summary>How long to wait before asking the server again whether new rewarded videos are available, in seconds.</summary>
	const float ResetRequestInterval = 20;

	readonly Dictionary<uint, AdsResetTime> records = [];
	readonly Dictionary<SpecialAdTicketType, int> specialTickets = [];
	bool canCheckResetTime = true;

	/// <summary>Returns how many videos of a type the player can still watch, and when they get new ones.</summary>
	public AdsResetTime? GetAdsRecord(uint adsId) => records.GetValueOrDefault(adsId);

	/// <summary>Returns how many videos of a type the player can still watch today.</summary>
	public int GetAdsRemainCount(uint adsId) => records.GetValueOrDefault(adsId)?.RemainCount ?? 0;

	/// <summary>
	/// Returns when the player can watch new videos of a type, in seconds since 1970 (UTC). Returns 0 if the server hasn't sent this time.
	/// </summary>
	public long GetAdsNextResetTime(uint adsId) => records.GetValueOrDefault(adsId)?.NextResetTime ?? 0;

	/// <summary>Returns how many ads the player can skip with special ad tickets of the given type, or -1 if there's no limit.</summary>
	public int SpecialAdTicketCount(SpecialAdTicketType type) => specialTickets.GetValueOrDefault(type);

	public void RequestConsumeSpecialAdTicket(SpecialAdTicketType type)
	{
		if (SpecialAdTicketCount(type) > 0)
			Game.Instance.SendExternalMsg(new ConsumeSpecialAdTicketMsg { Type = (int)type });
	}

	/// <summary>Requests the player's reward for watching a video.</summary>
	public void RequestAdsReward(uint adsId, bool consumeTimes) =>
		Game.Instance.SendExternalMsg(new AdsReward { AdsId = adsId, NotConsumeTimes = !consumeTimes });

	/// <summary>Requests the next reward in the hub's sports bag, which the player opens by watching a video.</summary>
	public void RequestRewardType(int rewardType) => Game.Instance.SendExternalMsg(new BagReward { RewardType = rewardType });

	public void RequestAdsRewardWithParams(uint adsId, int param) => Game.Instance.SendExternalMsg(new AdsReward { AdsId = adsId, Params = param });

	/// <summary>Asks the server for new rewarded videos when the player's waiting time is over.</summary>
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
			Timer.Register(ResetRequestInterval, () => canCheckResetTime = true);
	}

	public void OnMatchEnd()
	{
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgLoadServerConfig }: HandleLoadConfig(); break;
			case AdsReward reward:
				if (records.TryGetValue(reward.AdsId, out var record))
					record.RemainCount = reward.RemainCount;
				break;
			case GetAdsReward { Count: > 0 } reward:
				var currency = reward.RewardType == BuyType.Coin
					? ECSIndexHelper.Instance.GetCoinGlobalId()
					: ECSIndexHelper.Instance.GetDiamondGlobalId();
				RewardFlight.Show([new(currency, reward.Count)]);
				break;
			case GetAdsReward:
				ViewManager.Instance.CloseCircleLoadingWindow();
				break;
			case BagReward bag:
				HubBag.SetReward(bag);
				break;
			case LoadSpecialAdTickeRecordMsg tickets:
				specialTickets.Clear();
				foreach (var (type, count) in tickets.Types_.Zip(tickets.Counts))
					specialTickets[(SpecialAdTicketType)type] = count;
				break;
			case AdsAllRecords allRecords:
				canCheckResetTime = true;
				records.Clear();
				foreach (var adsRecord in allRecords.Records)
					records[adsRecord.AdsId] = new()
					{
						AdsId = adsRecord.AdsId,
						RemainCount = adsRecord.RemainCount,
						NextResetTime = adsRecord.NextResetTime,
						RewardGlobalId = adsRecord.RewardGlobalId
					};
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
