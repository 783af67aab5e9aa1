/*
 * Offers packs for money and a free bag for a watched film. UpdateIapPackBanner draws one activity
 * pack, while RefreshIapPackBox fills a list of packs that run out. The bag goes round in a
 * circle: RefreshVideoButton counts down and makes it ready, a tap on its button or its model
 * leads to OnClickClaimButton, the film's end to ClaimFreeGift, and the server's answer to
 * HandleReward, which starts the routine again. BagReady reads its state from the button itself,
 * so SetReady and ClaimFreeGift steer what may be tapped.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Packs on offer, and the bag beside the player that opens for a short film.
partial class VC_MainMenu
{
	/// <summary>Metres.</summary>
	const float BagHeight = 0.56f, HeadHeight = 1.6f;

	/// <summary>
	/// Compared with AdsId in HandleReward to tell which film an answer belongs to.
	/// </summary>
	const uint BagAd = 7, EnergyAd = 6;

	/// <summary>What the bag holds, by its kind: model, picture and count.</summary>
	static readonly (string Model, string Icon, string Count)[] bags =
	[
		("coin", "UI/Roulette/Gold", "2000"),
		("gem", "UI/Roulette/Diamonds", "3"),
		("number", "UI/Roulette/number_green", "1"),
		("chest01", "UI/Icons/Icon_Chest02", "1"),
		("chest02", "UI/Icons/Icon_Chest06", "1"),
	];

	/// <summary>UTC second from which the bag can be opened, and its kind. The server's answer sets both.</summary>
	public static long s_nextWatchVideoTime;
	public static int s_currentGiftId;

	/// <summary>
	/// The pack on the banner, which a tap opens. It keeps its last value when the list of packs
	/// runs empty, as the banners are hidden then.
	/// </summary>
	string currBannerPack = "";
	bool initIapPack, watchingAds;
	Node? sportsBag;

	static Node? SportsBagRoot => Dummys.Instance.GetRootObject("SportsBagRoot");

	Node? VideoButton => Node.Find("WatchvideoButton");

	void InitOffers()
	{
		// Opens the box only if it exists and is closed; otherwise the tap closes it.
		OnClick("PackButton", () => ToggleIapPackBox(Node.Find("IapPackDetailBox") is { Active: false }));
		Show("IapPackBox", false);
		Show("IapPackDetailBox", false);
		foreach (var banner in (ReadOnlySpan<string>)["IapPackBanner", "IapHatTrick"])
			Node.Find(banner)?.GetBelow<Button>()?.SetClick(OnBannerPackButtonClick);
		UpdateIapPackBanner();
		foreach (var name in (ReadOnlySpan<string>)["ReadyImage", "NextFreeItem"])
			VideoButton?.Get<Button>(name)?.SetClick(OnClickClaimButton);
	}

	void HearOffers(IMessage message)
	{
		switch (message)
		{
			case NewGiftPackageMsg: UpdateIapPackBanner(); break;
			case IapPackRecordMsg: InitIapPackBox(); break;
			case IapPackRecordUpdateMsg: RefreshIapPackBox(); break;
			case AdsReward reward: HandleReward(reward); break;
			case StartAdsAddition bonus: TellBonus(bonus); break;
		}
	}

	// Banners

	void UpdateIapPackBanner()
	{
		var packs = StoreManager.Instance.GetActivityPacks();
		Show("IapPackBanner", packs.Count > 0);
		Show("IapHatTrick", false);
		if (packs.Count == 0)
			return;
		currBannerPack = packs[0];
		// Only the first pack is shown, and the two banners exclude each other: any name but the
		// hat pack's uses the common one.
		Show("IapHatTrick", currBannerPack == "hat pack");
		Show("IapPackBanner", currBannerPack != "hat pack");
		NameOffers();
	}

	void NameOffers()
	{
		WriteId("IapPackText", "TXT_Pack");
		// Until the bag is ready this text holds the countdown, which must not be overwritten.
		if (BagReady)
			VideoButton!.Find("ReadyImage")!.Get<Text>("Text")!.Value = TextManager.Instance["TXT_01090"];
		if (Node.Find("IapHatTrick")?.Get<Text>("DescText") is { } hat)
			hat.Value = TextManager.Instance["TXT_01028"];
		if (currBannerPack == "knight pack" && StoreManager.Instance.AS_Cycle_packPData?.ActivityPacks.FirstOrDefault()?.ActivityPack_.FirstOrDefault() is { } bag
			&& Node.Find("IapPackBanner")?.Get<Text>("DescText") is { } knight)
			knight.Value = TextManager.Instance[bag.PackName];
	}

	void OnBannerPackButtonClick()
	{
		// A pack without a window of its own gives an empty id, and the tap does nothing.
		if (GetActivityWindowId(currBannerPack) is { Length: > 0 } window)
			Open(window, false, currBannerPack);
	}

	// Packs that run out

	static List<IapPackRecord> RunningPacks => [.. IapPackManager.Instance.iapPackRecordMsg?.Records.Where(static r => r.EndTime > TimeHelper.utcNow && PayManager.Instance.CanPay) ?? []];

	void InitIapPackBox()
	{
		// Runs once, with the first record; later changes come through RefreshIapPackBox. Without
		// a record the flag stays unset, so a later message can still do it.
		if (initIapPack || IapPackManager.Instance.iapPackRecordMsg == null)
			return;
		initIapPack = true;
		Show("IapPackBox", RunningPacks.Count > 0);
	}

	void ToggleIapPackBox(bool show)
	{
		Show("IapPackDetailBox", show);
		if (show)
			RefreshIapPackBox();
	}

	/// <summary>One slot for each pack that still runs.</summary>
	public void RefreshIapPackBox()
	{
		var running = RunningPacks;
		Show("IapPackBox", running.Count > 0);
		// The first slot is the pattern for all copies, so without one there is nothing to fill.
		if (Node.Find("IapPackDetailBox")?.Children.FirstOrDefault() is not { Children.Count: > 0 } slots)
			return;
		for (var i = 0; i < running.Count; i++)
		{
			// With 3 packs and 1 slot, the first pack takes the slot and the other two get copies
			// of it.
			var slot = i < slots.Children.Count ? slots.Children[i] : slots.Children[0].Copy(slots);
			slot.Active = true;
			slot.Get<IapPackItem>()?.Refresh(running[i], this);
		}
		// Spare slots are switched off, not destroyed, so that a longer list can use them again.
		for (var i = running.Count; i < slots.Children.Count; i++)
			slots.Children[i].Active = false;
	}

	// The bag

	void OpenBag()
	{
		AdsManager.Instance.RequestRewardType(5);
		ViewStartCourtine(RefreshVideoButton(1));
	}

	void CloseBag()
	{
		if (VideoButton is { } button)
			button.Active = false;
		sportsBag?.Destroy();
		// Cleared with the model, so that SyncSportsBagPos does not follow a destroyed node.
		sportsBag = null;
	}

	/// <summary>
	/// One round of the bag: hidden for t seconds, then closed with a countdown, then open. It ends
	/// early, with the bag taken away, when no films remain.
	/// </summary>
	IEnumerator RefreshVideoButton(float t)
	{
		if (VideoButton is not { } button)
			yield break;
		button.Active = false;
		yield return Wait.Seconds(t);
		if (AdsManager.Instance.GetAdsRemainCount(BagAd) == 0)
		{
			CloseBag();
			yield break;
		}
		// Must be active before ShowBag, because SyncSportsBagPos places only an active button.
		button.Active = true;
		ShowBag(ready: false);
		// The time is read anew each second, so an answer from the server moves the end of a
		// countdown under way. A time already past skips the wait.
		for (long rest; (rest = s_nextWatchVideoTime - TimeHelper.utcNow) > 0;)
		{
			// 125 seconds read as 2:05 and 61 as 1:01, while 60 and less are bare seconds.
			SetReady(button, "UI/Common/icon_time", rest > 60 ? $"{rest / 60}:{rest % 60:00}" : rest.ToString(CultureInfo.InvariantCulture), false);
			yield return Wait.Seconds(1);
		}
		SetReady(button, "UI/Common/icon_ad", TextManager.Instance["TXT_01090"], true);
		ShowBag(ready: true);
		SdkLogManager.LogAdButtonShowEvent("激励视频", 0, "解锁物品", 17);
	}

	static void SetReady(Node button, string icon, string text, bool ready)
	{
		// A kind outside the table takes the nearest entry: 9 becomes 4 and -1 becomes 0.
		var kind = bags[Math.Clamp(s_currentGiftId, 0, bags.Length - 1)];
		foreach (var (name, picture, words) in (ReadOnlySpan<(string, string, string)>)[("ReadyImage", icon, text), ("NextFreeItem", kind.Icon, kind.Count)])
			if (button.Find(name) is { } part)
			{
				part.Get<Button>()!.Interactable = ready;
				part.Get<Image>("Icon")!.Sprite = ResourceManager.Instance.Load<Sprite>(picture);
				part.Get<Text>("Text")!.Value = words;
				// The prize is seen only when ready, while ReadyImage stays to show the time.
				// BagReady relies on this.
				part.Active = ready || name == "ReadyImage";
			}
	}

	void NameBag()
	{
		if (BagReady && VideoButton?.Find("ReadyImage")?.Get<Text>("Text") is { } free)
			free.Value = TextManager.Instance["TXT_01090"];
	}

	void ShowBag(bool ready)
	{
		sportsBag?.Destroy();
		sportsBag = SportsBagRoot is { } root ? Assets.Spawn("GamePlay/SportsBag/sports_bag_" + (ready ? bags[Math.Clamp(s_currentGiftId, 0, bags.Length - 1)].Model : "close"), root) : null;
		// Routines run after this frame's update: without this the button is first drawn in the middle of the screen.
		SyncSportsBagPos();
	}

	/// <summary>The button lies above the bag, and what he thinks beside his head, wherever the camera sees them.</summary>
	void SyncSportsBagPos()
	{
		if (sportsBag?.Parent is { } root && VideoButton is { Active: true } button)
			Follow(button, root.Position + Vector3.UnitY * BagHeight);
		if (MenuPlayer.Place is { } place && Node.Find("Bubllehometip") is { Active: true } bubble)
			Follow(bubble, place.Position + Vector3.UnitY * HeadHeight);
	}

	static void Follow(Node widget, Vector3 place)
	{
		if (CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is not { } camera)
			return;
		// Goes from the 3D camera's view to screen points and from there into the canvas; the
		// depth is dropped on the way.
		var at = camera.WorldToScreen(place);
		widget.Position = canvas!.ScreenToWorld(new(at.X, at.Y));
	}

	bool BagReady => VideoButton?.Find("NextFreeItem") is { ActiveInTree: true } item && item.Get<Button>()!.Interactable;

	void CheckSportsBagClick()
	{
		if (Pointer.Phase != PointerPhase.Ended || !BagReady || ViewManager.Instance.windowsCount > 0)
			return;
		// Any tap that gets this far holds the bubble back, even one that misses the bag.
		tipTime = BubbleHidden;
		if (CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is { } camera
			&& RayCast.First(camera.ScreenRay(Pointer.Position)) is { } hit && hit.Node.Parent?.Name == "SportsBagRoot")
			OnClickClaimButton();
	}

	void OnClickClaimButton()
	{
		if (!BagReady || watchingAds)
			return;
		EventLog.LogEvent("rewarded_click", "position", "MainmenuAd");
		// Set before the call, so that a callback which ran at once could clear it and not be
		// overruled.
		watchingAds = true;
		SdkLogManager.LogAdButtonClickEvent("激励视频", 0, "解锁物品", "主菜单物品获得");
		AdsManager.Instance.WatchVideo(ClaimFreeGift, () => watchingAds = false, null, AdsManager.Instance.GetAdCodeIdByIndex(17), 10000);
	}

	void ClaimFreeGift()
	{
		watchingAds = false;
		// Makes BagReady false, so the bag cannot be claimed twice while the answer is on its way.
		foreach (var button in VideoButton?.AllBelow<Button>() ?? [])
			button.Interactable = false;
		AdsManager.Instance.RequestAdsRewardWithParams(BagAd, s_currentGiftId);
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	static VC_GiftItem Gift(uint id, int count) => new((int)id, count, ECSIndexHelper.Instance.GetSecondIndexInfo(id)?.IndexType ?? default);

	void HandleReward(AdsReward reward)
	{
		if (reward.AdsId == EnergyAd)
		{
			// Done for a failed answer too; only the flight of the reward needs success.
			SetStadiumInfo();
			if (reward.Successed)
				RewardFlight.Tell([Gift(10003, 1)], closeOther: true);
		}
		if (reward.AdsId != BagAd)
			return;
		AdsManager.Instance.RequestRewardType(s_currentGiftId);
		// A failed claim also starts a new round, since ClaimFreeGift has locked the buttons.
		ViewStartCourtine(RefreshVideoButton(1));
		ShowMoney();
		if (!reward.Successed)
		{
			ViewManager.Instance.CloseCircleLoadingWindow();
			return;
		}
		// Ids and counts pair by position, and only coins and gems are logged: ids [coin, chest]
		// with counts [2000, 1] give one event of 2000.
		foreach (var (id, count) in reward.RewardGlobalId.Zip(reward.RewardCount))
			if (id == ECSIndexHelper.Instance.GetCoinGlobalId() || id == ECSIndexHelper.Instance.GetDiamondGlobalId())
				SdkLogManager.LogGetCoinsEvent("", "运动包", count, id == ECSIndexHelper.Instance.GetCoinGlobalId() ? 0 : 1);
		RewardFlight.Tell([.. reward.RewardGlobalId.Zip(reward.RewardCount, Gift)], () =>
		{
			// Matches exactly one chest; with none or several no chest window follows.
			if (reward.Chests is [var chest])
				Open(WindowID.Win_OpenChestShow, false, (uint)ECSIndexHelper.Instance.GetSecondIndex((uint)chest.ChestLvId), chest);
		}, closeOther: true);
	}
}
