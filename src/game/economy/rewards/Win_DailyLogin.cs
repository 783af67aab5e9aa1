using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The login calendar, which has a reward for each day.</summary>
public sealed class Win_DailyLogin : UIWindowBase
{
	/// <summary>The number of days on each page of the login calendar.</summary>
	const int k_cycle_length = 14;

	/// <summary>The first day on the last page of the login calendar. This page is repeated forever.</summary>
	const int k_cycle_start = 29;

	const float ButtonDelay = 0.7f, PopTime = 0.35f;

	const float CloseDelay = 1.2f;

	const int SecondsOfDay = 86400;

	readonly DailyLoginDetailPanel detailPanel = new();
	Action? _callbackOnClose;
	Node? closeButton, rewardButton;

	static DailyAward? Calendar => DataCenter.Instance.MyPlayerMsg?.BasicData?.DailyAwards;

	/// <summary>Whether the Back key closes the window. It doesn't until the player has collected today's login reward.</summary>
	public override bool EscKeyBack => closeButton is { Active: true };

	/// <summary>Returns the position of a day on its page of the login calendar, starting at 1.</summary>
	/// <param name="startIndex">The index of the first day on the same page, starting at 0</param>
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

	/// <summary>Returns the time until the player can collect the next login reward, as a text.</summary>
	public static string TimeToNextDay()
	{
		// If the login calendar only starts tomorrow, the time since its start is negative. The second modulo corrects this.
		var secondsLeft = (SecondsOfDay - (TimeHelper.utcNow - (Calendar?.StartAwardTime ?? 0)) % SecondsOfDay) % SecondsOfDay;
		return TimeHelper.FormatWait(TimeSpan.FromSeconds(secondsLeft));
	}

	/// <summary>Updates the time until the next login reward, both above the calendar and on the card of the next day.</summary>
	public static void ShowTime(Node page)
	{
		page.SetText("TimeText", TimeToNextDay());
		foreach (var day in page.AllBelow<SignRewardItem>())
			day.ShowTime();
	}

	/// <summary>Shows the page of the login calendar that contains the current day.</summary>
	public static void ShowDays(Node grid, DailyLoginDetailPanel detailPanel)
	{
		if (Calendar is not { } calendar)
			return;
		var currentDay = GetLoopDayIndex(calendar.Loginlastawardindex, out var start);
		for (var i = 0; i < k_cycle_length && start + i < calendar.LoginAwardDatas.Count; i++)
		{
			var day = UITools.GetItem(grid, i).Get<SignRewardItem>();
			day?.SetRewardItemInfo(calendar.LoginAwardDatas[start + i], i + 1, detailPanel);
			if (i + 1 == currentDay && !DataCenter.Instance.Login.isShowLoginReward)
				day?.SetNextRewardItemInfo();
		}
	}

	public static void Open(Action onClosed) => ViewManager.Instance.OpenWindow(WindowID.Win_DailyLogin, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		_callbackOnClose = paras.Get<Action>(0);
		detailPanel.Init(Node);
		this.SetText("TitleText", TextManager.Instance[Texts.DailyLogin]);
		this.SetText("TipText", TextManager.Instance[Texts.ComeBackEveryDay]);
		closeButton = this.SetButton("CloseButton", null, CloseWindow)?.Node;
		rewardButton = this.SetButton("RewardButton", TextManager.Instance[Texts.Claim], Claim)?.Node;
		DisplayRewardOfThisCycle();
		RegisterTimer(1, () => ShowTime(Node), isLooped: true);
	}

	public void DisplayRewardOfThisCycle()
	{
		if (Node.FindChildRecursive("Grid") is { } grid)
			ShowDays(grid, detailPanel);
		ShowTime(Node);
		var isRewardDue = DataCenter.Instance.Login.isShowLoginReward;
		if (closeButton != null)
			closeButton.Active = !isRewardDue;
		if (rewardButton == null)
			return;
		rewardButton.Active = false;
		if (isRewardDue)
			WindowStartCourtine(PopButton(rewardButton));
	}

	static IEnumerator PopButton(Node button)
	{
		yield return Wait.Seconds(ButtonDelay);
		button.Active = true;
		button.LocalScale = Vector3.Zero;
		Tween.Scale(button, Vector3.One, PopTime).With(Ease.Spring);
	}

	// Disable the button until the server responds, so that a second click doesn't request the same login reward again.
	void Claim()
	{
		Game.Instance.SendExternalMsg(new GetReward());
		if (rewardButton?.Get<Button>() is not { } button)
			return;
		button.Interactable = false;
		RegisterTimer(ViewManager.CIRCLE_LOADING_WAIT_TIME, () =>
		{
			button.Interactable = true;
			// The server hasn't responded, so let the player close the window and collect the login reward later.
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
			// A new day has started.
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
		if (gifts.Count > 0)
			ReceiveRewardHandler.Show(gifts, answer.Chest, () => RegisterTimer(CloseDelay, CloseWindow), alreadySeen: true);
		DisplayRewardOfThisCycle();
	}

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.OpDailyRewardClose));
		detailPanel.Clean();
		_callbackOnClose?.Invoke();
		// If the game has closed this window before the player could collect today's login reward, don't mark the reward as seen. The hub
		// then offers it again.
		if (EscKeyBack)
			DataCenter.Instance.Login.MarkLoginRewardSeen();
	}
}
