using System.Collections;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The hub: the player in his stadium, what he has, and a key to everything there is. Each switch to the main view makes a new
/// one. This file holds its life and what it hears; the others hold a corner of the screen each.
/// </summary>
public sealed partial class VC_MainMenu : ViewComponetBase
{
	/// <summary>Says that the hub is only on the way.</summary>
	public const string ToWardrobe = "wardrobe", ToSkills = "skills";

	readonly List<Timer> timerList = [];
	bool inited, backFromPveMode;
	Routine? goToMatchGuide;
	string openedFor = "";

	/// <summary>A guide speaks or points: other guides and the week's result wait.</summary>
	public bool isGuiding;

	/// <summary>The next list of stadiums opens the choice of stadiums.</summary>
	public bool isOnClick;

	static PlayerData Me => DataCenter.Instance.MyPlayerMsg?.BasicData ?? none;

	static readonly PlayerData none = new();

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		openedFor = paras.Get<string>(0) ?? "";
		backFromPveMode = paras.Get<bool>(1);
		InitView();
		GameSceneManager.Instance.ActiveFlag(Constants.ArtSceneName.Contains("Art"));
		checkDailyLog();
		OpenBag();
		// Who left a match may have left its ball in the air, and that takes no other look.
		ball?.ResetBallState();
		ShowPlayerLevel(PlayerLevelManager.Instance.Level, PlayerLevelManager.Instance.Exp);
		CheckCostumes();
		ReadHeadIcons();
		myPlayer?.SetTransparent(1);
		oppPlayer?.SetTransparent(1);
		OpenLetters();
		RefreshPlayerBaseInfo();
		SkillTip();
		UpdateEquipTip();
		Ask();
		CameraManager.Instance?.OpenCamera(CameraManager.CameraType.UICamera);
		HandleParas(paras);
		InitModelPos();
		CheckProviceSetting();
		Game.Instance.AleradyEnterGame = true;
		SoundsManger.Instance.Play(SoundID.Bg_Menu1, true, true);
		if (openedFor != "Back3DCamera")
			CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
		ShowMoney();
		RefreshEquipButton();
		RefreshClubButton();
		InitIapPackBox();
		RefreshStoreBadge();
		Show("PlusCoin", IsCurrent);
		Show("PlusDiamond", IsCurrent);
		ShowChatLine();
		if (DataCenter.Instance.isHaveLetterFromFans)
			HandleLetterFromFans();
		SetStadiumInfo();
		PlayPlayerBackAnimal(openedFor);
		SetMatchGuideState();
	}

	static bool IsCurrent => ViewManager.Instance.CurrentViewID == ViewID.MainView;

	/// <summary>Binds everything once; a hub that opens again only shows it anew.</summary>
	void InitView()
	{
		if (inited)
			return;
		inited = true;
		StartRoutine(StartCheckNextDay());
		BindTopBar();
		BindNavigation();
		BindMatch();
		BindLetters();
		InitMarks();
		SetNeedUpdatePlayerAnimation(true);
		Game.Instance.SendExternalMsg(new GetDailyEnergy { Id = 0 });
		ViewStartCourtine(SetCameraDefault());
		InitOffers();
		MultiLanguage();
	}

	/// <summary>Asks the server for what may have changed while the player was elsewhere.</summary>
	static void Ask()
	{
		if (IsCurrent)
			Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		Game.Instance.ClearRoundResult();
		ViewManager.Instance.DestroyWidget(WidgetID.ScoreBoard);
		ViewManager.Instance.DestroyWidget(WidgetID.GW_Emotion);
		if (Ball.GetBall()?.Node.Find("Arrows") is { } arrows)
			arrows.Active = false;
		Game.Instance.SendExternalMsg(new LeagueGroupMsg());
		ProfilerManager.Instance.RequestMyPlayerData(PLAYER_DATA.PpDiamond, PLAYER_DATA.PpCoin, PLAYER_DATA.PpFans);
	}

	/// <summary>Once after the start, for an account that has no province.</summary>
	static void CheckProviceSetting()
	{
		if (!Game.Instance.AleradyEnterGame && Me.Province.Length == 0)
			Tool.FetchProvinceInfo(static name => Game.Instance.SendExternalMsg(new ChangeProvince { Province = DataCenter.Instance.AllProvincesDictionary[name] }));
	}

	// Why the player is back.
	void HandleParas(object?[] paras)
	{
		switch (paras.ElementAtOrDefault(0))
		{
			case ChallengeCanceledMsg { IsOppOffline: true }: Alert("TXT_00038"); break;
			case ChallengeFailMsg: Alert("TXT_00285"); break;
			case "OppCancelGame" or "OpOppDisconnected":
				Clock.Scale = 1;
				PlayCamera("Default");
				Alert("TXT_00038");
				break;
			case ToWardrobe: ViewStartCourtine(GoOn(OnEquipButtonClick)); break;
			case ToSkills: ViewStartCourtine(GoOn(OnSkillButtonClick)); break;
			case "goMatch": goToMatchGuide = StartRoutine(GuideGoToMatch()); break;
		}
	}

	// The way leads through the hub, so that what the match has won is booked there.
	static IEnumerator GoOn(Action key)
	{
		yield return null;
		key();
	}

	static void Alert(string textId) => MessageBox.ShowAlertBox(TextManager.Instance[textId], TextManager.Instance["TXT_00037"], true, null);

	void CheckCostumes()
	{
		const string LastTip = "LastCostumePassDueTipTime";
		EntityGenerator.Instance.MyPlayerRebuild(false);
		var state = EquipManager.Instance.GetCostumeState(out var costumeId);
		var now = Clock.Utc.UtcTicks;
		if (state == EquipManager.CostumeState.None || Stored.GetInt("Tiped" + costumeId) != 0
			|| now - (long.TryParse(Stored.GetText(LastTip, "0"), out var last) ? last : 0) <= 7 * TimeSpan.TicksPerDay)
			return;
		Stored.Set(LastTip, now.ToString(System.Globalization.CultureInfo.InvariantCulture));
		Open(WindowID.Win_CosutmePassDueTip, false);
		Stored.Set("Tiped" + costumeId, 1);
	}

	// The faces that pass by while an opponent is sought.
	static void ReadHeadIcons()
	{
		const int Faces = 25;
		var list = DataCenter.Instance.HeadIconList;
		if (list.Count > 0)
			return;
		var all = ReadExcel.Rows("DataDesign/HeadIcon").Select(static row => row.Text("icon")).ToList();
		list.AddRange(all.Skip(Chance.Look.Next(Math.Max(1, all.Count - Faces))).Take(Faces));
	}

	public override void OnClose()
	{
		base.OnClose();
		StopRoutine(goToMatchGuide);
		playerAniTimer?.Cancel();
		foreach (var timer in timerList)
			timer.Cancel();
		timerList.Clear();
		ball?.Node.SetParent(null);
		ResetBallPosition();
		CloseBag();
		SetNeedUpdatePlayerAnimation(false);
	}

	void Later(float seconds, Action action) => timerList.Add(Timer.Register(seconds, action));

	protected override void OnFocus(bool focused)
	{
		if (inited)
			ShowChatLine();
	}

	public override void OnRenderUpdate()
	{
		CheckSportsBagClick();
		SyncSportsBagPos();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgMyPlayerDateChanged: ShowChanges(((ClientInnerMsg)message).Get<List<PLAYER_DATA>>("propties") ?? []); break;
			case OPCODE_GAME.MsgNewEmail or OPCODE_GAME.OpAllEmailData: ShowMails(); break;
			case OPCODE_GAME.MsgViewSwitched: PlayPlayerBackAnimal(); break;
			case OPCODE_GAME.MsgReturnMain:
				MultiLanguage();
				RefreshPlayerBaseInfo();
				ShowMails();
				UpdateStreakMutilLangue();
				break;
			case OPCODE_GAME.MsgRedTipUpdate: UpdateEquipTip(); break;
			case OPCODE_GAME.MsgCloseChat or OPCODE_GAME.OpInviteFight or OPCODE_GAME.OpChatMsg or OPCODE_GAME.OpInitChatMsg
				or OPCODE_GAME.OpClubChatMsg or OPCODE_GAME.OpClubChatSysMsg or OPCODE_GAME.OpClubChatInitMsg:
				ShowChatLine();
				break;
			case OPCODE_GAME.MsgSkillInited: SkillTip(); break;
			case OPCODE_GAME.MsgShowLwagueArrow: ShowArrow(((ClientInnerMsg)message).Get<int>("IsUp")); break;
			case OPCODE_GAME.MsgOpenWeekResult1: Tell(TryShowWeeklyLeagueRewardWindow); break;
			case OPCODE_GAME.OpLoadSkills: DataCenter.Instance.MyLoadSkillMsg = message as LoadSkillMsg; break;
			case OPCODE_GAME.OpLoadstadiums: HandleStadiums(); break;
			case OPCODE_GAME.OpMyDetailedData when IsCurrent: ShowProfile((MyDetailedInfo)message); break;
			case OPCODE_GAME.OpGetLeagueReward: Show("RankTipImage", false); break;
			case OPCODE_GAME.OpPveRefreshEnergy or OPCODE_GAME.OpPveRecoverEnergyByAds or OPCODE_GAME.OpPveGainEnergy: SetStadiumInfo(); break;
			default:
				HearGuides(message);
				HearOffers(message);
				HearMarks(message);
				HearClubs(message);
				break;
		}
	}

	void ShowChanges(List<PLAYER_DATA> fields)
	{
		foreach (var field in fields)
			switch (field)
			{
				case PLAYER_DATA.PpCurrentCartasLevelid: HandleLetterFromFans(); break;
				case PLAYER_DATA.PpFans: ShowFans(); break;
				case PLAYER_DATA.PpCoin or PLAYER_DATA.PpDiamond: ShowMoney(); break;
				case PLAYER_DATA.PpNickname: RefreshPlayerBaseInfo(); break;
			}
	}

	void HandleStadiums()
	{
		var (before, now) = (DataCenter.Instance.preStadium, DataCenter.Instance.UnlockedMaxStaNum);
		SetStadiumInfo();
		if (isOnClick)
		{
			isOnClick = false;
			ShowChoice(ViewID.StadiumsView);
			return;
		}
		if (before != 0 && before < now)
		{
			if (now == 2)
			{
				Game.Instance.SendExternalMsg(new OpenStartPack());
				StartRoutine(ActivityManager.Instance.FiveMinutesRecords());
				EventLog.LogEvent("UnlockedMaxStaNum2");
			}
			Tell(TryShowStadiumUpgradeWindow);
			GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art01 + now - 1);
		}
		RefreshClubButton();
		RefreshEquipButton();
	}

	// Small words for the widgets. A template may leave any of them out.

	void Write(string name, string text) => Node.Write(name, text);

	void WriteId(string name, string textId)
	{
		if (Node.Get<Text>(name) is { } label)
			(label.Value, label.Id) = ("", textId);
	}

	void Show(string name, bool shown) => this.SetShown(name, shown);

	void OnClick(string name, Action action) => Node.Get<Button>(name)?.SetClick(action);

	// Not every screen is there yet: a key that leads nowhere says so.

	internal static void Go(string viewId, params object?[] paras)
	{
		if (Assets.Exists("UIPrefab/Views/" + viewId))
			ViewManager.Instance.SwitchView(viewId, paras);
		else
			SaySoon();
	}

	internal static void Open(string windowId, bool closeOther, params object?[] paras)
	{
		if (Assets.Exists("UIPrefab/Window/" + windowId))
			ViewManager.Instance.OpenWindow(windowId, closeOther, paras);
		else
			SaySoon();
	}

	internal static void SaySoon() => ViewManager.Instance.OpenWindow(WindowID.Win_SystemTip, false, TextManager.Instance["TXT_Gambling_ComingSoon"]);
}
