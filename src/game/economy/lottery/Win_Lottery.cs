using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The lucky wheel with the chances of its prizes. A turn is free, or costs a film, a ticket or diamonds.</summary>
public sealed class Win_Lottery : ViewComponetBase
{
	const int Placement = 16;

	/// <summary>Seconds that the wheel turns at least, and that it waits for the server.</summary>
	const float LeastTurn = 1, TimeOut = 15;

	Timer? timeOut;
	bool turning;

	/// <summary>Drawn, but the wheel still turns.</summary>
	LoteryMsg? prize;

	static LotteryManager Lottery => LotteryManager.Instance;

	static IReadOnlyList<LoteryItem> Prizes => Lottery.LotteryInfo?.GemLotery?.Items ?? [];

	LotteryWheel Wheel => Node.GetBelow<LotteryWheel>()!;

	bool NeedsFilm => Lottery.otherFreeLottery < 1 && Lottery.FreeGemLotteryCounts is > 0 and < LotteryManager.FreeTurns;

	bool IsFree => Lottery.otherFreeLottery + Lottery.FreeGemLotteryCounts > 0;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("StartLotteryButton", null, StartLottery);
		ShowPrizes();
		ShowPrice();
	}

	void ShowPrizes()
	{
		Wheel.SetPrizes(Prizes);
		foreach (var (place, prize) in (Node.Find("Chances")?.Children ?? []).Zip(Prizes))
		{
			var look = GiftLook.Of((uint)prize.GlobalId, prize.Count);
			GiftHelper.Show(place, "Icon", look.Picture);
			place.Write("Count", look.Count);
			place.Write("Chance", prize.Rate.ToString("P0", CultureInfo.InvariantCulture).Replace(" ", ""));
		}
	}

	void ShowPrice()
	{
		this.SetText("FreeCountText", string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_01092"], Lottery.FreeGemLotteryCounts + Lottery.otherFreeLottery));
		this.SetShown("Free", IsFree);
		this.SetShown("FreeVideo", NeedsFilm);
		this.SetShown("GemLotteryButton", !IsFree);
		Node.Get<Button>("StartLotteryButton")!.Interactable = !turning;
		AdTicketBox.Release();
		if (NeedsFilm && !turning && Node.Find("AdTicketRoot") is { } place)
			AdTicketBox.Init(place, () =>
			{
				EventLog.LogEvent("rewarded_ticket_click", "position", "Lottery");
				Turn();
			});
	}

	void StartLottery()
	{
		SoundsManger.Instance.Play(SoundID.lottery_click);
		if (NeedsFilm)
		{
			SdkLogManager.LogAdButtonClickEvent("激励视频", AdsManager.Instance.getAdsCodeId(), "抽奖", "转盘抽奖");
			EventLog.LogEvent("rewarded_click", "position", "Lottery");
			AdsManager.Instance.WatchVideo(Turn, null, null, AdsManager.Instance.GetAdCodeIdByIndex(Placement), 10000);
		}
		else if (!IsFree && DataCenter.Instance.MyPlayerMsg?.BasicData.Diamond < LotteryManager.Price)
			ViewManager.Instance.OpenWindow(WindowID.Win_LackAssets, false, (string)TextManager.Instance["TXT_00099"], GetAssetsType.Gem);
		else
			Turn();
	}

	void Turn()
	{
		if (Lottery.otherFreeLottery > 0)
			Lottery.otherFreeLottery = 0;
		else if (Lottery.FreeGemLotteryCounts > 0)
			Lottery.FreeGemLotteryCounts--;
		turning = true;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgLotteryButtonState).Put("isHide", true));
		Game.Instance.SendExternalMsg(new LoteryMsg { LoteryType = LoteryType.GemLotery });
		SoundsManger.Instance.Play(SoundID.lottery_end);
		Wheel.Begin();
		ShowPrice();
		timeOut = RegisterTimer(TimeOut, GiveUp);
	}

	void GiveUp()
	{
		Game.Instance.SendExternalMsg(new LotteryGetFreeTimes());
		Wheel.Stop(0, () =>
		{
			Rest();
			ViewManager.Instance.OpenWindow(WindowID.Win_SystemTip, false, (string)TextManager.Instance["TXT_00324"]);
		});
	}

	void Rest()
	{
		turning = false;
		ShowPrice();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case LoteryMsg { LoteryType: LoteryType.GemLotery } result:
				timeOut?.Cancel();
				prize = result;
				RegisterTimer(LeastTurn, () => Wheel.Stop(Math.Max(0, Prizes.ToList().FindIndex(p => p.Id == result.ShowID)), () => Win(result)));
				break;
			// The model hears them after the screens.
			case LoteryAllInfoMsg or PlayerChipInfo when !turning:
				RegisterTimer(0, () =>
				{
					ShowPrizes();
					ShowPrice();
				});
				break;
		}
	}

	void Win(LoteryMsg result)
	{
		Rest();
		prize = null;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgLotteryButtonState).Put("isHide", false));
		ShowPrize(result);
	}

	/// <summary>Tells what was won.</summary>
	public static void ShowPrize(LoteryMsg result)
	{
		if (result.Count > 0)
			ReceiveRewardHandler.HandleGiftpackageReward([new() { Id = (uint)result.Id, Count = (uint)result.Count, Content = result.Chest }]);
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
		// Who does not wait for the wheel learns it all the same.
		if (prize is { } drawn)
			Timer.Register(0, () => ShowPrize(drawn));
	}
}
