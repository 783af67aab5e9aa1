/*
 * Offers the next random bonus and sends the claim from the callback passed to WatchVideo. The
 * window closes as soon as the player accepts, so the claim doesn't depend on it. The callback
 * given to Open runs only if the window closes without acceptance.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Offers the player a reward for watching a video. Don't open this window automatically, because a careless click would start the video.
/// </summary>
public sealed class Win_RandomAds : UIWindowBase
{
	const float CloseDelay = 3;

	static readonly string[] titles =
	[
		Texts.VideoGiftForPlayer, Texts.VideoGiftFromFans, Texts.VideoGiftHalfTimeSnack, Texts.VideoGiftInLocker,
		Texts.VideoGiftLuckyCharm, Texts.VideoGiftFromCoach, Texts.VideoGiftCatch,
	];
	/// <summary>
	/// Ordered by bonus id, starting with id 1, so the order must not change.
	/// </summary>
	static readonly string[] rewardNames = [Texts.Coins, Texts.Diamonds, "TXT_League_Titlte_MVP", "TXT_Fans", Texts.AllAttributesReward];

	Node? closeButton;
	Action? onDeclined;
	bool accepted;

	/// <summary>
	/// Until the close button appears after CloseDelay, the Escape key can't close the window
	/// either.
	/// </summary>
	public override bool EscKeyBack => closeButton is { Active: true };

	/// <summary>Returns the name and amount of a bonus.</summary>
	public static string Describe(RandAdsItem bonus)
	{
		// Id 2 has index 1, so 5 of it are described as the text for diamonds followed by "+5". An
		// id outside the list leaves the name empty but keeps the amount.
		var name = rewardNames.ElementAtOrDefault(bonus.Id - 1) is { } id ? (string)TextManager.Instance[id] : "";
		return $"{name} +{bonus.Count}";
	}

	public static void Open(Action onClosed) => ViewManager.Instance.OpenWindow(WindowID.Win_RandomAds, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onDeclined = paras.Get<Action>(0);
		this.SetText("TitleText",
			TextManager.Instance.Fill(CoordinateSysExt.RandomGet(titles)!, DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? ""));
		var activities = ActivityManager.Instance;
		if (activities.GetRandomAdsItem(activities.NextRandomAdsId) is { } bonus)
		{
			this.SetText("RandRewardText", Describe(bonus));
			// For the attributes bonus, the text that is already in the layout stays.
			if (bonus.Id != ActivityManager.AttributesBonusId)
				this.SetText("TipText", TextManager.Instance["TXT_Bonus_Offer"]);
			Node.Get<Image>("RandRewardImage")!.Sprite = Node.Get<Image>("ButtonRewardIcon")!.Sprite = activities.GetRandomAdsRewardImage(bonus.Id);
		}
		this.SetButton("AdsButton", null, WatchVideo);
		closeButton = this.SetButton("CloseButton", null, CloseWindow)?.Node;
		closeButton.SetShown(false);
		RegisterTimer(CloseDelay, () => closeButton.SetShown(true));
		Events.VideoOffered(VideoPlacement.HubOffer);
	}

	void WatchVideo()
	{
		// Must be set before CloseWindow, because OnClose reads it to decide whether the player
		// has declined.
		accepted = true;
		AdsManager.Instance.WatchVideo(VideoPlacement.HubOffer, Claim);
		CloseWindow();
	}

	static void Claim()
	{
		Game.Instance.SendExternalMsg(new StartAdsAddition());
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		if (!accepted)
			onDeclined?.Invoke();
	}
}
