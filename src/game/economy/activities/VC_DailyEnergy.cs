/*
 * Fills the "Day" and "Night" panels of free energy and shows how much energy the player has.
 * OnOpen sets the fixed texts and click handlers once, then RefreshDailyEnergy runs at once and
 * every second, so that the countdowns and buttons follow the clock. A claim starts a video, and
 * only the callback passed to WatchVideo sends GetDailyEnergy with the item's Id. The answer is
 * handled by Win_ActivitiesGiftBag, which also calls RefreshDailyEnergy when a DailyEnergyInit
 * message arrives.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player collect free energy at noon and in the evening by watching a video.</summary>
public sealed class VC_DailyEnergy : ViewComponetBase
{
	static ActivityManager Activities => ActivityManager.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.ReplaceText("TipText", TextManager.Instance[Texts.EnergyComesBack]);
		SetUp("Day", Texts.MiddayEnergy, VideoPlacement.DayTickets, () => Activities.Am_Item);
		SetUp("Night", Texts.EveningEnergy, VideoPlacement.NightTickets, () => Activities.Pm_Item);
		Node.Get<Button>("RefillButton")?.SetClick(() => ViewManager.Instance.OpenWindow(WindowID.Win_Energy));
		Events.VideoOffered(VideoPlacement.DayTickets);
		RefreshDailyEnergy();
		RegisterTimer(1, RefreshDailyEnergy, isLooped: true);
	}

	/// <summary>
	/// Takes a function instead of the item itself, because the handlers below outlive this call.
	/// Each click thus uses the item that ActivityManager holds at that moment, which may still be
	/// null.
	/// </summary>
	void SetUp(string name, string titleId, VideoPlacement placement, Func<DailyEnergyItem?> getItem)
	{
		if (Node.FindChildRecursive(name) is not { } panel)
			return;
		panel.ReplaceText("TitleText", TextManager.Instance[titleId]);
		panel.ReplaceText("GetDoubleText", TextManager.Instance[Texts.Claim]);
		panel.ReplaceText("GettedText", TextManager.Instance[Texts.Claimed]);
		panel.Get<Button>("GetDoubleButton")?.SetClick(() => Claim(getItem(), placement));
		// The mask covers the panel only while the energy is neither open nor claimed, so a click
		// on it explains the opening hours.
		panel.Get<Button>("MaskImage")?.SetClick(() =>
		{
			EventLog.LogEvent("tickets_reward_notopen");
			if (getItem() is { } item)
				Win_SystemTip.Open(OpeningHours(item));
		});
	}

	static string OpeningHours(DailyEnergyItem item) => TextManager.Instance.Fill(Texts.OpenFromTo, item.StartTime, item.EndTime);

	static void Claim(DailyEnergyItem? item, VideoPlacement placement)
	{
		if (item == null)
			return;
		AdsManager.Instance.WatchVideo(placement, () =>
		{
			Game.Instance.SendExternalMsg(new GetDailyEnergy { Id = item.Id });
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}

	public void RefreshDailyEnergy()
	{
		var (energy, maxEnergy) = (DataCenter.Instance.MyPlayerMsg?.BasicData?.Energy ?? 0, DataCenter.Instance.myTotalHealthPoint);
		this.ReplaceText("HealthPoint", $"{energy} / {maxEnergy}");
		// The cast prevents integer division, and the minimum of 1 prevents division by zero while
		// the maximum is still 0. For example, 18 of 25 fills the bar to 0.72.
		RewardBar.Fill(Node.FindChildRecursive("EnergyBar"), energy / (float)Math.Max(1, maxEnergy));
		Refresh("Day", Activities.Am_Item);
		Refresh("Night", Activities.Pm_Item);
	}

	/// <summary>Updates the panel for the free energy at noon ("Day") or in the evening ("Night").</summary>
	void Refresh(string name, DailyEnergyItem? item)
	{
		if (Node.FindChildRecursive(name) is not { } panel || item == null)
			return;
		// Exactly one of three states applies: claimed, open or waiting. A claimed item never
		// counts as open, so one of the button, the "GettedText" label and the mask is shown at a
		// time.
		var claimed = Activities.IsClaimed(item);
		var open = !claimed && ActivityManager.IsOpen(item);
		panel.ReplaceText("OpenTipText", OpeningHours(item));
		panel.ReplaceText("TicketText", $"+{item.Count1}");
		panel.ReplaceText("DiamondText", $"+{item.Count2}");
		panel.ReplaceText("WaitText", TimeHelper.GetRemainTime(Activities.GetNextEnergyOpenTime(item)));
		panel.SetShown("GetDoubleButton", open);
		panel.SetShown("GettedText", claimed);
		panel.SetShown("MaskImage", !open && !claimed);
		if (panel.Get<Image>() is { } background)
			background.Sprite = ResourceManager.Instance.Load<Sprite>(open ? "UI/kit/panel-gold" : "UI/kit/panel-night");
	}
}
