using System.Collections;
using System.Globalization;
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

// Offers to double the reward of a win or to return the losses of a defeat if the player watches a video or uses an ad ticket.
public sealed partial class Win_Lose
{
	/// <summary>How long the player can double the reward of a win, in seconds.</summary>
	const float OfferTime = 45;

	/// <summary>The maximum time that the client waits for the server to double the player's reward, in seconds.</summary>
	const float AnswerTimeout = 5;

	Button? adsButton, loseAdsButton;
	Node? adsImage, adTicketRoot;
	bool showAdsCanUseCountDown, freeOffer, offersRetrieval;

	static AdsManager Ads => AdsManager.Instance;

	static uint AdsId => Game.WinGame ? AdsManager.MatchWinReward : AdsManager.MatchLoseReward;

	static SpecialAdTicketType TicketType => Game.WinGame ? SpecialAdTicketType.MatchWin : SpecialAdTicketType.MatchLose;

	static bool canWatchedAds() => Ads.GetAdsRemainCount(AdsId) >= 1;

	static bool HasSpecialAdTicket() => Ads.SpecialAdTicketCount(TicketType) is -1 or > 0;

	bool NothingToDouble => points == 0 && fans == 0 && coin == 0;

	/// <summary>
	/// Whether the defeat has cost the player no coins and no league points. The window then doesn't offer to return losses for watching a
	/// video.
	/// </summary>
	bool NothingToRetrieve => GetValue(ResultValue.Points) >= 0 && GetValue(ResultValue.Coins) >= 0;

	void InitOfferButtons()
	{
		adsButton = adsBlock.Get<Button>("AdsButton");
		adsImage = adsBlock.FindChildRecursive("AdImage");
		adTicketRoot = Node.FindChildRecursive("AdTicketRoot");
		adsButton?.SetClick(() => GainAdsReward(true));
		loseAdsButton = loseBlock.SetButton("AdsButton", GetText(Texts.WinItBack), () => RetrieveLost(true));
		loseAdsButton?.Node.Active = false;

		// The player can double the reward of their first win without watching a video.
		freeOffer = Archive.GetFirstAfterMatchAdsReward();
		if (freeOffer && Game.WinGame && !NothingToDouble)
			Archive.SetFirstAfterMatchAdsReward();
		if (adsImage != null)
			adsImage.Active = !freeOffer;
	}

	void SetUpOffer()
	{
		if (Game.WinGame)
			SetUpWinOffer();
		else
			SetUpLoseOffer();
	}

	void SetUpWinOffer()
	{
		if (adsButton == null)
			return;
		var isAvailabilityKnown = canWatchedAds() || Ads.GetAdsNextResetTime(AdsId) != 0;
		adsButton.Node.Active = !NothingToDouble && isAvailabilityKnown;
		if (!adsButton.Node.Active)
			return;
		if (!canWatchedAds())
		{
			SetAdsButtonCanUse(false);
			showAdsCanUseCountDown = true;
			UpdateAdsCanUseCountDown();
		}
		else if (freeOffer)
			ShowCountDown(false);
		else if (HasSpecialAdTicket())
		{
			adsButton.Node.Active = false;
			RemoveAdsBox.Init(adsButton.Node, () => GainAdsReward(false), TicketType);
		}
		else
		{
			OfferTicket(VideoPlacement.Win, () => GainAdsReward(false));
			SetAdsButtonCanUse(true);
			StartRoutine(CountDownAnimation());
			LogAdButtonShow();
		}
	}

	void SetUpLoseOffer()
	{
		if (loseAdsButton == null)
			return;
		offersRetrieval = !NothingToRetrieve && canWatchedAds() && !HasSpecialAdTicket();
		if (NothingToRetrieve || !canWatchedAds())
		{
			// If there is no offer, centre the button that leads back to the hub.
			Centre(loseBlock.Child("BackButton"));
			return;
		}
		if (HasSpecialAdTicket())
		{
			RemoveAdsBox.Init(loseAdsButton.Node, () => RetrieveLost(false), TicketType);
			return;
		}
		OfferTicket(VideoPlacement.Defeat, () => RetrieveLost(false));
		LogAdButtonShow();
	}

	void OfferTicket(VideoPlacement placement, Action useTicket)
	{
		if (adTicketRoot != null)
			AdTicketBox.Init(adTicketRoot, () =>
			{
				Events.TicketChosen(placement);
				useTicket();
			});
	}

	static void ShowTickets(bool show)
	{
		AdTicketBox.Show(show);
		RemoveAdsBox.Show(show);
	}

	static void LogAdButtonShow() => Events.VideoOffered(Game.WinGame ? VideoPlacement.Win : VideoPlacement.Defeat);

	// The offer's clock

	void ShowCountDown(bool show)
	{
		foreach (var name in new[] { "CountDownText", "CountDownImage", "CountDownBgImage" })
			if (adsButton?.Node.FindChildRecursive(name) is { } part)
				part.Active = show;
	}

	void SetAdsButtonCanUse(bool canUse)
	{
		if (adsButton == null)
			return;
		adsButton.Interactable = canUse;
		ShowCountDown(canUse);
		foreach (var name in new[] { "countDown", "countDownMask" })
			if (adsButton.Node.FindChildRecursive(name) is { } part)
				part.Active = !canUse;
	}

	IEnumerator CountDownAnimation()
	{
		var text = adsButton?.Node.Get<Text>("CountDownText");
		var image = adsButton?.Node.Get<Image>("CountDownImage");
		if (text != null)
			text.Value = FormatNumber((int)OfferTime);
		for (var secondsLeft = OfferTime; secondsLeft > 0;)
		{
			if (image != null)
				image.FillAmount = secondsLeft / OfferTime;
			yield return null;
			secondsLeft -= Clock.Delta;
			if (text != null)
				text.Value = FormatNumber((int)MathF.Ceiling(secondsLeft));
		}
		HideOffers();
	}

	/// <summary>Counts down until the player can watch videos again, then offers a video that doubles the reward of the win.</summary>
	void UpdateAdsCanUseCountDown()
	{
		if (!canWatchedAds())
		{
			var secondsLeft = Math.Max(0, Ads.GetAdsNextResetTime(AdsId) - TimeHelper.utcNow);
			adsBlock.ReplaceText("Text_CountDown",
				TextManager.Instance.Fill(Texts.MultipliedRewardWait, TimeHelper.GetRemainTime(secondsLeft), MatchWinMulti));
			return;
		}
		showAdsCanUseCountDown = false;
		adsBlock.ReplaceText("Text_CountDown", "");
		SetUpWinOffer();
	}

	// Doubles the reward of a win

	void GainAdsReward(bool watchAds)
	{
		if (!watchAds || freeOffer)
		{
			OnGetMultiReward(false);
			return;
		}
		Ads.WatchVideo(VideoPlacement.Win, () => OnGetMultiReward(true));
	}

	void OnGetMultiReward(bool watchAds)
	{
		Ads.OnVideoWatchedAfterMatch();
		ViewManager.Instance.OpenCircleLoadingWindow();
		Ads.RequestAdsReward(AdsManager.MatchWinReward, watchAds);
		RegisterTimer(AnswerTimeout, HideOffers);
	}

	/// <summary>
	/// After the player has doubled the reward of a win, adds the extra coins, diamonds and league points to the amounts in the result window
	/// and in the hub.
	/// </summary>
	void AddAdsReward(AdsReward reward)
	{
		var (moreCoins, moreDiamonds, morePoints) = (CountReward(IndexType.Coin), CountReward(IndexType.Diamond), points);
		Data.AddWinnings(moreCoins, moreDiamonds, morePoints);
		foreach (var (name, bonus) in ((string, int)[])
			[("WinCoinText", moreCoins), ("DiamondText", moreDiamonds), ("WinPointsText", morePoints)])
			if (FindNumber(normalBlock, name) is { } text && int.TryParse(text.Value, CultureInfo.InvariantCulture, out var value))
				StartRoutine(Increase(text, value + bonus));

		int CountReward(IndexType kind) => reward.RewardGlobalId.Zip(reward.RewardCount)
			.Where(gift => ECSIndexHelper.Instance.GetSecondIndexInfo(gift.First)?.IndexType == kind).Sum(static gift => gift.Second);
	}

	// Bonus for an earlier video

	/// <summary>
	/// The rewards that the player can increase by watching a video before the match, in the order of the bonus IDs. Each entry contains the
	/// node that shows the reward in this window, and the icon of the bonus.
	/// </summary>
	static readonly (string Part, string Icon)[] bonuses =
		[("CoinsWon", "coin"), ("DiamondImage", "diamond"), ("PointsWon", "icon_points"), ("FansWon", "Icon_Trophy01")];

	/// <summary>
	/// If the player watched a video before the match to earn more for this win, shows how much of the reward comes from this bonus.
	/// </summary>
	void ShowRandomAdsTip()
	{
		var bonusId = GetValue(ResultValue.RandomAds);
		if (Node.FindChildRecursive("RandAdsObj") is not { } tip)
			return;
		tip.Active = bonuses.ElementAtOrDefault(bonusId - 1).Part != null && ActivityManager.Instance.GetRandomAdsItem(bonusId) != null;
		if (!tip.Active)
			return;
		var (part, icon) = bonuses[bonusId - 1];
		tip.Rect!.AnchoredPosition = tip.Rect.AnchoredPosition with { X = normalBlock.FindChildRecursive(part)!.Rect!.AnchoredPosition.X };
		tip.ReplaceText("CountText", "+" + ActivityManager.Instance.GetRandomAdsItem(bonusId)!.Count);
		tip.SetSprite("HighRewardIcon", "UI/Common/" + icon);
	}

	// Returns what a defeat has cost

	void RetrieveLost(bool watchAds)
	{
		if (!watchAds)
		{
			RequestRetrieval(false);
			return;
		}
		Ads.WatchVideo(VideoPlacement.Defeat, () => RequestRetrieval(true));

		static void RequestRetrieval(bool watched)
		{
			Ads.OnVideoWatchedAfterMatch();
			Ads.RequestAdsReward(AdsManager.MatchLoseReward, watched);
		}
	}

	/// <summary>
	/// Handles the server's response after the player has watched a video or used an ad ticket: shows the doubled reward of a win, or that the
	/// coins and points lost in a defeat have been returned. If the server refuses, the amounts don't change.
	/// </summary>
	void HandleReward(AdsReward reward)
	{
		switch (reward.AdsId)
		{
			case AdsManager.MatchWinReward when !AdsUtility.GrantedReward(reward): HideOffers(); break;
			case AdsManager.MatchLoseReward when AdsUtility.GrantedReward(reward):
				if (loseAdsButton != null)
					loseAdsButton.Interactable = false;
				StartRoutine(AnimateRetrieval("LoseCoinText"));
				StartRoutine(AnimateRetrieval("LosePointsText"));
				HideOffers();
				break;
			case AdsManager.MatchWinReward:
				AddAdsReward(reward);
				HideOffers();
				break;
		}
	}

	IEnumerator AnimateRetrieval(string name)
	{
		var text = FindNumber(loseBlock, name);
		yield return Increase(text, 0);
		if (text != null)
			text.Colour = Colour.Black;
	}

	/// <summary>Hides the offer to double the reward or to return the losses, after the player has accepted it or its time is up.</summary>
	void HideOffers()
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		adsBlock.Active = false;
		if (loseAdsButton != null)
			loseAdsButton.Node.Active = false;
		ShowTickets(false);
	}
}
