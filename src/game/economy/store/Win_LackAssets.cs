/*
 * Shows the player's balance of the missing currency and up to three ways to get more. OnOpen
 * picks one of two fixed sources, coins or gems, and everything else reads that choice: the
 * balance, the video placement and the reward claimed afterwards. Watching the video leads to
 * Claim, which notifies the server and closes the window.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells players that they don't have enough coins or diamonds, and offers ways to get more.</summary>
public sealed class Win_LackAssets : UIWindowBase
{
	/// <summary>
	/// Amount is only displayed. The messages that Claim sends carry the currency and the ad id,
	/// but no amount.
	/// </summary>
	sealed record Source(uint AdsId, string Amount, string Icon, string ImagePath, VideoPlacement Placement, BuyType Currency);

	static readonly Source
		coins = new(AdsManager.LackAssetsCoin, "800", "UI/Common/coin", "UI/kit/coins-2", VideoPlacement.LackOfCoins, BuyType.Coin),
		gems = new(AdsManager.LackAssetsGem, "3", "UI/Common/diamond", "UI/kit/gems-2", VideoPlacement.LackOfDiamonds, BuyType.Gem);

	Source source = coins;

	/// <summary>Opens the window with the default message.</summary>
	public static void Open(GetAssetsType type) =>
		Open(TextManager.Instance[type == GetAssetsType.Gem ? Texts.NotEnoughDiamonds : Texts.NotEnoughCoins], type);

	public static void Open(string title, GetAssetsType type) => ViewManager.Instance.OpenWindow(WindowID.Win_LackAssets, [title, type]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var lacksGems = paras.Get<GetAssetsType>(1) == GetAssetsType.Gem;
		// Must come before OnStateChanged and ShowOption, because the balance and the video both
		// depend on it.
		source = lacksGems ? gems : coins;
		var canWatch = AdsManager.Instance.GetAdsRemainCount(source.AdsId) > 0;
		// The store sells coins for diamonds, but diamonds only for real money.
		var canShop = !lacksGems || PayManager.Instance.CanPay;

		this.SetText("conmessage", paras.GetText(0));
		GiftHelper.Show(Node, "ResImage", source.ImagePath);
		OnStateChanged();
		this.SetText("CountText", "+" + source.Amount);
		this.SetButton("confirmBtn", null, CloseWindow);
		ShowOption("GetMoreBtn_Left", canWatch, WatchVideo);
		// Playing is the fallback when another option is missing. Lacking gems with no videos left
		// and no payments leaves it as the only choice; with both available it is hidden.
		ShowOption("GoPlayBtn", !canWatch || !canShop, static () => VC_MainMenu.Open(VC_MainMenu.OpenReason.Play));
		ShowOption("GoShopBtn", canShop, static () => ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.GemAndCoinStore));
		Events.VideoOffered(source.Placement);
	}

	public override void OnStateChanged()
	{
		// Missing player data shows a balance of 0.
		var player = DataCenter.Instance.MyPlayerMsg?.BasicData;
		this.SetText("HaveText", GetValueHelper.Instance.GetValue((int)((source == gems ? player?.Diamond : player?.CoinCount) ?? 0)));
	}

	void ShowOption(string name, bool shown, Action click)
	{
		// Hides the button's parent, so that the whole card around it disappears too.
		if (this.SetButton(name, null, click)?.Node.Parent is { } card)
			card.Active = shown;
	}

	void WatchVideo() => AdsManager.Instance.WatchVideo(source.Placement, Claim);

	void Claim()
	{
		ViewManager.Instance.OpenCircleLoadingWindow();
		Game.Instance.SendExternalMsg(new GetAdsReward { RewardType = source.Currency });
		Game.Instance.SendExternalMsg(new AdsReward { AdsId = source.AdsId });
		CloseWindow();
	}
}
