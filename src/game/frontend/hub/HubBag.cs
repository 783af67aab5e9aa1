/*
 * Places a 3D sports bag in the hub, with a button that follows it, and requests its reward after
 * a video. RefreshVideoButton runs the cycle: it hides the button, shows a closed bag with a
 * countdown, then shows the reward's bag and enables the buttons. A tap on a button or on the
 * model leads to OnClickClaimButton, and after the video ClaimFreeGift requests the reward.
 * HandleReward shows what was granted and starts the cycle again. The current reward and its time
 * are static, so they are kept when the hub closes.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A sports bag in the hub, which the player can open by watching a video.</summary>
public sealed class HubBag : HubPart
{
	/// <summary>
	/// How far above the bag's root the button is placed, in scene units.
	/// </summary>
	const float BagHeight = 0.56f;

	/// <summary>
	/// The rewards that the sports bag can contain. Each reward has its own 3D model of the bag, an icon and a displayed amount.
	/// </summary>
	static readonly (string Model, string Icon, string Count)[] bags =
	[
		("coin", "UI/Roulette/Gold", "800"),
		("gem", "UI/Roulette/Diamonds", "3"),
		("number", "UI/Roulette/number_green", "1"),
		("chest01", "UI/Icons/Icon_Chest02", "1"),
		("chest02", "UI/Icons/Icon_Chest06", "1"),
	];

	/// <summary>When the player can open the sports bag again, in Unix seconds.</summary>
	static long s_nextWatchVideoTime;
	/// <summary>
	/// Selects the entry in bags. Lookups clamp it to the range 0 to 4, so an id of 7 would show
	/// the last entry.
	/// </summary>
	static int s_currentGiftId;

	public static void SetReward(BagReward bag) => (s_currentGiftId, s_nextWatchVideoTime) = (bag.RewardType, bag.EndTime);

	/// <summary>
	/// Keeps a second tap from starting another video. Both callbacks passed to WatchVideo clear
	/// it.
	/// </summary>
	bool watchingAds;
	Node? sportsBag;

	internal static Node? Root => Dummys.Instance.GetRootObject("SportsBagRoot");

	Node? VideoButton => Node.FindChildRecursive("WatchvideoButton");

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		foreach (var name in (ReadOnlySpan<string>)["ReadyImage", "NextFreeItem"])
			VideoButton?.Get<Button>(name)?.SetClick(OnClickClaimButton);
		AdsManager.Instance.RequestRewardType(5);
		ViewStartCourtine(RefreshVideoButton(1));
	}

	public override void OnClose()
	{
		base.OnClose();
		CloseBag();
	}

	protected override void OnEnabled() => SetBagVisible(true);

	protected override void OnDisabled() => SetBagVisible(false);

	public override void OnRenderUpdate()
	{
		CheckSportsBagClick();
		SyncSportsBagPos();
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is AdsReward { AdsId: AdsManager.MainAdsId } reward)
			HandleReward(reward);
		else if (message is BagReward && BagReady)
			// Update the sports bag, because its next reward can arrive after the bag is already visible.
			ViewStartCourtine(RefreshVideoButton(0));
		else if (message.OpCode() == OPCODE_GAME.MsgReturnMain)
			UpdateText();
	}

	void CloseBag()
	{
		if (VideoButton is { } button)
			button.Active = false;
		sportsBag?.Destroy();
		sportsBag = null;
	}

	IEnumerator RefreshVideoButton(float delay)
	{
		if (VideoButton is not { } button)
			yield break;
		// While the button is hidden, BagReady is false, so the previous reward can't be claimed
		// during the delay.
		button.Active = false;
		yield return Wait.Seconds(delay);
		if (AdsManager.Instance.GetAdsRemainCount(AdsManager.MainAdsId) == 0)
		{
			CloseBag();
			yield break;
		}
		button.Active = true;
		ShowBag(ready: false);
		// The time is read again on each pass, so a new one from SetReward takes effect during the
		// countdown. 125 seconds are shown as 2:05, but exactly 60 as 60, because minutes are only
		// used above that.
		for (long secondsLeft; (secondsLeft = s_nextWatchVideoTime - TimeHelper.utcNow) > 0;)
		{
			var countdown = secondsLeft > 60
				? $"{secondsLeft / 60}:{secondsLeft % 60:00}"
				: secondsLeft.ToString(CultureInfo.InvariantCulture);
			SetReady(button, "UI/Common/icon_time", countdown, false);
			yield return Wait.Seconds(1);
		}
		SetReady(button, "UI/Common/icon_ad", TextManager.Instance[Texts.FreeForVideo], true);
		ShowBag(ready: true);
		Events.VideoOffered(VideoPlacement.Bag);
	}

	static void SetReady(Node button, string icon, string text, bool ready)
	{
		var bag = bags[Math.Clamp(s_currentGiftId, 0, bags.Length - 1)];
		ReadOnlySpan<(string, string, string)> parts = [("ReadyImage", icon, text), ("NextFreeItem", bag.Icon, bag.Count)];
		foreach (var (name, iconPath, label) in parts)
			if (button.FindChildRecursive(name) is { } part)
			{
				part.Get<Button>()!.Interactable = ready;
				part.SetSprite("Icon", iconPath);
				part.Get<Text>("Text")!.Value = label;
				// The reward's icon and amount stay hidden during the countdown, which also keeps
				// BagReady false.
				part.Active = ready || name == "ReadyImage";
			}
	}

	void UpdateText()
	{
		if (BagReady && VideoButton?.FindChildRecursive("ReadyImage")?.Get<Text>("Text") is { } freeText)
			freeText.Value = TextManager.Instance[Texts.FreeForVideo];
	}

	void ShowBag(bool ready)
	{
		sportsBag?.Destroy();
		var model = ready ? bags[Math.Clamp(s_currentGiftId, 0, bags.Length - 1)].Model : "close";
		// If the scene has no root for the bag, sportsBag is null, which the other methods allow
		// for.
		sportsBag = Root is { } root ? Assets.Spawn("GamePlay/SportsBag/sports_bag_" + model, root) : null;
		// Place the sports bag's button now. Otherwise, it would appear in the centre of the screen for one frame.
		SyncSportsBagPos();
	}

	/// <summary>Shows or hides the sports bag's 3D model, because it isn't hidden together with the hub.</summary>
	void SetBagVisible(bool shown)
	{
		if (sportsBag is { Gone: false } bag)
			bag.Active = shown;
	}

	void SyncSportsBagPos()
	{
		if (sportsBag?.Parent is { } root && VideoButton is { Active: true } button)
			MoveToScenePoint(button, root.Position + Vector3.UnitY * BagHeight);
	}

	/// <summary>
	/// Readiness is read from the buttons instead of being stored. Hiding the reward's button or
	/// disabling it therefore blocks claims at once.
	/// </summary>
	bool BagReady => VideoButton?.FindChildRecursive("NextFreeItem") is { ActiveInTree: true } item && item.Get<Button>()!.Interactable;

	void CheckSportsBagClick()
	{
		if (Pointer.Phase != PointerPhase.Ended || !BagReady || ViewManager.Instance.windowsCount > 0)
			return;
		// This happens for each tap that gets this far, even if it misses the bag.
		GetPart<HubBubble>().Postpone();
		// ShowBag spawns the model under the root, so a hit counts if the parent of the node that
		// was hit is that root.
		if (CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is { } camera
			&& RayCast.First(camera.ScreenRay(Pointer.Position)) is { } hit && hit.Node.Parent?.Name == "SportsBagRoot")
			OnClickClaimButton();
	}

	void OnClickClaimButton()
	{
		if (!BagReady || watchingAds)
			return;
		watchingAds = true;
		AdsManager.Instance.WatchVideo(VideoPlacement.Bag, ClaimFreeGift, () => watchingAds = false);
	}

	void ClaimFreeGift()
	{
		watchingAds = false;
		// Disabled buttons make BagReady false, so the same reward can't be requested again before
		// the answer arrives. RefreshVideoButton enables them later.
		foreach (var button in VideoButton?.AllBelow<Button>() ?? [])
			button.Interactable = false;
		AdsManager.Instance.RequestAdsRewardWithParams(AdsManager.MainAdsId, s_currentGiftId);
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	void HandleReward(AdsReward reward)
	{
		AdsManager.Instance.RequestRewardType(s_currentGiftId);
		// The cycle restarts even if no reward was granted. Otherwise, the buttons that
		// ClaimFreeGift disabled would stay that way.
		ViewStartCourtine(RefreshVideoButton(1));
		GetPart<HubTopBar>().ShowMoney();
		if (!AdsUtility.GrantedReward(reward))
		{
			ViewManager.Instance.CloseCircleLoadingWindow();
			return;
		}
		// Ids and amounts are paired by position, and pairing stops at the end of the shorter
		// list.
		foreach (var (id, count) in reward.RewardGlobalId.Zip(reward.RewardCount))
			Events.BagRewardReceived((uint)id, count);
		ReceiveRewardHandler.Show(VC_GiftItem.Of(reward), reward.Chests.Select(ECSIndexHelper.Instance.WithLevelId), closeOther: true);
	}
}
