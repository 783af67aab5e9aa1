/*
 * Fills the career card and wires its buttons. Refresh runs Init once, redraws the texts, images
 * and energy from PVEServer, and keeps a one-second countdown going while energy is below 1.
 * UpdateButtonState separately greys the buttons and shows the lock state. CleanUp stops the
 * countdown, whose handle is kept in refreshTimer.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The career's card on the page with the game modes. Shows the player's current level and energy.</summary>
public sealed class VC_PveMatch : Component
{
	Timer? refreshTimer;
	bool init;

	static PVEServer Career => PVEServer.Instance;

	static string LevelName(int level) => $"{(string)TextManager.Instance["TXT_PVE_Level"]} {level}";

	void Init()
	{
		if (init)
			return;
		init = true;
		Node.Get<Button>("WatchVideoButton")!.SetClick(WatchVideo);
		Node.Get<Button>("HelpButton")!.SetClick(() =>
		{
			if (PVEManager.Instance.IsPVElocked())
				ShowLockedTip();
			else
				Win_Help.Open(PveUtility.FillEnergyInterval("TXT_PVE_Energy_Help"));
		});
		this.ReplaceText("SelectLevelText", TextManager.Instance["TXT_SelectLevel"]);
		Node.Get<Button>("SelectLevelButton")!.SetClick(() =>
		{
			if (PVEManager.Instance.IsPVElocked())
				ShowLockedTip();
			else
				Win_CheckpointSelected.Open(Refresh);
		});
	}

	static void WatchVideo()
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.CareerMap, static () =>
		{
			// The loading window opened after this request is closed by Refresh.
			Career.RequestRecoverEnergyByAds();
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}

	public void Refresh()
	{
		// The level window holds Refresh as its close callback, so it can run after this card is
		// gone.
		if (Gone)
			return;
		Init();
		ViewManager.Instance.CloseCircleLoadingWindow();
		var (text, image) = Career.GetSceneByCurrLevel() switch
		{
			GameSceneManager.SceneName.PVE_SB => ("TXT_PVE_Entrance_Directions_Nighttown", "block_pve_03"),
			GameSceneManager.SceneName.PVE_ST => ("TXT_PVE_Entrance_Directions_Beach", "block_pve_02"),
			_ => ("TXT_PVE_Entrance_Directions", "block_pve_01"),
		};
		this.ReplaceText("Name1", TextManager.Instance[text]);
		this.SetSprite("Ground", "UI/Stadiums_Block/" + image);
		this.ReplaceText("LevelText1", LevelName(Career.SelectBaseLevel));
		this.ReplaceText("LevelText2", LevelName(Career.SelectBaseLevel + 1));
		// On the last level, the text above names a level that doesn't exist, so it's hidden here.
		this.SetShown("LevelText2", Career.HasNextBaseLevel);
		this.ReplaceText("NoAdsBox", TextManager.Instance["TXT_PVE_NoAdsTip"]);
		this.SetShown("NoAdsBox", Career.RemainAdsCount < 1);
		this.ReplaceText("HealthPoint", $"{Career.energy}/{Career.dailyEnergyMax}");
		this.SetShown("RedTip", Career.recoverEnergyFlag);
		this.SetShown("MaskImage", Career.energy == 0);
		var offersVideo = VideoButtonShow();
		this.SetShown("WatchVideoButton", offersVideo);
		if (offersVideo)
			Events.VideoOffered(VideoPlacement.CareerMap);

		// Cancel the old timer first, or repeated refreshes would leave several running. With
		// energy of 1 or more, no timer remains.
		CleanUp();
		this.SetShown("EnergyBox", Career.energy < 1);
		if (Career.energy >= 1)
			return;
		PveUtility.ShowRemainTime(Node.Get<Text>("TipText"));
		refreshTimer = Timer.Register(1, () => PveUtility.ShowRemainTime(Node.Get<Text>("TipText")), isLooped: true, autoDestroyOwner: this);
	}

	/// <summary>
	/// The interval must be exceeded, not just reached: if it's 60, the button is still hidden
	/// after 60 and can appear after 61.
	/// </summary>
	static bool VideoButtonShow() => Career.energy == 0 && Career.adsRecoverCnt < Career.adsRecoverEnergyMax
		&& TimeHelper.utcNow - Career.lastAdsRecoverTime > Career.adsRecoverInterval;

	public void UpdateButtonState()
	{
		var locked = PVEManager.Instance.IsPVElocked();
		// Grey is only a look for SelectLevelButton: it still takes clicks and answers with the
		// locked tip.
		foreach (var name in new[] { "EnterButton", "SelectLevelButton" })
			if (Node.Get<GrayImage>(name) is { } gray)
				gray.SetGrayEnable(locked);
		this.ReplaceText("FansNum", $"{DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans ?? 0}/{PVEManager.UNLOCK_PVE_FANS}");
		this.SetShown("LockedBox", locked);
	}

	public void ShowLockedTip() =>
		Win_TipBox.Open(TextManager.Instance["TXT_PveLockedTip"]);

	public void CleanUp()
	{
		Timer.Cancel(refreshTimer);
		refreshTimer = null;
	}
}
