using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows whether the player has won or lost a career task, and lets them continue.</summary>
public sealed class VC_PveLevelResult : ViewComponetBase
{
	/// <summary>How long the game shows that the player has won a career level without rewards, in seconds.</summary>
	const float LevelWonTime = 1.6f;

	/// <summary>How long the game shows that the player has won a single career task, in seconds.</summary>
	const float TaskWonTime = 0.9f;

	/// <summary>How long the player's character celebrates before the rewards cover them, in seconds.</summary>
	const float CheerTime = 1.1f;

	const float EnergyDisplayTime = 0.8f, PulseTime = 1.5f;

	/// <summary>
	/// How long the buttons ignore clicks after a lost career task, in seconds. Otherwise, a player who is still clicking to save the ball
	/// could press a button by accident.
	/// </summary>
	const float InputDelay = 0.8f;

	/// <summary>
	/// The lowest opacity of the pulsing restart button. It never becomes invisible, because the player can always click on it.
	/// </summary>
	const float MinPulseOpacity = 0.8f;

	Button restartButton = null!, restartButton2 = null!, adsRestartButton = null!;
	Timer? delayedActionTimer;
	bool hasWonTask, isChoiceMade, skipMatch, promptsForEnergy;

	/// <summary>Whether the player has won the career level and has seen its rewards.</summary>
	bool isLevelDone;

	static PVEServer Career => PVEServer.Instance;

	/// <summary>
	/// Whether the player is between two attempts: they have lost a career task or won a level, and the next attempt hasn't started yet.
	/// </summary>
	public bool IsBetweenLevels => !isChoiceMade && (!hasWonTask || isLevelDone);

	static bool FirstLevel => Career.CurrLevel is { subNum: 1 };

	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		hasWonTask = paras.Get<bool>(0);
		isChoiceMade = skipMatch = promptsForEnergy = isLevelDone = false;
		Node.Child("WinBox")!.Active = hasWonTask;
		Node.Child("LoseBox")!.Active = !hasWonTask;
		EventLog.LogEvent(hasWonTask ? "finish_sub_level" : "failed_sub_level", "level_id", Career.Level_id);
		ReportTaskEnd();
		if (hasWonTask)
			OnWin();
		else
			OnLose(Node.Child("LoseBox")!);
	}

	void ReportTaskEnd()
	{
		if (Career.CurrLevel is not { } level)
			return;
		_ = long.TryParse(SavedSettings.GetText("GamePlayDuration"), CultureInfo.InvariantCulture, out var startTime);
		Events.CareerTaskEnded(level.baseNum, level.subNum, hasWonTask, (int)Game.Instance.MyScore, (int)(TimeHelper.utcNow - startTime),
			level.subNum * 100 / 5);
	}

	/// <summary>Runs an action after a delay, unless the player has already left the result of the career task.</summary>
	void RunAfterDelay(float seconds, Action action)
	{
		Timer.Cancel(delayedActionTimer);
		delayedActionTimer = RegisterTimer(seconds, () =>
		{
			if (isChoiceMade)
				return;
			if (Win_MatchMenu.IsOpen)
				RunAfterDelay(seconds, action);
			else
				action();
		});
	}

	void MarkChoiceMade()
	{
		isChoiceMade = true;
		Timer.Cancel(delayedActionTimer);
		// The player has already decided what to do after losing the task. Remove the button that uses an ad ticket, because another click would
		// now waste a ticket.
		AdTicketBox.Release();
	}

	static void PrepareTask(bool showAnim) => ViewManager.Instance.SwitchView(ViewID.PvePrepareView, showAnim);

	static void EndGame() => VC_PveBack.Open();

	// Won

	void OnWin()
	{
		var next = Career.NextLevelInfo;
		var gifts = GetAndReportRewards();
		GW_PveBoard.Shown?.MoveToNextLevel();
		Cheer();
		if (next != null && next.baseNum == Career.CurrBaseLevel)
		{
			ShowWinText(TextManager.Instance.Fill("TXT_PVE_TaskOf", next.subNum, Career.GetLevelRecords(next.baseNum).Count), levelWon: false);
			if (gifts.Count > 0)
				RewardFlight.Show(gifts, GoToNextTask);
			else
				GoToNextTask();
			return;
		}

		if (gifts.Count > 0)
		{
			Node.Child("WinBox")!.Active = false;
			// Block all clicks until the window with the rewards opens. Otherwise, the player could leave without seeing their rewards.
			ViewManager.Instance.OpenWindow(WindowID.Win_EmptyBlock);
			RunAfterDelay(CheerTime, () => ReceiveRewardHandler.ShowCareerRewards(gifts, LeaveLevel));
		}
		else
		{
			ShowWinText(TextManager.Instance["TXT_PVE_Challenge_Success"], levelWon: true);
			RunAfterDelay(LevelWonTime, LeaveLevel);
		}
		var ads = AdsManager.Instance;
		if (Career.CurrBaseLevel >= ads.interstitialAdsCfg.pveBaseLevelLimit)
			ads.ShowInterstitialAds("Pve_Win");
	}

	/// <summary>Returns the rewards that the server has paid for the task.</summary>
	static List<VC_GiftItem> GetAndReportRewards()
	{
		var gifts = Career.CurrLevelInfo is { } level && Career.HasReward ? level.rewards.ConvertAll(static r => new VC_GiftItem(r.id, r.count)) : [];
		foreach (var gift in gifts)
			Events.CareerRewardReceived(gift.number, isDiamonds: gift.id != ECSIndexHelper.Instance.GetCoinGlobalId());
		return gifts;
	}

	/// <summary>Shows a text after the player has won a career task or level.</summary>
	void ShowWinText(string text, bool levelWon)
	{
		var box = Node.Child("WinBox")!;
		box.Active = true;
		box.SetShown("Glow", levelWon);
		box.SetShown("ResultText", levelWon);
		box.SetShown("TaskText", !levelWon);
		box.Get<Text>(levelWon ? "ResultText" : "TaskText")!.Value = text;
	}

	static void Cheer() => Player.GetMyPlayer()?.CrossFaceClip(AnimationId.StRoundWin01 + Chance.Visual.Next(3), 0.12f);

	void GoToNextTask() => RunAfterDelay(TaskWonTime, static () =>
	{
		Career.MoveToNextLevel();
		PrepareTask(false);
	});

	void LeaveLevel()
	{
		if (Career.NextLevelInfo == null)
		{
			if (Career.HasReward)
				Win_CareerWon.Open(static () => VC_PveBack.Open(PveUtility.ShowMap));
			else
				EndGame();
			return;
		}
		EventLog.LogEvent("level_up", "level", Career.CurrBaseLevel);
		isLevelDone = true;
		GW_PveBoard.Shown?.ShowTask(false);
		if (Career.energy > 0)
			ViewStartCourtine(ContinueWithEnergy());
		else
			AskForEnergy();
	}

	static IEnumerator MoveBaseLevel()
	{
		Career.MoveToNextLevel();
		Career.RequestConsumeEnergy();
		yield return GameSceneManager.Instance.SwitchArtScene(Career.GetSceneByCurrLevel());
		PrepareTask(true);
	}

	void AskForEnergy()
	{
		promptsForEnergy = !Career.energyReset;
		if (Career.energyReset)
			Win_PveEnergy.Open(() => ViewStartCourtine(OnClosePveEnergyWindow()));
		else
			Tutorial.Say("TXT_PVE_EnergyLack_Tutorial", EndGame);
	}

	IEnumerator OnClosePveEnergyWindow()
	{
		yield return null;
		if (Career.energy < 1)
			EndGame();
		else
			yield return ContinueWithEnergy();
	}

	/// <summary>Spends energy on the next attempt. If a friend is inviting the player, waits for the answer first.</summary>
	IEnumerator ContinueWithEnergy()
	{
		if (IsInvited)
		{
			if (hasWonTask)
				ShowWinText(TextManager.Instance["TXT_PVE_Challenge_Success"], levelWon: true);
			yield return Wait.Until(static () => !IsInvited && !Win_MatchMenu.IsOpen);
		}
		// In the meantime, the player may have clicked on another button.
		if (isChoiceMade)
			yield break;
		MarkChoiceMade();
		if (hasWonTask)
			yield return MoveBaseLevel();
		else
			ReturnToStartLevel(true);
	}

	static bool IsInvited => DataCenter.Instance.InviterName.Length > 0;

	// Lost

	void OnLose(Node box)
	{
		var inputGroup = box.GetOrAdd<CanvasGroup>();
		inputGroup.Interactable = false;
		RegisterTimer(InputDelay, () => inputGroup.Interactable = true);
		Career.UpdateSeriesLose();
		GW_PveBoard.Shown?.ShowTask(false);
		PVEServer.ShowOpponent(false);
		ball?.ResetBallState();
		ViewStartCourtine(PlayDisappointment());
		restartButton = box.Get<Button>("RestartButton")!;
		restartButton2 = box.Get<Button>("RestartButton2")!;
		adsRestartButton = box.Get<Button>("AdsRestartButton")!;
		foreach (var button in new[] { restartButton, restartButton2 })
		{
			button.SetClick(OnRestartButtonClick);
			button.Node.FindChildRecursive("ConsumeEnergy")!.Active = !FirstLevel;
			button.Node.FindChildRecursive("NotConsumeEnergy")!.Active = FirstLevel;
		}
		adsRestartButton.SetClick(OnAdsButtonClick);
		box.ReplaceText("ResultText", Career.DefeatAdvice);
		box.ReplaceText("ReasonText", Career.DefeatReason);
		box.FindChildRecursive("EnergyBox")!.Active = false;
		if (Career.CurrLevelInfo is { } level)
		{
			box.Get<Text>("LevelText")!.Value = $"{(string)TextManager.Instance["TXT_PVE_Level"]} {level.baseNum}-{level.subNum}";
			box.Get<Text>("LevelDescText")!.Value = level.GetDesc();
			box.Get<Image>("ModeIcon")!.Sprite = GW_PveBoard.LoadTaskIcon(level.Kind, true);
		}
		ShowTasks(box);
		ShowEnergy(box);
		RegisterTimer(1, () => ShowEnergy(box), isLooped: true);
		Tween.Fade(restartButton2.Node.GetOrAdd<CanvasGroup>(), MinPulseOpacity, PulseTime).With(Ease.Linear).Loop();
		AdTicketBox.Init(box.FindChildRecursive("AdTicketRoot")!, OnAdTicketButtonClick);
		UpdateLoseButtonAndAnim();
	}

	/// <summary>Shows how disappointed the player's character is after losing a career task.</summary>
	IEnumerator PlayDisappointment()
	{
		// Wait two frames, until the menu page behind this view has moved the player's character to the right position.
		yield return null;
		yield return null;
		if (Player.GetMyPlayer() is not { } me)
			yield break;
		me.IsSad = true;
		me.CrossFaceClip(AnimationId.PlayerRoundLose01, 0.2f);
		yield return Wait.Seconds(AnimationManager.Instance.GetClipLength(me.Animator, AnimationId.PlayerRoundLose01));
		MenuPlayer.PlayIdle();
	}

	/// <summary>Shows which tasks of the level have been won, and which one the player has just lost.</summary>
	static void ShowTasks(Node box)
	{
		var tasks = box.FindChildRecursive("Tasks")!.Children;
		var currentTask = (Career.CurrLevel?.subNum ?? 1) - 1;
		for (var i = 0; i < tasks.Count; i++)
		{
			var icon = i < currentTask ? "UI/kit/step-done" : i == currentTask ? "UI/kit/step-now" : "UI/kit/step-next";
			tasks[i].Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(icon);
			tasks[i].SetShown("Ball", i == currentTask);
			if (tasks[i].TryFind("Way")?.Get<Image>() is { } connector)
				connector.Colour = i < currentTask ? Colour.Parse("#FFC22E") : Colour.Parse("#3E6F92");
		}
	}

	static void ShowEnergy(Node box)
	{
		var bolts = box.FindChildRecursive("Bolts")!.Children;
		for (var i = 0; i < bolts.Count; i++)
			bolts[i].Get<Image>()!.Alpha = i * Career.dailyEnergyMax < Career.energy * bolts.Count ? 1 : 0.22f;
		box.ReplaceText("HealthPoint", $"{Career.energy} / {Career.dailyEnergyMax}");
		box.SetShown("Clock", Career.energy < Career.dailyEnergyMax);
		PveUtility.ShowRemainTime(box.Get<Text>("TipText"));
	}

	void UpdateLoseButtonAndAnim()
	{
		if (FirstLevel)
			ShowContinueButtons(Career.CanContinue && Career.CanSkipLevel() && PVEManager.Instance.ShowPVEGuide() != 4 ? true : null);
		else
			ShowContinueButtons(Career.CanContinue ? Career.CanSkipLevel() : null);
	}

	/// <summary>Whether the player has reached the daily limit for videos, so that they can only continue with an ad ticket.</summary>
	static bool OnlyTicketsLeft => Career.RemainAdsCount < 1;

	/// <summary>After a defeat, offers the player a way to continue in return for watching a video or using an ad ticket.</summary>
	/// <param name="offerSkip">True to offer skipping the lost task, false to offer another attempt, or null to offer neither</param>
	void ShowContinueButtons(bool? offerSkip)
	{
		skipMatch = offerSkip == true;
		adsRestartButton.Node.Active = restartButton2.Node.Active = offerSkip != null;
		Node.FindChildRecursive("NoFilmsText")!.Active = !FirstLevel && !Career.CanContinue;
		restartButton.Node.Active = offerSkip == null;
		adsRestartButton.Label!.Value = TextManager.Instance[skipMatch ? "TXT_PVE_SkipTask" : Texts.Continue];
		adsRestartButton.SetSprite("Price", OnlyTicketsLeft ? "UI/Common/ad_ticket2" : "UI/kit/icon-video");
		Node.FindChildRecursive("AdTicketRoot")!.Active = offerSkip != null && !OnlyTicketsLeft && AdTicketBox.HasTicket();
		if (offerSkip == false)
			Events.VideoOffered(VideoPlacement.CareerLevel);
	}

	void OnAdsButtonClick()
	{
		if (isChoiceMade)
			return;
		Timer.Cancel(delayedActionTimer);
		if (OnlyTicketsLeft)
		{
			DataCenter.Instance.Login.RequestConsumeAdTicket();
			OnAdTicketButtonClick();
		}
		else if (!skipMatch && GameConfigurations.Instance.GetMyConfig<bool>("NoAds"))
			ContinueGame();
		else
			AdsManager.Instance.WatchVideo(skipMatch ? VideoPlacement.SkippedLevel : VideoPlacement.CareerLevel,
				skipMatch ? SkipLevel : ContinueGame);
	}

	void OnAdTicketButtonClick()
	{
		if (isChoiceMade)
			return;
		if (skipMatch)
			SkipLevel();
		else
		{
			Events.TicketChosen(VideoPlacement.CareerLevel);
			ContinueGame();
		}
	}

	void SkipLevel()
	{
		MarkChoiceMade();
		// Tell the server that the player has watched a video or used an ad ticket. Despite its name, this request doesn't restart the level.
		Career.RequestRestartLevel();
		Career.SkilMatch();
		if (GetAndReportRewards() is { Count: > 0 } gifts)
			RewardFlight.Show(gifts);
		Career.MoveToNextLevel();
		PrepareTask(false);
	}

	void ContinueGame()
	{
		MarkChoiceMade();
		Career.RestartCurrLevel();
		Career.RequestRestartLevel();
		Events.CareerTaskContinued(Career.CurrBaseLevel);
		PrepareTask(false);
	}

	void OnRestartButtonClick()
	{
		if (isChoiceMade)
			return;
		Timer.Cancel(delayedActionTimer);
		if (FirstLevel)
			ReturnToStartLevel(false);
		else if (Career.energy > 0)
			ReturnToStartLevel(true);
		else
			AskForEnergy();
	}

	void ReturnToStartLevel(bool consumeEnergy)
	{
		MarkChoiceMade();
		if (!consumeEnergy)
		{
			Restart();
			return;
		}
		Career.RequestConsumeEnergy();
		AdsManager.Instance.CountRetry(Career.CurrBaseLevel);
		Node.Child("LoseBox")!.FindChildRecursive("EnergyBox")!.Active = true;
		RegisterTimer(EnergyDisplayTime, Restart);

		void Restart()
		{
			// Don't restart the level while the pause menu is open, because the menu would close together with this view.
			if (Win_MatchMenu.IsOpen)
			{
				RegisterTimer(EnergyDisplayTime, Restart);
				return;
			}
			Career.ReturnToStartLevel();
			PrepareTask(true);
		}
	}

	// Keeps the players moving behind the result.
	public override void OnFixedUpdate()
	{
		GetKeeper().OnFixedUpdate();
		GetShooter().OnFixedUpdate();
		ball?.OnFixedUpdate();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			// After midnight, new videos are available.
			case PveLevelRecordMsg when !isChoiceMade && !hasWonTask: UpdateLoseButtonAndAnim(); break;
			case PveResetEnergyMsg when promptsForEnergy && Career.energy > 0:
				promptsForEnergy = false;
				ViewManager.Instance.CloseWindow(WindowID.Win_PromptBox);
				ViewStartCourtine(ContinueWithEnergy());
				break;
			case PveRestartByMoneyMsg { Successed: true } when !isChoiceMade && !hasWonTask:
				MarkChoiceMade();
				Career.RestartCurrLevel();
				PrepareTask(false);
				break;
			default:
				if (message.OpCode() == OPCODE_GAME.MsgPveBackMainview)
					MarkChoiceMade();
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		Player.GetMyPlayer()?.IsSad = false;
		AdTicketBox.Release();
	}
}
