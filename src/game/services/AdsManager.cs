using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Rewarded videos and what they grant.</summary>
public sealed partial class AdsManager : Singleton<AdsManager>, IGameMessageReceiver
{
	/// <summary>Kinds of films, as the server counts them.</summary>
	public const uint SkillAdsId = 1, EquipAdsId = 2, MatchWinReward = 3, MatchLoseReward = 4, TicketAdsId = 6, MainAdsId = 7, LackAssetsGem = 12, LackAssetsCoin = 13, TaskAdsId = 14;

	/// <summary>Seconds between two questions for fresh films.</summary>
	const float ResetRequestInterval = 20;

	readonly Dictionary<uint, AdsResetTime> records = [];
	readonly Dictionary<SpecialAdTicketType, int> specialTickets = [];
	bool canCheckResetTime = true;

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

	/// <param name="consumeTimes">it uses up one of the day's films</param>
	public void RequestAdsReward(uint adsId, bool consumeTimes) =>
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
			case GetAdsReward { Count: > 0 } money:
				var coins = money.RewardType == BuyType.Coin;
				RewardFlight.Tell([new(coins ? ECSIndexHelper.Instance.GetCoinGlobalId() : ECSIndexHelper.Instance.GetDiamondGlobalId(), money.Count)]);
				break;
			case GetAdsReward:
				ViewManager.Instance.CloseCircleLoadingWindow();
				break;
			case BagReward bag:
				HubBag.Take(bag);
				break;
			case LoadSpecialAdTickeRecordMsg tickets:
				specialTickets.Clear();
				foreach (var (type, count) in tickets.Types_.Zip(tickets.Counts))
					specialTickets[(SpecialAdTicketType)type] = count;
				break;
			case AdsAllRecords all:
				canCheckResetTime = true;
				records.Clear();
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
