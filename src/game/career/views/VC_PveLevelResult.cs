using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>After a career level: on to the next, or what a defeat leaves open. It is the only place between levels where energy is spent.</summary>
public sealed class VC_PveLevelResult : ViewComponetBase
{
	/// <summary>Seconds that a won level is celebrated, and that a lost one may go on.</summary>
	const float WinTime = 1.6f, ContinueTime = 8, EnergyTime = 0.8f;

	const int SkipVideo = 25, ContinueVideo = 15;

	Button restartButton = null!, restartButton2 = null!, adsRestartButton = null!;
	Timer? pending;
	bool win, end, skipMatch;

	static PVEServer Career => PVEServer.Instance;

	static bool FirstLevel => Career.CurrLevel is { subNum: 1 };

	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		win = paras.Get<bool>(0);
		(end, skipMatch) = (false, false);
		Node.Child("WinBox")!.Active = win;
		Node.Child("LoseBox")!.Active = !win;
		EventLog.LogEvent(win ? "finish_sub_level" : "failed_sub_level", "level_id", Career.Level_id);
		NoteEnd();
		if (win)
			OnWin();
		else
			OnLose(Node.Child("LoseBox")!);
	}

	void NoteEnd()
	{
		if (Career.CurrLevel is not { } level)
			return;
		_ = long.TryParse(Stored.GetText("GamePlayDuration"), CultureInfo.InvariantCulture, out var from);
		SdkLogManager.LogEndPlayEvent("休闲模式", $"{level.baseNum}", $"{level.baseNum}-{level.subNum}", win ? "success" : "fail", (int)Game.Instance.MyScore,
			(int)(TimeHelper.utcNow - from), 0, "no", level.subNum * 100 / 5, "", 0);
	}

	/// <summary>Once the player has decided, nothing else may decide for him.</summary>
	void After(float seconds, Action action)
	{
		Timer.Cancel(pending);
		pending = RegisterTimer(seconds, () =>
		{
			if (!end)
				action();
		});
	}

	void Commit()
	{
		end = true;
		Timer.Cancel(pending);
	}

	static void Play(bool showAnim) => ViewManager.Instance.SwitchView(ViewID.PvePrepareView, showAnim);

	static void EndGame() => ViewManager.Instance.SwitchView(ViewID.PveBackView);

	// Won

	void OnWin()
	{
		Write(Node.Child("WinBox")!, "ResultText", "TXT_PVE_Challenge_Success");
		if (Career.CurrLevelInfo is { rewards.Count: > 0 } level && Career.SelectBaseLevel == Career.PlayerBaseLevel)
			RegisterTimer(0.6f, () => ShowRewards(level));
		else
			StartWinAnim();
	}

	void ShowRewards(PveLevelSetting level) => ViewManager.Instance.OpenWindow(WindowID.Win_RecieveGifts, true,
		level.rewards.Select(static r => new VC_GiftItem(r.id, r.count)).ToList(), new Action(StartWinAnim));

	void StartWinAnim()
	{
		var next = Career.NextLevelInfo;
		if (next == null)
		{
			After(WinTime, EndGame);
			return;
		}
		ViewManager.Instance.GetWidget(WidgetID.GW_PveBoard)?.GetBelow<GW_PveBoard>()?.MoveToNextLevel();
		if (next.baseNum == Career.CurrBaseLevel)
		{
			After(WinTime, static () =>
			{
				Career.MoveToNextLevel();
				Play(false);
			});
			return;
		}
		EventLog.LogEvent("level_up", "level", Career.CurrBaseLevel);
		if (Career.energy > 0)
			ViewStartCourtine(MoveBaseLevel());
		else
			AskForEnergy();
	}

	static IEnumerator MoveBaseLevel()
	{
		Career.MoveToNextLevel();
		Career.RequestConsumeEnergy();
		yield return GameSceneManager.Instance.SwitchArtScene(Career.GetSceneByCurrLevel());
		Play(true);
	}

	void AskForEnergy()
	{
		if (Career.energyReset)
			ViewManager.Instance.OpenWindow(WindowID.Win_PveEnergy, false, new Action(() => ViewStartCourtine(OnClosePveEnergyWindow())));
		else
			Lesson.Say("TXT_PVE_EnergyLack_Tutorial", EndGame);
	}

	IEnumerator OnClosePveEnergyWindow()
	{
		yield return null;
		if (Career.energy < 1)
			EndGame();
		else if (win)
			yield return MoveBaseLevel();
		else
			ReturnToStartLevel(true);
	}

	// Lost

	void OnLose(Node box)
	{
		Career.UpdateSeriesLose();
		restartButton = box.Get<Button>("RestartButton")!;
		restartButton2 = box.Get<Button>("RestartButton2")!;
		adsRestartButton = box.Get<Button>("AdsRestartButton")!;
		foreach (var button in new[] { restartButton, restartButton2 })
		{
			button.SetClick(OnRestartButtonClick);
			button.Node.Find("ConsumeEnergy")!.Active = !FirstLevel;
			button.Node.Find("NotConsumeEnergy")!.Active = FirstLevel;
		}
		adsRestartButton.SetClick(OnAdsButtonClick);
		Write(box, "ResultText", "TXT_00285");
		box.Find("EnergyBox")!.Active = false;
		if (Career.CurrLevelInfo is { } level)
		{
			box.Get<Text>("LevelText")!.Value = $"{(string)TextManager.Instance["TXT_PVE_Level"]} {level.baseNum}-{level.subNum}";
			box.Get<Text>("LevelDescText")!.Value = level.GetDesc();
		}
		box.Get<Text>("HealthPoint")!.Value = $"{Career.energy} / {Career.dailyEnergyMax}";
		PveUtility.ShowRemainTime(box.Get<Text>("TipText"));
		AdTicketBox.Init(box.Find("AdTicketRoot")!, OnAdTicketButtonClick);
		UpdateLoseButtonAndAnim();
	}

	void UpdateLoseButtonAndAnim()
	{
		var hasAds = Career.RemainAdsCount > 0;
		if (FirstLevel)
			Offer(hasAds && Career.CanSkipLevel() && PVEManager.Instance.ShowPVEGuide() != 4 ? true : null);
		else if (hasAds)
		{
			Offer(false);
			After(ContinueTime, () => Offer(Career.CanSkipLevel() ? true : null));
		}
		else
			Offer(null);
	}

	/// <param name="skip">a video leaves the level out, or lets the player go on; null for neither</param>
	void Offer(bool? skip)
	{
		skipMatch = skip == true;
		adsRestartButton.Node.Active = restartButton2.Node.Active = skip != null;
		restartButton.Node.Active = skip == null;
		adsRestartButton.Label!.Value = TextManager.Instance[skipMatch ? "TXT_01015" : "TXT_00137"];
		AdTicketBox.Show(skip != null);
		if (skip == false)
			SdkLogManager.LogAdButtonShowEvent("激励视频", AdsManager.Instance.getAdsCodeId(), "复活", ContinueVideo);
	}

	void OnAdsButtonClick()
	{
		if (end)
			return;
		EventLog.LogEvent("rewarded_click", "position", skipMatch ? "PVESkipMatch" : "PVEResult");
		// The offer must not change while the video runs.
		Timer.Cancel(pending);
		if (!skipMatch && GameConfigurations.Instance.GetMyConfig<bool>("NoAds"))
			ContinueGame();
		else
			AdsManager.Instance.WatchVideo(skipMatch ? SkipLevel : ContinueGame, null, null, AdsManager.Instance.GetAdCodeIdByIndex(skipMatch ? SkipVideo : ContinueVideo), 10000);
	}

	void OnAdTicketButtonClick()
	{
		if (end)
			return;
		if (skipMatch)
			SkipLevel();
		else
		{
			EventLog.LogEvent("rewarded_ticket_click", "position", "PVEResult");
			ContinueGame();
		}
	}

	void SkipLevel()
	{
		Commit();
		Career.SkilMatch();
		Career.MoveToNextLevel();
		Play(false);
	}

	void ContinueGame()
	{
		Commit();
		Career.RestartCurrLevel();
		Career.RequestRestartLevel();
		Play(false);
	}

	void OnRestartButtonClick()
	{
		if (end)
			return;
		Timer.Cancel(pending);
		if (FirstLevel)
			ReturnToStartLevel(false);
		else if (Career.energy > 0)
			ReturnToStartLevel(true);
		else
			AskForEnergy();
	}

	void ReturnToStartLevel(bool consumeEnergy)
	{
		Commit();
		if (!consumeEnergy)
		{
			Restart();
			return;
		}
		Career.RequestConsumeEnergy();
		Node.Child("LoseBox")!.Find("EnergyBox")!.Active = true;
		RegisterTimer(EnergyTime, Restart);

		static void Restart()
		{
			Career.ReturnToStartLevel();
			Play(true);
		}
	}

	static void Write(Node box, string name, string textId)
	{
		if (box.Get<Text>(name) is { } text)
			text.Value = TextManager.Instance[textId];
	}

	// Players go on moving behind the result.
	public override void OnFixedUpdate()
	{
		GetKeeper().OnFixedUpdate();
		GetShooter().OnFixedUpdate();
		ball?.OnFixedUpdate();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgPveBackMainview)
			Commit();
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
	}
}
