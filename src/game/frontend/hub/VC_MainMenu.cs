using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The hub, which is the game's main menu. Its buttons and panels are separate components, derived from <see cref="HubPart"/>.
/// </summary>
public sealed partial class VC_MainMenu : ViewComponetBase
{
	/// <summary>
	/// Tells the hub why it opens or which page it should open next. For example, Wardrobe makes the hub continue to the wardrobe.
	/// </summary>
	public enum OpenReason { None, Play, Wardrobe, Skills, MatchEnded, MatchAborted, FromStadiums, FromMatch }

	const string NeverLogged = "2020/01/01 00:00:00";

	/// <summary>Whether a tutorial hint is visible. Other hints and news have to wait until it ends.</summary>
	public bool isGuiding { get; private set; }

	internal void BeginGuide() => isGuiding = true;

	internal void EndGuide() => isGuiding = false;

	static PlayerData Me => HubPart.Me;

	static bool IsCurrent => ViewManager.Instance.CurrentViewID == ViewID.MainView;

	/// <summary>Opens the hub.</summary>
	/// <param name="message">A text to show in the hub, for example why the match has ended</param>
	public static void Open(OpenReason reason, string? message = null) => ViewManager.Instance.SwitchView(ViewID.MainView, reason, message);

	/// <summary>Opens the hub and tells the player why matchmaking has failed.</summary>
	public static void Open(IMessage refusal) => ViewManager.Instance.SwitchView(ViewID.MainView, refusal);

	/// <summary>
	/// Opens the hub after a login, or returns to the player's interrupted match. If the match doesn't continue in time, the hub opens.
	/// </summary>
	/// <param name="showStatus">Shows the text with the given ID on the loading screen</param>
	public static void EnterAfterLogin(Action<string> showStatus)
	{
		const float MaxWaitTime = 20;
		var (login, view) = (DataCenter.Instance.Login, ViewManager.Instance.CurrentViewID);
		if (!Game.Instance.AleradyEnterGame && Archive.GetChosenMode() == GAME_TYPE.GAME_PVE && PVEManager.EnablePVE
			&& !PVEManager.Instance.IsPVElocked() && PVEServer.Instance.energy > 0)
			Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		if (!login.HasMatch)
		{
			Open(OpenReason.FromMatch);
			return;
		}
		showStatus("TXT_Game_BackToMatch");
		Game.Instance.SendExternalMsg(new PlayerIntroFinishedMsg());
		Timer.Register(MaxWaitTime, () =>
		{
			if (DataCenter.Instance.Login == login && ViewManager.Instance.CurrentViewID == view)
				Open(OpenReason.FromMatch);
		});
	}

	/// <summary>Returns to the hub after the opponent has left or the match has ended without a winner, and explains why.</summary>
	public static void ShowOpponentLeft()
	{
		var game = Game.Instance;
		if (game.Session.HasNoWinner)
		{
			Open(OpenReason.MatchEnded, TextManager.Instance["TXT_Match_NoWinner"]);
			return;
		}
		if (IsCurrent || !game.IsInviteFight || game.GetMyRoundResult().Count + game.GetOppRoundResult().Count == 0)
		{
			// Don't say that the opponent has left if they have lost their connection.
			Open(OpenReason.MatchEnded, DataCenter.Instance.OppPlayerMsg?.BasicData is { IsRobot: false, IsOnline: false } opponent
				? TextManager.Instance.Fill(Texts.PlayerLostConnection, opponent.Nickname) : TextManager.Instance[Texts.OtherPlayerLeft]);
			return;
		}
		var score = game.Score;
		Open(OpenReason.MatchAborted);
		Win_LoseFriendly.OpenUnfinished(score);
	}

	/// <summary>Returns to the hub after the player has given up a match, and shows the result of the match.</summary>
	public static void ShowGivenUp()
	{
		var score = Game.Instance.Score;
		Open(OpenReason.MatchAborted);
		Win_LoseFriendly.OpenGivenUp(score);
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Load the hub's stadium again, because a match may have left a different 3D scene.
		if (ViewManager.Instance.SwitchToChosenScene() is { } scene)
			MonoHelper.StartRoutine(scene);
		StartRoutine(StartCheckNextDay());
		Game.Instance.SendExternalMsg(new GetDailyEnergy { Id = 0 });
		GameSceneManager.Instance.ActiveFlag(Constants.ArtSceneName.Contains("Art"));
		checkDailyLog();
		// An interrupted match can leave the ball in the air. Reset it, because the hub can't replace the 3D model of a flying ball.
		ball?.ResetBallState();
		EntityGenerator.Instance.MyPlayerRebuild(false);
		ReadHeadIcons();
		RequestUpdates();
		CameraManager.Instance?.OpenCamera(CameraManager.CameraType.UICamera);
		HandleParas(paras);
		CheckProvinceSetting();
		Game.Instance.MarkHubEntered();
		SoundsManger.Instance.Play(SoundID.Bg_Menu1, true, true);
		if (paras.Get<OpenReason>(0) != OpenReason.FromStadiums)
			CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
	}

	/// <summary>
	/// Requests data that may have changed since the player was last in the hub, and removes the scoreboard of the last match.
	/// </summary>
	static void RequestUpdates()
	{
		if (IsCurrent)
			Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		Game.Instance.ClearRoundResult();
		ViewManager.Instance.DestroyWidget(WidgetID.ScoreBoard);
		ViewManager.Instance.DestroyWidget(WidgetID.GW_Emotion);
		Game.Instance.SendExternalMsg(new LeagueGroupMsg());
		ProfilerManager.Instance.RequestMyPlayerData(PLAYER_DATA.PpDiamond, PLAYER_DATA.PpCoin, PLAYER_DATA.PpFans);
	}

	/// <summary>Detects the player's province if their account has none.</summary>
	static void CheckProvinceSetting()
	{
		if (!Game.Instance.AleradyEnterGame && Me.Province.Length == 0)
			Tool.FetchProvinceInfo(static name =>
				Game.Instance.SendExternalMsg(new ChangeProvince { Province = DataCenter.Instance.AllProvincesDictionary[name] }));
	}

	void HandleParas(object?[] paras)
	{
		switch (paras.ElementAtOrDefault(0))
		{
			case ChallengeCanceledMsg { IsOppOffline: true, Reason: { Length: > 0 } friendName }: OfferNewSearch(friendName); break;
			case ChallengeCanceledMsg { IsOppOffline: true }: Alert(Texts.OtherPlayerLeft); break;
			case ChallengeFailMsg: Alert(Texts.MatchCouldNotStart); break;
			case OpenReason.MatchEnded or OpenReason.MatchAborted:
				Clock.Scale = 1;
				HubPlayer.PlayCamera("Default");
				if (paras.GetText(1) is { Length: > 0 } reason)
					MessageBox.ShowAlertBox(reason);
				break;
			case OpenReason.Wardrobe: ViewStartCourtine(RunNextFrame(HubButtons.OnEquipButtonClick)); break;
			case OpenReason.Skills: ViewStartCourtine(RunNextFrame(HubButtons.OnSkillButtonClick)); break;
		}
	}

	/// <summary>The friend whom the question of <see cref="OfferNewSearch"/> is about, or null if it isn't open.</summary>
	string? absentFriendName;

	/// <summary>
	/// If an invited friend isn't coming, asks the player whether to invite the friend again or to search for another opponent.
	/// </summary>
	void OfferNewSearch(string friendName)
	{
		absentFriendName = friendName;
		var questionId = Game.Instance.Session.OpponentDidNotAnswer ? "TXT_Chat_NoAnswer" : "TXT_Match_NotComing";
		var question = TextManager.Instance.Fill(questionId, friendName);
		Win_PromptBox.Open(question, TextManager.Instance["TXT_Match_Else"], TextManager.Instance["TXT_Match_Call"], answer =>
		{
			absentFriendName = null;
			if (answer != Win_PromptBox.ActionType.Close)
				Node.GetBelow<HubMatch>()?.EnterStadium(answer == Win_PromptBox.ActionType.Confirm
					? VC_Match.AnyoneExcept(friendName)
					: VC_Match.InvitationTo(friendName));
		});
	}

	// Runs the action of a hub button in the next frame, because the hub must finish opening first.
	static IEnumerator RunNextFrame(Action action)
	{
		yield return null;
		action();
	}

	static void Alert(string textId) => MessageBox.ShowAlertBox(TextManager.Instance[textId]);

	// Selects the portraits of other players that are shown during matchmaking.
	static void ReadHeadIcons()
	{
		const int PortraitCount = 25;
		var list = DataCenter.Instance.HeadIconList;
		if (list.Count > 0)
			return;
		var icons = ReadExcel.Rows("DataDesign/HeadIcon").Select(static row => row.Text("icon")).ToList();
		list.AddRange(icons.Skip(Chance.Visual.Next(Math.Max(1, icons.Count - PortraitCount))).Take(PortraitCount));
	}

	// Once a day

	static IEnumerator StartCheckNextDay()
	{
		yield return null;
		if (!TimeHelper.IsNextDay())
			yield break;
		Archive.ClearActivityPackRecord();
		AdsManager.Instance.CheckRecord();
	}

	static void checkDailyLog()
	{
		const string Key = "lastLogTime", Format = "yyyy/MM/dd HH:mm:ss";
		var now = TimeHelper.LocalTime;
		var last = SavedSettings.GetText(Key, NeverLogged);
		if (last != NeverLogged && DateTime.TryParseExact(last, Format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
			&& time.Date == now.Date)
			return;
		EventLog.LogEvent("CoinCount", "count", (float)Me.CoinCount);
		EventLog.LogEvent("GemCount", "count", (float)Me.Diamond);
		EventLog.LogEvent("powerups", "count", SkillManager.Instance.GetSkillCount());
		EventLog.LogEvent("Jerseynumbers", "count", EquipManager.Instance.getNumberRecordsCount());
		EventLog.LogEvent("EquipedKeepSkill", "count", SkillManager.Instance.GetEquipedKeepSkillCount());
		EventLog.LogEvent("EquipedShootSkill", "count", SkillManager.Instance.GetEquipedShootSkillCount());
		SavedSettings.Set(Key, now.ToString(Format, CultureInfo.InvariantCulture));
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is LoadStadiumsMsg)
			HandleStadiums();
		// The friend is ready after all and has invited the player.
		if (message is ChallengeMsg invitation && invitation.Room == absentFriendName)
			ViewManager.Instance.CloseWindow(WindowID.Win_PromptTipBox);
	}

	void HandleStadiums()
	{
		if (DataCenter.Instance.HasNewStadium)
			Node.GetBelow<HubNews>()?.ShowNewStadium();
	}
}
