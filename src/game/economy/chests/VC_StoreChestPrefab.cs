using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A chest in the store. Players can open some chests for free by watching a video.</summary>
public sealed class VC_StoreChestPrefab : Component
{
	ChSChestData currentChest = new();
	long shownSecond;

	static FreeChestInfoMsg? FreeInfo => StoreManager.Instance.ChestFreeInfo;

	bool IsDaily => currentChest.ChestLvId == StoreManager.NewUserGuideChest;

	bool IsFree => StoreManager.Instance.IsFree(currentChest.ChestLvId);

	/// <summary>Whether this is the free chest that the player opens in the tutorial.</summary>
	bool IsGift => IsDaily && Archive.GetGuidLevel() == GuidLevel.GotoBuyChest;

	public void SetParams(ChSChestData data)
	{
		currentChest = data;
		var icon = ChestManager.Instance.GetIconFromGlobalId(data.ChestLvId);
		var look = ChestLook.Of(icon);
		this.SetText("nameText", ChestManager.Instance.GetChestNameWithGlobalId(data.ChestLvId));
		this.SetText("ContentTipText", $"{data.Tag1} {(string)TextManager.Instance[data.Tag2]}", data.Tag1.Length > 0);
		if (IsSmallCard)
			this.SetShown("ContentTip", data.Tag1.Length > 0);
		GiftHelper.Show(Node, "ChestIcon", look.Closed);
		if (IsSmallCard && Node.Get<Image>("Card") is { } card)
			card.Sprite = ResourceManager.Instance.Load<Sprite>(look.Card);
		RefreshCountText();
		Get<Button>()?.SetClick(Tap);
	}

	/// <summary>Whether this chest uses the template for small cards instead of the one for the large recommended chest.</summary>
	bool IsSmallCard => Node.TryFind("Card") != null;

	void ShowPrice()
	{
		var free = IsFree;
		var costsCoins = currentChest.GemPrice == 0;
		this.SetShown("FreePriceBg", free);
		this.SetShown("PriceBg", !free);
		this.SetShown("CoinIcon", costsCoins);
		this.SetShown("GemIcon", !costsCoins);
		this.SetText("PriceText", PriceOf(currentChest));
		if (IsSmallCard)
			this.SetText("LvText", $"{(string)TextManager.Instance[Texts.LevelShort]} {DataCenter.Instance.UnlockedMaxStaNum}",
				costsCoins && !free);
		if (Node.FindChildRecursive("ChestIcon") is not { } chestIcon)
			return;
		if (free)
			chestIcon.GetOrAdd<UIFlowLight>().Enable();
		else
			chestIcon.Get<UIFlowLight>()?.Disable();
	}

	/// <summary>Returns the chest's price, either in diamonds or in coins.</summary>
	internal static string PriceOf(ChSChestData chest) => chest.GemPrice != 0
		? chest.GemPrice.ToString(CultureInfo.InvariantCulture)
		: StoreManager.Instance.CoinPrice?.ToString(CultureInfo.InvariantCulture) ?? "";

	/// <summary>Updates the chest's price and how many free chests the player can still open today.</summary>
	public void RefreshCountText()
	{
		ShowPrice();
		if (!IsSmallCard)
			return;
		var freeChestsLeft = Math.Max(0, StoreManager.Instance.FreeChestGotLimit - (FreeInfo?.FreeChestGotCount ?? 0));
		this.SetShown("AdImage", !IsGift);
		this.SetText("OrderText", $"{freeChestsLeft}/{StoreManager.Instance.FreeChestGotLimit}", IsDaily && !IsGift);
		var mustWait = IsDaily && freeChestsLeft == 0;
		this.SetShown("TimeIcon", mustWait);
		this.SetSprite("FreePriceBg", mustWait ? "UI/kit/button-off-m" : "UI/kit/button-violet-m");
		this.SetShown("NewBadge", IsFree && (!IsDaily || freeChestsLeft > 0));
	}

	protected override void OnUpdate()
	{
		if (!IsDaily || shownSecond == TimeHelper.utcNow)
			return;
		shownSecond = TimeHelper.utcNow;
		this.SetText("TimeText", TimeHelper.GetRemainTime((long)(FreeInfo?.RefreshTime ?? 0) - shownSecond));
	}

	void Tap()
	{
		if (IsGift)
			OpenGift();
		else if (IsDaily)
			Win_FreeChest.Open(currentChest);
		else if (IsFree)
			WatchVideo(OpenFreeChest);
		else
			ChestBuyView.Open(currentChest);
	}

	/// <summary>Opens the free chest of the tutorial immediately, without showing its contents first.</summary>
	void OpenGift()
	{
		Archive.SetGuidLevel(GuidLevel.SelectTourMatch);
		Win_FreeChest.RequestChest(currentChest);
		RefreshCountText();
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	void OpenFreeChest()
	{
		if (currentChest.ChestLvId == StoreManager.EquipGuideChest)
			FreeInfo!.SuperEquipChestFreeTimes--;
		else
			FreeInfo!.WearChestFreeTimes--;
		RefreshCountText();
		ChestBuyView.CompleteGuideFor(currentChest.ChestLvId);
		Game.Instance.SendExternalMsg(new ChSShopChestMsg { ChestLvId = currentChest.ChestLvId, Count = 1, Type = BuyType.Gem });
	}

	public static void WatchVideo(Action onReward)
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.FreeChest, () =>
		{
			onReward();
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}
}
