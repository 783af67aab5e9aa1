using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A reward for every day on which the player comes back. Takes what goes on when it closes.</summary>
public sealed class Win_DailyLogin : UIWindowBase
{
	/// <summary>Days on one page; from the last page's first day on it stays.</summary>
	const int k_cycle_length = 14, k_cycle_start = 29;

	const float ButtonDelay = 0.7f, Spring = 0.35f;

	/// <summary>Seconds in which the day is seen to be done. There is nothing else to do here.</summary>
	const float CloseDelay = 1.2f;

	const int SecondsOfDay = 86400;

	readonly DailyLoginDetailPanel panel = new();
	Action? _callbackOnClose;
	Node? closeButton, rewardButton;

	static DailyAward? Calendar => DataCenter.Instance.MyPlayerMsg?.BasicData?.DailyAwards;

	/// <summary>The player takes today's reward first.</summary>
	public override bool EscKeyBack => closeButton is { Active: true };

	/// <summary>The place of a day on its page, from 1.</summary>
	/// <param name="day">from 1</param>
	/// <param name="startIndex">the first day of the page, from 0</param>
	public static int GetLoopDayIndex(uint day, out int startIndex)
	{
		startIndex = day switch
		{
			<= k_cycle_length => 0,
			< k_cycle_start => k_cycle_length,
			_ => k_cycle_start - 1,
		};
		return (int)(Math.Max(day, 1) - 1) % k_cycle_length + 1;
	}

	/// <summary>Days are counted from the start of the calendar.</summary>
	public static string TimeToNextDay()
	{
		// The next page may begin tomorrow.
		var left = (SecondsOfDay - (TimeHelper.utcNow - (Calendar?.StartAwardTime ?? 0)) % SecondsOfDay) % SecondsOfDay;
		return TimeHelper.FormatWait(TimeSpan.FromSeconds(left));
	}

	/// <summary>Fills the cells of a page with the days around the present one.</summary>
	public static void ShowDays(Node grid, DailyLoginDetailPanel panel)
	{
		if (Calendar is not { } calendar)
			return;
		var turn = GetLoopDayIndex(calendar.Loginlastawardindex, out var start);
		for (var i = 0; i < k_cycle_length && start + i < calendar.LoginAwardDatas.Count; i++)
		{
			var day = UITools.GetItem(grid, i).Get<SignRewardItem>();
			day?.SetRewardItemInfo(calendar.LoginAwardDatas[start + i], i + 1, panel);
			if (i + 1 == turn && !DataCenter.Instance.Login.isShowLoginReward)
				day?.SetNextRewardItemInfo();
		}
	}

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_DailyLogin, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		_callbackOnClose = paras.Get<Action>(0);
		panel.Init(Node);
		this.SetText("TitleText", TextManager.Instance[Texts.DailyLogin]);
		this.SetText("TipText", TextManager.Instance[Texts.ComeBackEveryDay]);
		closeButton = this.SetButton("CloseButton", null, CloseWindow)?.Node;
		rewardButton = this.SetButton("RewardButton", TextManager.Instance[Texts.Claim], Claim)?.Node;
		DisplayRewardOfThisCycle();
		RegisterTimer(1, ShowTime, isLooped: true);
	}

	void ShowTime() => this.SetText("TimeText", TimeToNextDay());

	public void DisplayRewardOfThisCycle()
	{
		ShowTime();
		if (Node.FindChildRecursive("Grid") is { } grid)
			ShowDays(grid, panel);
		var due = DataCenter.Instance.Login.isShowLoginReward;
		if (closeButton != null)
			closeButton.Active = !due;
		if (rewardButton == null)
			return;
		rewardButton.Active = false;
		if (due)
			WindowStartCourtine(PopButton(rewardButton));
	}

	static IEnumerator PopButton(Node button)
	{
		yield return Wait.Seconds(ButtonDelay);
		button.Active = true;
		button.LocalScale = Vector3.Zero;
		Tween.Scale(button, Vector3.One, Spring).With(Ease.Spring);
	}

	// A second press would ask for the same day again.
	void Claim()
	{
		Game.Instance.SendExternalMsg(new GetReward());
		if (rewardButton?.Get<Button>() is not { } button)
			return;
		button.Interactable = false;
		RegisterTimer(ViewManager.CIRCLE_LOADING_WAIT_TIME, () =>
		{
			button.Interactable = true;
			// Nobody answered: the player may leave and try later.
			if (closeButton != null)
				closeButton.Active = true;
		});
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case GetReward answer: HandleResponse(answer); break;
			// Midnight has come while he looked: what he had not taken yet lies in his mail, and the next day is due.
			case ShowLoginReward: DisplayRewardOfThisCycle(); break;
		}
	}

	void HandleResponse(GetReward answer)
	{
		List<VC_GiftItem> gifts = [];
		foreach (var reward in answer.RewardList)
		{
			gifts.Add(new((int)reward.GlobalId, (int)reward.Count));
			Events.DailyLoginRewardReceived(reward.GlobalId);
		}
		DataCenter.Instance.Login.MarkLoginRewardSeen();
		// An empty answer says that the day was claimed before, perhaps on another device.
		if (gifts.Count > 0)
		{
			if (Calendar is { } calendar)
				calendar.Loginlastawardindex++;
			var chests = new Queue<ChestContent>(answer.Chest);
			RewardFlight.Show(gifts, () => ReceiveRewardHandler.OpenChests(chests, () => RegisterTimer(CloseDelay, CloseWindow)), alreadySeen: true);
		}
		DisplayRewardOfThisCycle();
	}

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.OpDailyRewardClose));
		panel.Clean();
		_callbackOnClose?.Invoke();
		// Who was called away before he could take it finds it due when he comes back.
		if (EscKeyBack)
			DataCenter.Instance.Login.MarkLoginRewardSeen();
	}
}
