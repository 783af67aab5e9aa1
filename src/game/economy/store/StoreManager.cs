using System.Numerics;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Keeps track of the store's offers and the player's purchases.</summary>
public sealed class StoreManager : Singleton<StoreManager>, IGameMessageReceiver
{
	/// <summary>The ids of the chests that the tutorial recommends to the player.</summary>
	public const uint NewUserGuideChest = 31101, EquipGuideChest = 30201, FaceGuideChest = 30801, BigContentGuideChest = 30301;

	const string Chest_Guide_Config_Path = "DataDesign/Store_ChestTutorial";

	const uint FirstDailyPack = 20000, LastDailyPack = 20999;

	/// <summary>Festival packs that have a banner in the hub.</summary>
	static readonly HashSet<string> bannerPacks =
	[
		"TXT_Suite_Knight", "TXT_Minotaur", "TXT_White_pawns", "TXT_CupA_2020", "TXT_West_Gunner", "TXT_Moon_Rabbit", "TXT_Pumpkin_Freak",
		"TXT_Christmas_set", "TXT_Tiger_set", "TXT_Plague_set", "TXT_Space_set", "TXT_Goblins_set", "TXT_cup_b_set", "TXT_Christmas2022_set",
		"TXT_Rabbit2022_set", "TXT_Springsuit_set", "TXT_QV_1.102_set", "TXT_summer_set", "TXT_Autumn_set", "TXT_explorer_set",
		"TXT_Gingerbread_set", "TXT_long_set", "TXT_mushroom_set",
	];

	readonly List<ChestGuideItem> ChestGuideItems = [];

	public List<Zt4Proto.Skill> itemDatas { get; private set; } = [];

	public void UpdateSkillList() =>
		itemDatas = [.. SkillManager.Instance.GetSkillConfigs().OrderByDescending(static s => s.SkillData.StadiumLv)];

	public DailyStore dailyStoreData { get; private set; } = new();
	public ChestStoreMsg chestStoreData { get; private set; } = new();
	public ItemStoreMsg itemStoreData { get; private set; } = new();
	public CoinStoreMsg coinStoreData { get; private set; } = new();
	public StoreGemMsg gemStoreData { get; private set; } = new();

	/// <summary>The pack of the week.</summary>
	public ActivityStoreMsg activityStoreData { get; private set; } = new();

	/// <summary>The store's discounted offers of the day.</summary>
	public DiscountStoreMsg? discountStoreData { get; private set; }

	public OpenStartPack? StartPackData { get; private set; }

	public RefreshDailyPack? DailyPack { get; private set; }

	public HatPackGetRecord? HatpackRecord { get; private set; }

	/// <summary>How many free chests the player has opened today and can still open.</summary>
	public FreeChestInfoMsg? ChestFreeInfo { get; private set; }

	/// <summary>The current festival packs.</summary>
	public RefreshActivityPack AS_Cycle_packPData { get; private set; } = new();

	/// <summary>The number of free chests per day.</summary>
	public int FreeChestGotLimit => 5;

	/// <summary>Whether the player has ever made a purchase with real money.</summary>
	public bool HaveRecharge { get; private set; }

	/// <summary>Whether the player has collected the store's offer that removes ads from the game.</summary>
	public bool removeadschoice { get; private set; }

	/// <summary>Whether the store still shows the offer that removes ads from the game.</summary>
	public bool CanTakeNoAdsCard => !removeadschoice && Partners.Instance.Ads != null;

	/// <summary>
	/// Until when all price buttons ignore clicks, in seconds of real time since the start. The player may still be clicking after a
	/// purchase.
	/// </summary>
	public float PurchasesPausedUntil { get; set; }

	/// <summary>Where the pointer was at the last purchase, in pixels.</summary>
	public Vector2 PurchasePosition { get; set; }

	/// <summary>The chest that the store currently recommends to the player.</summary>
	public ChestGuideItem GuidingChestItem { get; set; }

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case InitStoreMsg all:
				LoadOffers(all);
				break;
			case GemOrCoinDealMsg deal:
				foreach (var pack in gemStoreData.GemPacks)
					if (pack.Id == deal.Packid)
						pack.Doubled = false;
				break;
			case DiscountStoreMsg discounts: discountStoreData = discounts; break;
			case DailyStore daily: dailyStoreData = daily; break;
			case BuyEquip { IsSucceed: true } bought: AddEquipmentPurchase(bought.Id); break;
			case ActivityStoreMsg bags: activityStoreData = bags; break;
			case NewGiftPackageMsg { Success: true } bought: AddPackPurchase(bought.PackageId); break;
			case OpenStartPack start: StartPackData = start; break;
			// The second stadium unlocks the starter pack.
			case LoadStadiumsMsg when DataCenter.Instance is { HasNewStadium: true, AnnouncedStadium: 1 }:
				Game.Instance.SendExternalMsg(new OpenStartPack());
				break;
			case RefreshDailyPack packs: DailyPack = packs; break;
			case RefreshActivityPack festival: AS_Cycle_packPData = festival; break;
			// The player may have switched accounts, and the server only sends these values if they are true, so reset them at every login.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgGameServerConnectSucess }: HaveRecharge = removeadschoice = false; break;
			case FirstRechargeMsg first: HaveRecharge = first.Sucess; break;
			case RemoveAdsReward card: removeadschoice = card.Removeadscard; break;
			case HatPackGetRecord record: HatpackRecord = record; break;
			case GetHatPack { IsSuccessed: true } hat:
				AddPackPurchase(hat.Hatpack.PackageId);
				HatpackRecord?.Ishaveget = true;
				break;
			case FreeChestInfoMsg info: ChestFreeInfo = info; break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyPlayerDateChanged } changed
				when changed.Get<List<PLAYER_DATA>>("propties")?.Contains(PLAYER_DATA.PpDiamond) == true:
				CheckChestGuide();
				break;
		}
	}

	void LoadOffers(InitStoreMsg all)
	{
		(dailyStoreData, AS_Cycle_packPData) = (all.DailyStore ?? new(), all.ActivityStore ?? new());
		(chestStoreData, itemStoreData, coinStoreData) = (all.ChestStoreMsg ?? new(), all.ItemStoreMsg ?? new(), all.CoinStoreMsg ?? new());
		(gemStoreData, discountStoreData) = (all.StoreGemMsg ?? new(), all.StoreDiscountMsg);
		Game.Instance.SendExternalMsg(new OpenStartPack());
	}

	/// <summary>Counts the player's purchases of one of today's equipment offers, because each purchase increases the price.</summary>
	void AddEquipmentPurchase(uint id)
	{
		if (dailyStoreData.Equip is not { } offers)
			return;
		if (id == offers.CommonEquipId)
			offers.CommonShopedCount++;
		else if (id == offers.RareEquipId)
			offers.RareShopedCount++;
		else if (id == offers.EpicEquipId)
			offers.EpicShopedCount++;
	}

	void AddPackPurchase(uint packId)
	{
		if (StartPackData?.NewPack is { } start && start.Packid == packId)
			start.BoughtCount++;
		else if (packId is >= FirstDailyPack and <= LastDailyPack)
			foreach (var pack in DailyPack?.DailyPack.Where(p => p.Packid == packId) ?? [])
				pack.BoughtCount = 1;
		else
			foreach (var pack in AS_Cycle_packPData.ActivityPacks.Where(p => p.ActivityId == packId))
				pack.BoughtCount++;
	}

	/// <summary>Buys a bundle with several uses of a skill. Does nothing if the player can't afford it.</summary>
	public void BuyItem(Zt4Proto.Skill skill, int count)
	{
		if (SkillManager.Instance.CanBuyItem(skill.SkillId))
			Game.Instance.SendExternalMsg(new ISShopItemMsg { ItemId = skill.SkillId, Count = count });
	}

	/// <summary>The price of a chest in coins, which depends on the best stadium that the player has unlocked.</summary>
	public int? CoinPrice => chestStoreData.ChestCoinPriceData.FirstOrDefault(static p => p.Lv == DataCenter.Instance.UnlockedMaxStaNum)?.Price;

	/// <summary>Returns the names of the packs that the hub can offer to the player.</summary>
	public List<string> GetActivityPacks()
	{
		List<string> packs = [];
		if (DataCenter.Instance.UnlockedMaxStaNum < 2 || !PayManager.Instance.CanPay)
			return packs;
		if (StartPackData is { Sucess: true, NewPack: { BoughtCount: 0, PackName: Texts.HatTrickPack } start } && start.EndTime > TimeHelper.utcNow)
			packs.Add("hat pack");
		if (AS_Cycle_packPData.ActivityPacks.FirstOrDefault() is { BoughtCount: 0 } festival && festival.ActivityPack_.FirstOrDefault() is { } bag
			&& bag.EndTime > TimeHelper.utcNow && bannerPacks.Contains(bag.PackName))
			packs.Add("knight pack");
		return packs;
	}

	// Chest tutorial

	/// <summary>Loads the list of chests that the store recommends to the player.</summary>
	public void GetChestStoreGuideConfig()
	{
		ChestGuideItems.Clear();
		foreach (var row in ReadExcel.Rows(Chest_Guide_Config_Path))
			ChestGuideItems.Add(new(row.Int("diamonds"), row.Int("chest"), false));
		UpdateChestGuideRecord();
	}

	public void UpdateChestGuideRecord()
	{
		var completedStep = Archive.GetChestGuidedStep();
		for (var i = 0; i < ChestGuideItems.Count; i++)
			ChestGuideItems[i] = ChestGuideItems[i] with { isGuided = completedStep >= ChestGuideItems[i].diamondCount };
	}

	/// <summary>Returns whether a chest costs no coins or diamonds. The player may still have to watch a video to open it.</summary>
	public bool IsFree(uint chestLvId) => chestLvId switch
	{
		NewUserGuideChest => true,
		FaceGuideChest => ChestFreeInfo?.WearChestFreeTimes > 0,
		EquipGuideChest => ChestFreeInfo?.SuperEquipChestFreeTimes > 0,
		_ => false,
	};

	/// <summary>Recommends the best chest that the player can afford, unless this chest or a better one was recommended before.</summary>
	public void CheckChestGuide()
	{
		var diamonds = DataCenter.Instance.MyPlayerMsg?.BasicData.Diamond ?? 0;
		for (var i = ChestGuideItems.Count - 1; i >= 0 && !ChestGuideItems[i].isGuided; i--)
			if (diamonds > ChestGuideItems[i].diamondCount && !IsFree((uint)ChestGuideItems[i].chestId))
			{
				GuidingChestItem = ChestGuideItems[i];
				return;
			}
	}
}
