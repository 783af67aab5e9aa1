using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The window in which the player collects the league bonus, or watches a video to double it.</summary>
public sealed class Win_LeagueReward : UIWindowBase
{
	const float ResponseTimeout = 5;

	Action? onClosed;
	bool isCollecting, isVideoOffered;
	int shownCoins;

	static DataCenter Data => DataCenter.Instance;

	public static void Open(Action? onClosed = null) => ViewManager.Instance.OpenWindow(WindowID.Win_LeagueReward, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onClosed = paras.Get<Action>(0);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("GetRewardButton", null, () => Collect(isDouble: false));
		this.SetButton("WatchVedioButton", null, WatchVideo);
		OnStateChanged();
		Refresh();
		RegisterTimer(1, Refresh, isLooped: true);
		if (Archive.GetLeagueReward() == 0)
		{
			Archive.SetLeagueReward();
			Tutorial.ShowTip(Texts.CollectLeagueBonus);
		}
	}

	/// <summary>Updates the player's league and the maximum bonus, because both can change while the window is open.</summary>
	public override void OnStateChanged()
	{
		if (LeagueLevel.Of(Data.Login.playerLeagueLevel) is not { } league)
			return;
		this.SetText("TitleText", league.Name);
		GiftHelper.Show(Node, "LeagueIcon", league.Icon);
		this.SetText("CoinText", (league.CoinsAMinute * LeagueBonus.FullAfterSeconds / 60).ToString("0.#", TextManager.Instance.Numbers));
	}

	void Refresh()
	{
		if (isCollecting)
			return;
		shownCoins = LeagueBonus.Coins;
		this.SetText("TotalCoinText", GetValueHelper.Instance.GetValue(shownCoins));
		var time = TimeHelper.FormatWait(TimeSpan.FromSeconds(Math.Min(LeagueBonus.ElapsedSeconds, LeagueBonus.FullAfterSeconds)));
		this.SetText("TipText", TextManager.Instance.Fill(Texts.LeagueBonusSavedUp, time), LeagueBonus.ElapsedSeconds > 0);
		this.SetText("StateText", TextManager.Instance[LeagueBonus.IsFull ? "TXT_LeagueReward_Tip4" : "TXT_LeagueReward_Tip1"]);
		Node.Get<Image>("Fill")!.FillAmount = LeagueBonus.Progress;
		SetButtons(LeagueBonus.CanCollect);
		if (isVideoOffered || !LeagueBonus.CanCollect)
			return;
		isVideoOffered = true;
		Events.VideoOffered(Placement);
		if (!RemoveAdsBox.HasTicket(SpecialAdTicketType.LeagueBouns) && Node.FindChildRecursive("AdTicketRoot") is { } ticketRoot)
			AdTicketBox.Init(ticketRoot, () =>
			{
				Events.TicketChosen(VideoPlacement.LeagueBonus);
				Collect(isDouble: true);
			});
		RemoveAdsBox.Init(Node.FindChildRecursive("WatchVedioButton")!, () => Collect(isDouble: true), SpecialAdTicketType.LeagueBouns);
	}

	void SetButtons(bool enabled) =>
		Node.Get<Button>("GetRewardButton")!.Interactable = Node.Get<Button>("WatchVedioButton")!.Interactable = enabled;

	VideoPlacement Placement => onClosed != null ? VideoPlacement.LeagueBonusNews : VideoPlacement.LeagueBonus;

	void WatchVideo() => AdsManager.Instance.WatchVideo(Placement, () => Collect(isDouble: true));

	void Collect(bool isDouble)
	{
		if (isCollecting)
			return;
		isCollecting = true;
		SetButtons(false);
		Game.Instance.SendExternalMsg(new GetLeagueReward { IsDouble = isDouble });
		ViewManager.Instance.OpenCircleLoadingWindow();
		// Close the window after a timeout, because the server doesn't respond if it rejects the request for the league bonus.
		RegisterTimer(ResponseTimeout, () =>
		{
			ViewManager.Instance.CloseCircleLoadingWindow();
			CloseWindow();
		}, owner: this);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is not GetLeagueReward answer)
			return;
		var coins = answer.IsDouble ? shownCoins * 2 : shownCoins;
		List<VC_GiftItem> gifts =
		[
			new(ECSIndexHelper.Instance.GetCoinGlobalId(), coins),
			.. answer.Rewards.Select(static r => new VC_GiftItem((int)r.Id, r.Count)),
		];
		CloseWindow();
		ReceiveRewardHandler.Show(gifts);
		Events.LeagueBonusCollected(coins);
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
		RemoveAdsBox.Release();
		onClosed?.Invoke();
	}
}
