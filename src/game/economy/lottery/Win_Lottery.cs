using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player spin two lucky wheels and shows the chances of their prizes.</summary>
public sealed class Win_Lottery : ViewComponetBase
{
	/// <summary>How long the lucky wheel keeps spinning at full speed after the server has sent the prize, in seconds.</summary>
	const float MinSpinTime = 1;

	/// <summary>How long to wait for the server to send the prize, in seconds.</summary>
	const float ResponseTimeout = 15;

	const float WideButton = 660, NarrowButton = 510;

	readonly Dictionary<LoteryType, Node> badges = [];
	LoteryType selectedWheel = LoteryType.GemLotery;
	Timer? responseTimer;
	bool isSpinning;

	/// <summary>Whether the player has watched a video to spin the lucky wheel.</summary>
	bool byVideo;

	/// <summary>Shows the prize that the server has chosen. Called when the lucky wheel stops.</summary>
	Action? showPrize;

	static LotteryManager Lottery => LotteryManager.Instance;

	bool ForGems => selectedWheel == LoteryType.GemLotery;

	IReadOnlyList<LoteryItem> Prizes => (ForGems ? Lottery.LotteryInfo?.GemLotery : Lottery.LotteryInfo?.OridinaryLotery)?.Items ?? [];

	TurntableController Wheel => Node.GetBelow<TurntableController>()!;

	bool NeedsVideo => ForGems && Lottery.otherFreeLottery < 1 && Lottery.FreeGemLotteryCounts is > 0 and < LotteryManager.FreeSpins;

	/// <summary>How long the player has to wait until they can watch another video to spin the lucky wheel, in seconds.</summary>
	long VideoCooldown => NeedsVideo ? Math.Max(0, Lottery.CountDownTime - TimeHelper.Now) : 0;

	bool IsFree => Lottery.otherFreeLottery > 0 || ForGems && Lottery.FreeGemLotteryCounts > 0;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("StartLotteryButton", null, StartLottery);
		this.SetButton("FilmButton", null, () => WatchVideo(() => Spin(byVideo: true)));
		AddWheel(LoteryType.GemLotery, "UI/kit/icon-diamond", Texts.Diamonds);
		AddWheel(LoteryType.OridinaryLotery, "UI/kit/icon-chip", Texts.WheelChips);
		badges[selectedWheel].GetAbove<Toggle>()!.IsOn = true;
		Game.Instance.SendExternalMsg(new PlayerChipInfo());
		RegisterTimer(1, ShowCooldown, isLooped: true);
	}

	void ShowCooldown() =>
		this.SetText("Free", VideoCooldown is > 0 and var left ? PveUtility.MinutesAndSeconds(left) : TextManager.Instance[Texts.FreeSpin], IsFree);

	void AddWheel(LoteryType type, string icon, string nameId) => badges[type] = Node.GetBelow<VC_CommonTitle>()!.AddButton(() =>
	{
		selectedWheel = type;
		Refresh();
	}, ResourceManager.Instance.Load<Sprite>(icon), TextManager.Instance[nameId])!;

	void Refresh()
	{
		ShowPrizes();
		ShowPrice();
	}

	void ShowPrizes()
	{
		Wheel.SetPrizes(Prizes, ForGems ? "UI/kit/wheel-face" : "UI/kit/wheel-face-chips");
		foreach (var (slot, prize) in (Node.FindChildRecursive("Chances")?.Children ?? []).Zip(Prizes))
		{
			var look = GiftLook.Of((uint)prize.GlobalId, prize.Count);
			GiftHelper.Show(slot, "Icon", look.ImagePath);
			slot.ReplaceText("Count", look.Count);
			slot.ReplaceText("Chance", prize.Rate > 0 ? prize.Rate.ToString("P0", CultureInfo.InvariantCulture).Replace(" ", "") : "");
		}
	}

	void ShowPrice()
	{
		this.SetText("FreeCountText", TextManager.Instance.Fill(Texts.SpinsLeft, Lottery.FreeGemLotteryCounts + Lottery.otherFreeLottery));
		this.SetShown("FreeCountText", ForGems);
		this.SetText("ChipCount", GetValueHelper.Instance.GetValue(Lottery.chipCount));
		this.SetShown("Chips", !ForGems);
		ShowCooldown();
		this.SetShown("FreeVideo", NeedsVideo);
		this.SetShown("Price", !IsFree);
		GiftHelper.Show(Node, "Currency", ForGems ? "UI/kit/icon-diamond" : "UI/kit/icon-chip");
		this.SetText("PriceText", (ForGems ? LotteryManager.GemPrice : LotteryManager.ChipPrice).ToString(CultureInfo.InvariantCulture));
		ShowButtons();
		badges[LoteryType.GemLotery].Active = Lottery.FreeGemLotteryCounts > 0;
		badges[LoteryType.OridinaryLotery].Active = Lottery.canFreeLottery > 0;
		AdTicketBox.Release();
		if (!NeedsVideo || isSpinning)
			return;
		Events.VideoOffered(VideoPlacement.Lottery);
		if (Node.FindChildRecursive("AdTicketRoot") is { } ticketRoot)
			AdTicketBox.Init(ticketRoot, () =>
			{
				Events.TicketChosen(VideoPlacement.Lottery);
				Spin(byVideo: true);
			});
	}

	/// <summary>Updates the buttons, which are disabled while a lucky wheel is spinning.</summary>
	void ShowButtons()
	{
		var offersVideo = !ForGems && Lottery.canFreeLottery > 0;
		var (spinButton, videoButton) = (Node.Get<Button>("StartLotteryButton")!, Node.Get<Button>("FilmButton")!);
		spinButton.Interactable = videoButton.Interactable = !isSpinning;
		spinButton.Node.Rect!.Width = offersVideo ? NarrowButton : WideButton;
		videoButton.Node.Active = offersVideo;
		this.SetText("FilmCount", Lottery.canFreeLottery.ToString(CultureInfo.InvariantCulture));
		foreach (var badge in badges.Values)
			badge.GetAbove<Toggle>()!.Interactable = !isSpinning;
	}

	void StartLottery()
	{
		if (VideoCooldown > 0)
			return;
		SoundsManger.Instance.Play(SoundID.lottery_click);
		if (NeedsVideo)
			WatchVideo(() => Spin(byVideo: true));
		else if (!IsFree && ForGems && DataCenter.Instance.MyPlayerMsg?.BasicData.Diamond < LotteryManager.GemPrice)
			Win_LackAssets.Open(GetAssetsType.Gem);
		else if (!IsFree && !ForGems && Lottery.chipCount < LotteryManager.ChipPrice)
			ShowTip(Texts.NotEnoughWheelChips);
		else
			Spin();
	}

	static void WatchVideo(Action onWatched) => AdsManager.Instance.WatchVideo(VideoPlacement.Lottery, onWatched);

	static void ShowTip(string textId) => Win_SystemTip.Open(TextManager.Instance[textId]);

	void Spin(bool byVideo = false)
	{
		this.byVideo = byVideo;
		Lottery.UseSpin(ForGems, byVideo);
		isSpinning = true;
		FreezeBalance();
		Game.Instance.SendExternalMsg(new LoteryMsg { LoteryType = selectedWheel, NotConsumeTimes = !ForGems && !byVideo });
		SoundsManger.Instance.Play(SoundID.lottery_end);
		Wheel.Begin();
		ShowPrice();
		responseTimer = RegisterTimer(ResponseTimeout, HandleTimeout);
	}

	void HandleTimeout()
	{
		Game.Instance.SendExternalMsg(new LotteryGetFreeTimes());
		Wheel.Stop(0, () =>
		{
			EndSpin();
			ShowTip(Texts.NoAnswerFromServer);
		});
	}

	void EndSpin()
	{
		isSpinning = false;
		FreezeBalance();
		ShowPrice();
	}

	/// <summary>Stops updating the player's coins and diamonds during a spin, because they would reveal the prize.</summary>
	void FreezeBalance() =>
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgLotteryButtonState).Put("isHide", isSpinning));

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case LoteryMsg result:
				responseTimer?.Cancel();
				showPrize = HoldBackPrize(result);
				RegisterTimer(MinSpinTime, () =>
					Wheel.Stop(Math.Max(0, Prizes.ToList().FindIndex(p => p.Id == result.ShowID)), () => FinishSpin(result)));
				break;
			// This page receives the server's message before LotteryManager has stored the new values, so update the page in the next
			// frame.
			case LoteryAllInfoMsg or PlayerChipInfo when !isSpinning:
				RegisterTimer(0, Refresh);
				break;
		}
	}

	void FinishSpin(LoteryMsg result)
	{
		EndSpin();
		if (result.Count <= 0)
			ShowTip(byVideo ? Texts.VideoClosedTooEarly : ForGems ? Texts.NotEnoughDiamonds : Texts.NotEnoughWheelChips);
		showPrize?.Invoke();
		showPrize = null;
	}

	/// <summary>Holds back the prize that the player has won with the lucky wheel, until the wheel stops.</summary>
	/// <returns>A function that shows the prize, or null if the server has refused the spin</returns>
	public static Action? HoldBackPrize(LoteryMsg result)
	{
		if (result.Count <= 0)
			return null;
		Events.LotteryRewardReceived((uint)result.Id, result.Count);
		return ReceiveRewardHandler.HoldBack([new() { Id = (uint)result.Id, Count = (uint)result.Count, Content = result.Chest }]);
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
		// If the player leaves while the lucky wheel is spinning, show the prize when the next page has opened.
		if (showPrize != null)
			MonoHelper.WaitFrame(2, showPrize);
	}
}
