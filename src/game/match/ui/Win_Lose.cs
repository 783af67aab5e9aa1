using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The window with the result of a match, the rewards or losses, and a button for a rematch.</summary>
public sealed partial class Win_Lose : UIWindowBase
{
	/// <summary>A video multiplies the reward of a win by this factor.</summary>
	const int MatchWinMulti = 2;

	/// <summary>How long a number counts up or down, in seconds.</summary>
	const float CountTime = 0.33f;

	const int CountSteps = 30;

	const float ExpTime = 0.9f, RevealAfter = 0.35f;

	/// <summary>The delay before the progress towards the next stadium is animated, in seconds.</summary>
	const float FansDelay = 0.8f;

	/// <summary>The opacity of the dark background after a win. After a defeat, the background is darker.</summary>
	const float DimAfterWin = 0.6f;

	/// <summary>The vertical position of the progress bars after a defeat.</summary>
	const float ProgressAfterDefeat = -21;

	/// <summary>The vertical position of the progress bars after a defeat, if the window has no lost coins, points or fans to show.</summary>
	const float ProgressWithoutLosses = 66;

	/// <summary>The vertical position of the advice on how to play better, if the window has no lost coins, points or fans to show.</summary>
	const float AdviceWithoutLosses = -78;

	/// <summary>The height of the panel with the match result when its buttons are visible.</summary>
	const float PanelHeight = 810;

	/// <summary>The arguments of the window, in order.</summary>
	enum ResultValue { Fans, Coins, Points, Diamonds, RandomAds }

	int[] values = [];
	int coin, fans, points;
	float expImageLength;
	Node normalBlock = null!, adsBlock = null!, loseBlock = null!, noEnergyBlock = null!, levelPanel = null!, progressPanel = null!;
	Image expImage = null!;
	bool canPlayAgain;

	public override bool EnabledBlock => false;

	/// <summary>Whether the Escape key closes the result window.</summary>
	public override bool EscKeyBack => Part("More").Active;

	public override void OnBackKey() => Back();

	static Game Game => Game.Instance;

	static DataCenter Data => DataCenter.Instance;

	static PlayerLevelManager Levels => PlayerLevelManager.Instance;

	static string GetText(string id) => TextManager.Instance[id];

	int GetValue(ResultValue value) => values.ElementAtOrDefault((int)value);

	/// <summary>Opens the result window with the player's gains or losses.</summary>
	/// <param name="diamonds">How many diamonds the player has won, or null after a defeat</param>
	/// <param name="randomAdsType">
	/// The ID of the bonus that the player earned with a video before the match, or 0 if there was none. Null after a defeat
	/// </param>
	public static void Open(int fans, int coins, int points, int? diamonds = null, int? randomAdsType = null) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_Lose, [fans, coins, points, diamonds, randomAdsType], closeOther: true);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		AdsManager.Instance.OnResultOpened();
		EventLog.LogEvent(Game.WinGame ? "tours_success" : "tours_fail");
		if (Game.IsInviteFight || Game.IsBeginner)
		{
			Node.Active = false;
			Win_LoseFriendly.Open(GoHome);
			return;
		}

		values = [.. paras.OfType<int>()];
		(coin, fans, points) = (Math.Abs(GetValue(ResultValue.Coins)), Math.Abs(GetValue(ResultValue.Fans)), Math.Abs(GetValue(ResultValue.Points)));
		InitComponent();
		ShowValues();
		ShowOutcome();
		ShowPlayerLevelAnimation(Levels.Level, Levels.Exp);
		ShowRandomAdsTip();
		if (Archive.GetCompleteTask())
			Archive.IncreaseMatchCountToday();
	}

	// The parts

	void InitComponent()
	{
		normalBlock = Part("BlockPrizeNormal");
		adsBlock = Part("BlockPrizeAds");
		loseBlock = Part("BlockLose");
		noEnergyBlock = Part("BlockPrizeNoEnergy");
		levelPanel = Part("PlayerLevel");
		progressPanel = Part("Progress");
		expImage = levelPanel.Get<Image>("ExpImage")!;
		expImageLength = expImage.Node.Rect!.Width;
		if (!Game.WinGame)
		{
			var (id, text) = ChooseAdvice();
			ShowAdvice(id, text);
		}
		this.ReplaceText("MultiText", GetText(Texts.DoubleReward));
		this.ReplaceText("Text_NoPrize", GetText(Game.Session.HadEnergy ? "TXT_GameWin_Honour" : "TXT_GameWin_NoEnergy"));
		levelPanel.ReplaceText("DescText", GetText(Texts.PlayerLevel));

		foreach (var block in new[] { normalBlock, loseBlock, noEnergyBlock, Part("More") })
			SetUpBackButton(block);
		Node.Get<Button>("AgainButton")!.SetClick(StartRematch);
		InitOfferButtons();
		foreach (var part in new[] { normalBlock, adsBlock, loseBlock, noEnergyBlock })
			part.Active = false;
		ShowButtons(false);
	}

	void ShowButtons(bool show)
	{
		foreach (var block in new[] { normalBlock, loseBlock, noEnergyBlock })
			block.Child("BackButton")!.Active = show && canPlayAgain;
		Part("More").Active = show;
		ShowRematchOpponent();
	}

	/// <summary>Whether the last opponent has sent an invitation to a rematch, and the player can accept it.</summary>
	public static bool HasRematchInvitation =>
		CanPlayAgain && Data.InviterName.Length > 0 && Data.InviterName == Data.OppPlayerMsg?.BasicData?.Nickname;

	/// <summary>
	/// Shows on the "Play again" button who the next opponent is, and whether they have already sent an invitation to a rematch.
	/// </summary>
	void ShowRematchOpponent()
	{
		this.ReplaceText("Opponent", HasRematchInvitation ? TextManager.Instance.Fill("TXT_Match_WantsAgain", Data.InviterName)
			: Data.OppPlayerMsg?.BasicData is { IsRobot: false } opponent ? opponent.Nickname : GetText("TXT_Match_New"));
		Part("AgainButton").GetOrAdd<Pulse>().Enabled = Part("More").Active && canPlayAgain && HasRematchInvitation;
	}

	bool HasNewStadium => progressPanel.GetBelow<NextStadium>()!.IsUnlocked(TotalFans);

	static int TotalFans => (int)(Data.MyPlayerMsg?.BasicData?.Fans ?? 0);

	static bool CanPlayAgain => Data.MyPlayerMsg?.BasicData is { Energy: > 0 } me && me.CoinCount >= Data.enterFee;

	/// <summary>
	/// Starts a rematch when the player presses "Play again". If the last opponent was a robot, searches for a new opponent instead.
	/// </summary>
	void StartRematch()
	{
		// A human opponent may be waiting, so start the rematch immediately, without the windows for a new level and a winning streak. The chest
		// for the new level arrives by mail instead, and the player can choose the reward for the winning streak later.
		if (Data.OppPlayerMsg?.BasicData is { IsRobot: false })
			Continue();
		else if (!WinningStreak.AskBeforeMatch(StartRematch))
			// The hub celebrates a new stadium and selects it for the next match.
			Leave(HasNewStadium ? GoHome : Continue);

		void Continue()
		{
			CloseWindow();
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgEnterMatch));
		}
	}

	/// <summary>Leaves the window. If the player has reached a new level, this is celebrated first.</summary>
	static void Leave(Action leaveWindow)
	{
		if (Levels.Upgrade)
			Win_PlayerLevelUpgrade.Open(leaveWindow);
		if (!ViewManager.Instance.IsWindowOpen(WindowID.Win_PlayerLevelUpgrade))
			leaveWindow();
	}

	Node Part(string name) => Node.FindChildRecursive(name) ?? throw new InvalidOperationException($"{Node.Path} has no \"{name}\"");

	void SetUpBackButton(Node block)
	{
		block.Get<Button>()?.SetClick(Back);
		block.Get<Button>("BackButton")?.SetClick(Back);
		block.ReplaceText("BackText", GetText(Texts.Home));
	}

	static void Back() => Leave(GoHome);

	static void GoHome() => ViewManager.Instance.SwitchView(ViewID.MainView);

	/// <summary>The IDs of advice that comes with a button, which opens the wardrobe or the skills.</summary>
	const string EquipmentAdvice = Texts.AttributesHelp, SkillAdvice = "TXT_Advice_Skill";

	/// <summary>
	/// Chooses advice after a defeat, if possible about the player's most frequent mistake. Remembers the choice, so that the next advice
	/// is a different one.
	/// </summary>
	/// <returns>The ID of the advice, and its text in the player's language</returns>
	static (string Id, string Text) ChooseAdvice()
	{
		// The lines of the help text that explain these attributes.
		const int AccuracyLine = 1, AgilityLine = 4;
		var misses = Game.GetMyRoundResult().Count(static goal => !goal);
		var isAboutShots = misses > Game.GetOppRoundResult().Count(static goal => goal);
		var unusedSkill = PlayerShowView.EquipmentLocked ? SkillManager.Instance.FindUnusedSkill() : null;
		string[] buttonAdvice = !PlayerShowView.EquipmentLocked ? [EquipmentAdvice] : unusedSkill != null ? [SkillAdvice] : [];
		var mistakeAdvice = isAboutShots ? GetShooterAdvice(misses) : Advice.ForKeeper(Game.Session);
		string[] tips = isAboutShots ? [Texts.CurlTip, Texts.DipTip, Texts.CornersTip] : [Texts.StepAsideTip, Texts.FastSwipeTip];
		// If a keeper often makes the same mistake, only give advice about this mistake. Other advice wouldn't help.
		var id = Advice.Choose(!isAboutShots && mistakeAdvice.Length > 0 ? mistakeAdvice : [.. mistakeAdvice, .. buttonAdvice, .. tips]);
		return (id, id switch
		{
			EquipmentAdvice => GetText(id).Split('\n')[isAboutShots ? AccuracyLine : AgilityLine],
			SkillAdvice => TextManager.Instance.Fill(id, GetText(unusedSkill!.SkillData.Name)),
			_ => GetText(id),
		});
	}

	/// <summary>
	/// Returns advice about the shooter's most frequent mistake. Empty if there is no mistake that caused at least half of the misses.
	/// </summary>
	static string[] GetShooterAdvice(int misses) =>
		2 * Game.Session.TimedOutShots >= Math.Max(2, misses) ? ["TXT_Advice_Clock"]
		: 2 * Game.Session.WideShots < Math.Max(2, misses) ? []
		: 2 * Game.Session.OverhitShots >= Game.Session.WideShots ? ["TXT_Advice_Wide"] : ["TXT_PVE_Help_Aim"];

	void ShowAdvice(string id, string text)
	{
		this.ReplaceText("TipText", text);
		if (loseBlock.Get<Button>("Advice") is not { } button)
			return;
		button.Enabled = id is EquipmentAdvice or SkillAdvice;
		button.SetShown("Arrow", button.Enabled);
		var page = id == EquipmentAdvice ? VC_MainMenu.OpenReason.Wardrobe : VC_MainMenu.OpenReason.Skills;
		button.SetClick(() => Leave(() => VC_MainMenu.Open(page)));
	}

	void ShowValues()
	{
		ShowRewards(normalBlock, 1);
		normalBlock.ReplaceText("WinFansText", FormatGain(GetValue(ResultValue.Fans)));
		ShowRewards(adsBlock, MatchWinMulti);
		if (values.Length > (int)ResultValue.Coins)
			Events.MatchRewardReceived(GetValue(ResultValue.Coins), isDiamonds: false);
		if (values.Length > (int)ResultValue.Diamonds)
			Events.MatchRewardReceived(GetValue(ResultValue.Diamonds), isDiamonds: true);

		void ShowRewards(Node block, int factor)
		{
			block.ReplaceText("WinPointsText", FormatGain(GetValue(ResultValue.Points) * factor));
			block.ReplaceText("WinCoinText", FormatGain(GetValue(ResultValue.Coins) * factor));
			block.ReplaceText("DiamondText", FormatGain(GetValue(ResultValue.Diamonds) * factor));
		}
	}

	static string FormatNumber(int value) => value.ToString(CultureInfo.InvariantCulture);

	static string FormatGain(int value) => value.ToString("+0;-0;0", CultureInfo.InvariantCulture);

	void ShowOutcome()
	{
		var won = Game.WinGame;
		this.SetSprite("ResultImage", won ? "UI/Match/block_win" : "UI/Match/block_Lost");
		this.SetSprite("BgImage", won ? "UI/Match/bg_win" : "UI/Match/bg_lose");
		ShowHeading(won);
		(won ? NoReward ? noEnergyBlock : normalBlock : loseBlock).Active = true;
		ShowNextStadium();
		if (won)
		{
			Node.Get<Image>("Dim")!.Alpha = DimAfterWin;
			Data.ClearWinnings();
			Data.AddWinnings(coin, Math.Abs(GetValue(ResultValue.Diamonds)), points);
			return;
		}
		var hasLosses = loseBlock.GetBelow<MatchBalance>()!
			.Show(GetValue(ResultValue.Coins), GetValue(ResultValue.Points), GetValue(ResultValue.Fans));
		progressPanel.LocalPosition = progressPanel.LocalPosition with { Y = hasLosses ? ProgressAfterDefeat : ProgressWithoutLosses };
		if (!hasLosses && loseBlock.FindChildRecursive("Advice") is { } advice)
			advice.LocalPosition = advice.LocalPosition with { Y = AdviceWithoutLosses };
		if (!hasLosses)
			ShowNextWin();
		if (GetValue(ResultValue.Points) < 0)
			StartRoutine(Decrease(FindNumber(loseBlock, "LosePointsText"), points));
		if (GetValue(ResultValue.Coins) < 0)
			StartRoutine(Decrease(FindNumber(loseBlock, "LoseCoinText"), coin));
	}

	/// <summary>
	/// After a defeat that has cost the player no coins, points or fans, shows how many fans they would gain by winning the next match.
	/// </summary>
	void ShowNextWin()
	{
		if (Game.Session.HasNoReward || progressPanel.FindChildRecursive("NextStadium") is not { Active: true }
			|| Data.MyPlayerMsg?.BasicData is not { Energy: > 0 } me
			|| Data.GetCurrentStadiumInfo() is not { } stadium || me.Fans >= stadium.MaxFansAvaliable)
			return;
		loseBlock.ReplaceText("NextWin", TextManager.Instance.Fill("TXT_NextWin", stadium.FansWinNum));
		loseBlock.SetShown("NextWin", true);
	}

	bool NoReward => GetValue(ResultValue.Coins) <= 0 && points == 0 && GetValue(ResultValue.Diamonds) == 0;

	void ShowNextStadium()
	{
		var next = progressPanel.GetBelow<NextStadium>()!;
		next.AnimateFans(TotalFans - GetValue(ResultValue.Fans), TotalFans, ExpTime, FansDelay);
		if (!next.Node.Active)
			levelPanel.LocalPosition = levelPanel.LocalPosition with { X = 0 };
	}

	// Shows the result, the score and the opponent, or the reason why the match ended early.
	void ShowHeading(bool won)
	{
		var opponent = Data.OppPlayerMsg?.BasicData?.Nickname ?? "";
		if (Node.Get<BigWord>(won ? "WinWord" : "LoseWord") is { } word)
		{
			word.Node.Active = true;
			word.Show(won ? GetText("TXT_Word_Win") : Game.Score, won);
		}
		var endingText = VC_Result.Reason ?? $"{GetText(won ? Texts.VictoryOver : Texts.DefeatAgainst)} {opponent}";
		this.ReplaceText("ResultText", won ? $"{Game.Score}  {endingText}" : endingText);
	}

	// Level

	void ShowPlayerLevel(int lv, int exp)
	{
		if (expImage.Node.FindChildRecursive("FadeImage") is { } fadeImage)
			fadeImage.Active = exp != 0;
		levelPanel.ReplaceText("LvText", $"{lv}");
		levelPanel.ReplaceText("LevelText", $"{GetText(Texts.LevelShort)} {lv}");
		var neededExp = Levels.GetUpgradeExp(lv);
		ShowExp((float)exp / neededExp);

		LevelBar.Divide(expImage.Node.Parent!, expImageLength, neededExp);
	}

	void ShowExp(float share) => expImage.Node.Rect!.Width = expImageLength * Math.Clamp(share, 0, 1);

	/// <summary>
	/// Animates the experience that the player has earned in the match. If they have reached a new level, the bar of the old level fills up
	/// first.
	/// </summary>
	void ShowPlayerLevelAnimation(int lv, int exp)
	{
		var (shownLevel, shownExp) = exp == 0 ? (lv - 1, Levels.GetUpgradeExp(lv - 1)) : (lv, exp);
		if ((lv, exp) == Game.Session.ProgressBefore)
		{
			ShowPlayerLevel(lv, exp);
			RegisterTimer(ExpTime, () => StartRoutine(StartWinTimer()));
			return;
		}
		ShowPlayerLevel(shownLevel, shownExp - 1);
		var neededExp = (float)Levels.GetUpgradeExp(shownLevel);
		Tween.Value((shownExp - 1) / neededExp, shownExp / neededExp, ExpTime, ShowExp, Node).OnDone(() =>
		{
			ShowPlayerLevel(lv, exp);
			levelPanel.SetShown("Risen", exp == 0);
			Events.PlayerLevelReached(exp, lv);
			StartRoutine(StartWinTimer());
		});
	}

	/// <summary>Shows the offers and the buttons of the result window.</summary>
	IEnumerator StartWinTimer()
	{
		// If the player lacks the energy or coins for another match, a button to the hub replaces "Play again".
		canPlayAgain = CanPlayAgain;
		(Part("AgainButton").Active, Part("More").Child("BackButton")!.Active) = (canPlayAgain, !canPlayAgain);
		if (!canPlayAgain)
		{
			Centre(adsBlock);
			Centre(loseAdsButton?.Node);
		}
		SetUpOffer();
		adTicketRoot!.Active = adTicketRoot.Children.Count > 0;
		var panel = Part("Panel");
		Tween.Value(panel.Rect!.Height, PanelHeight, RevealAfter, height => panel.Rect.Height = height, panel);
		yield return Wait.Seconds(RevealAfter);
		ShowButtons(true);
		if (loseAdsButton != null)
			loseAdsButton.Node.Active = offersRetrieval;
		adsBlock.Active = Game.WinGame && !NoReward && (adsButton is { Node.Active: true } || RemoveAdsBox.IsOpen);
		if (!adsBlock.Active)
			Centre(normalBlock.Child("BackButton"));
		else if (freeOffer)
			Tutorial.Hint(adsButton?.Node.FindChildRecursive("LastPrize"));
		ShowTickets(!Game.WinGame || !NoReward);
	}

	static void Centre(Node? button) => button?.LocalPosition = button.LocalPosition with { X = 0 };

	// Counting

	static Text? FindNumber(Node block, string name) => block.FindChildRecursive(name)?.GetBelow<Text>();

	static (float Wait, int Step) GetCountingPace(int count) =>
		count > CountSteps ? (CountTime / CountSteps, (count + CountSteps - 1) / CountSteps) : (CountTime / count, 1);

	static IEnumerator Decrease(Text? text, int loss)
	{
		if (text == null)
			yield break;
		text.Value = "-1";
		var (wait, step) = GetCountingPace(loss);
		for (var value = -1; value > -loss;)
		{
			yield return Wait.Seconds(wait);
			value = Math.Max(value - step, -loss);
			text.Value = FormatNumber(value);
		}
	}

	/// <summary>Counts a displayed number up to its final value.</summary>
	static IEnumerator Increase(Text? text, int target)
	{
		if (text == null || !int.TryParse(text.Value, CultureInfo.InvariantCulture, out var value))
			yield break;
		var (wait, step) = GetCountingPace(Math.Max(1, target - value));
		while (value < target)
		{
			yield return Wait.Seconds(wait);
			value = Math.Min(value + step, target);
			text.Value = FormatGain(value);
		}
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (values.Length == 0)
			return;
		if (message is AdsReward reward)
			HandleReward(reward);
		if (message is ChallengeMsg or CancelChallengeMsg)
			ShowRematchOpponent();
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (showAdsCanUseCountDown && Timer.UpdateSeconds)
			UpdateAdsCanUseCountDown();
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
		RemoveAdsBox.Release();
		AdsManager.Instance.OnResultClosed();
		Game.Session.AreRewardsClosed = true;
		Game.SendExternalMsg(new LeagueGroupChangedMsg());
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgClosedMatchView));
		if (Archive.GetGuidLevel() != GuidLevel.TaskGuidEnd)
			return;
		Archive.SetGuidLevel(GuidLevel.TaskGet);
		EventLog.LogEvent("TaskGuidEndNew");
	}
}
