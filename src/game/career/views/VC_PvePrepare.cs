using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Prepares the next career task and announces a new level.</summary>
public sealed class VC_PvePrepare : ViewComponetBase
{
	const float BannerTime = 1.8f, EnergyShownAt = 0.4f, EnergyHiddenAt = 1.4f;

	static PVEServer Career => PVEServer.Instance;

	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Career.BeforeLevelPrepare();
		var showAnim = paras.Get<bool>(0);
		PVEWidgetManager.Instance.Hide();
		foreach (var part in Node.Children)
			part.Active = showAnim;
		ReportStart(showAnim);
		if (showAnim)
			Announce();
		else
			Play();
	}

	static void Play() => ViewManager.Instance.SwitchView(ViewID.GameView7);

	void Announce()
	{
		var level = Career.CurrBaseLevel;
		// Hide the opponent's character, because the list of rewards would cover half of it.
		PVEServer.ShowOpponent(false);
		this.ReplaceText("NumberText", TextManager.Instance.Fill("TXT_PVE_Level2", level));
		this.ReplaceText("LevelText", PVEServer.GetLevelName(level));
		ShowPrizes(Career.GetRewards(level));
		this.ReplaceText("TaskText", Career.CurrLevelInfo?.GetDesc() ?? "");
		var energyBox = Node.FindChildRecursive("EnergyBox")!;
		energyBox.Active = false;
		RegisterTimer(EnergyShownAt, () =>
		{
			energyBox.Active = Career.EnergySpent;
			Career.ResetEnergySpent();
			Node.Get<Text>("EnergyText")!.Value = $"{Career.energy}/{Career.dailyEnergyMax}";
		});
		RegisterTimer(EnergyHiddenAt, () => energyBox.Active = false);
		RegisterTimer(BannerTime, Play);
		if (Node.FindChildRecursive("Banner") is { } banner)
		{
			banner.LocalScale = new(0.6f);
			Tween.Scale(banner, System.Numerics.Vector3.One, 0.3f).With(Ease.Spring);
		}
	}

	/// <summary>Shows the rewards for the last task of a level.</summary>
	void ShowPrizes(List<PveLevelReward> prizes)
	{
		var boxes = Node.FindChildRecursive("Prizes")!.Children;
		// If there isn't enough space for all rewards, show the first ones and the last one, because the last one is the best.
		if (prizes.Count > boxes.Count)
			prizes = [.. prizes[..(boxes.Count - 1)], prizes[^1]];
		for (var i = 0; i < boxes.Count; i++)
		{
			boxes[i].Active = i < prizes.Count;
			if (i >= prizes.Count)
				continue;
			var rewardLook = GiftLook.Of((uint)prizes[i].id, prizes[i].count);
			boxes[i].SetSprite("Icon", rewardLook.ImagePath);
			boxes[i].ReplaceText("Count", rewardLook.Count);
		}
	}

	static void ReportStart(bool showAnim)
	{
		if (showAnim)
			EventLog.LogEvent("level_start", "level", Career.CurrBaseLevel);
		EventLog.LogEvent("start_sub_level", "level_id", Career.Level_id);
		if (Career.CurrLevel is { } level)
			Events.CareerTaskStarted(level.baseNum, level.subNum);
		SavedSettings.Set("GamePlayDuration", TimeHelper.utcNow.ToString(CultureInfo.InvariantCulture));
	}

	public override void OnClose()
	{
		base.OnClose();
		PVEWidgetManager.Instance.Show();
		PVEServer.ShowOpponent(Career.NeedRobot());
		Career.PrepareLevel();
		AdsManager.Instance.ShowInterstitialBetweenRetries("closePvePrepare");
	}
}
