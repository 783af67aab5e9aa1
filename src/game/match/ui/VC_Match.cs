using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// Between the hub and the first round: asks for an opponent, shows both players against each other while the stadium loads,
/// and hands over to the fly-over.
/// </summary>
public sealed partial class VC_Match : ViewComponetBase
{
	/// <summary>What it is opened with: look for an opponent, or take the one who was invited.</summary>
	public const string Matchmaking = "Back3DCamera", InviteFight = "inviteChangle";

	const float PortraitStep = 0.08f;

	/// <summary>Players below this id are the server's own and stand in no league.</summary>
	const uint FirstPersonId = 100001;

	Button? backButton;
	Node? vs;
	VC_HeadSculpture? oppHeadSculpture;
	Node? coinAni;
	bool changeHeadImage, again;

	public override bool EscKeyBack => false;

	/// <summary>The way back, as long as there is one.</summary>
	public Button? CancelButton => backButton is { Node.ActiveInTree: true, Interactable: true } ? backButton : null;

	static Game Game => Game.Instance;

	static ScoreBoard? Board => ScoreBoard.Instance;

	static DataCenter Data => DataCenter.Instance;

	static string Words(string id) => TextManager.Instance[id];

	/// <summary>Tells the server where he wants to play, and looks for an opponent there.</summary>
	/// <param name="wish">whom he wants to play; without one the server knows who is good company for him</param>
	public static void Enter(ChallengeMsg? wish = null)
	{
		Game.SendExternalMsg(new HandleStadiumsMsg { StadiumId = (uint)Data.enterStadiumId });
		ViewManager.Instance.SwitchView(ViewID.MatchView, Matchmaking, wish);
	}

	/// <summary>He wants to play this person, whom he has just played or who calls him.</summary>
	public static ChallengeMsg InvitationTo(string opponent) => new() { Room = opponent };

	/// <summary>He does not want to wait for this person any more.</summary>
	public static ChallengeMsg AnyoneExcept(string player) => new() { Room = player, ChallengeType = ChallengeType.ChallengeNormal };

	// Opening

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		AnimationManager.Instance.UpdateBothAnimations();
		if (Game.GameType != GAME_TYPE.GAME_PVE && Archive.GetGuidLevel() == GuidLevel.AfterSelectStudium)
			EventLog.LogEvent("AfterSelectStudiumBegin");

		// The score board shows the rounds of this match.
		var kind = paras.GetText(0);
		// Who is searching may be called to a friendly match.
		if (kind != InviteFight && ViewManager.Instance.PreViewId == ViewID.MatchView)
			Base.Log.Error("switch  match view have some bug,will cause cant match");
		// Only now: what the last match's windows say at their end still belongs to that one.
		Game.BeginMatch(kind == InviteFight
			? new() { IsInviteFight = true, InviteFightRounds = (uint)paras[1]! }
			: new() { CoinsBefore = MatchSession.Coins, HadEnergy = Data.MyPlayerMsg?.BasicData?.Energy > 0 });
		Game.ClearRoundResult();
		if (kind == Matchmaking)
			// The last opponent is not the next one.
			oppPlayer!.Profile.BasicData = null;
		again = ViewManager.Instance.PreViewId == ViewID.ResultView;
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		ViewStartCourtine(LoadScene());
		coinAni = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/CoinAni")?.Copy(Board?.Node);

		startTimeout = null;
		IsSearching = false;
		if (kind == Matchmaking)
		{
			searchWatch = ViewStartCourtine(EnterMatchTimeLog());
			Search(paras.Get<ChallengeMsg>(1) ?? new());
		}
		if (kind == InviteFight)
			BlockWindow.Instacne.Live()?.Close();

		SetUpSearch();
		CameraManager.Instance!.SwitchCamera(CameraType.MatchCamera, CameraType.UICamera);
		// Who plays his last opponent again looks for nobody else.
		if (kind != InviteFight && !(again && Game.Session.Friend.Length > 0))
			MyTween();
		ShowFansFlow(false);
		StartLeagueBadges();
	}

	void SetUpSearch()
	{
		FindPanels();
		PlaceMyPlayer();
		oppHeadSculpture = Board?.Node.AllBelow<VC_HeadSculpture>().FirstOrDefault(p => p.headSculptureType == HeadSculptureTye.OppSculpture);

		backButton = Node.Get<Button>("ChallengeBackButton");
		if (backButton != null)
		{
			backButton.SetClick(OnBackButton);
			backButton.Node.Active = true;
			// Who is led into his very first match stays.
			backButton.Interactable = Archive.GetGuidLevel() != GuidLevel.FirsMatch || PlayerLevelManager.Instance is { Level: > 1 } or { Exp: > 0 };
			this.Write("BackBtnText", Words(Texts.Cancel));
		}
		this.SetButton("ElseButton", null, () => SearchAgain(AnyoneExcept(Game.Session.Friend)));
		ShowWait(false);
		vs = Node.FindChildRecursive("VS");
		vs.SetShown(false);
		ShowStadium(false);
		WriteFans("My", $"{Data.MyPlayerMsg?.BasicData?.Fans}");
		WriteFans("Opp", "");

		ball!.DummyType = Dummys.DummyType.DummyBall3;
		ball.ResetPosAndState(false);
		myPlayer!.ResetModel();
		Place(oppPlayer!, Dummys.DummyType.Player2Pos);
		oppPlayer!.GetModel().SetShown(false);
		ShowMyAttributes();
	}

	void PlaceMyPlayer()
	{
		Place(myPlayer!, Dummys.DummyType.Player1Pos);
		myPlayer!.SetAnimationClip(Data.male ? AnimationId.IdelMale1 : AnimationId.IdelFemal1);
	}

	/// <summary>Puts a player on an anchor, looking where it looks.</summary>
	internal static void Place(Player player, Dummys.DummyType anchor)
	{
		if (Dummys.Instance.GetDummyTransform(anchor) is not { } place)
			return;
		var at = CoordinateSysExt.GetPosition(place);
		player.SetPosition(at.X, at.Y, at.Z);
		if (player.GetModel() is { } model)
			model.Forward = place.Forward;
	}

	static void WriteFans(string side, string text)
	{
		Board?.Write($"{side}FansText", text);
		Board?.SetShown($"{side}FansImage", text.Length > 0);
	}

	static void ShowFansFlow(bool show)
	{
		foreach (var name in new[] { "myFans", "oppFans" })
			if (ViewManager.Instance.MainCanvas.FindChildRecursive(name) is { } fans)
			{
				fans.LocalScale = System.Numerics.Vector3.One;
				fans.SetShown("Flow", show);
			}
	}

	// Waiting

	/// <summary>Runs until there is a match.</summary>
	Routine? searchWatch;

	IEnumerator EnterMatchTimeLog()
	{
		yield return Wait.Seconds(10);
		ShowOtherOpponentButton();
		Base.Log.Error("can't enter match in 10 seconds");
		yield return Wait.Seconds(20);
		Base.Log.Error("can't enter match in 30 seconds");
	}

	/// <summary>Faces of other players pass by while one is looked for.</summary>
	public void MyTween()
	{
		changeHeadImage = true;
		ViewStartCourtine(ChangeHeadImage());
	}

	IEnumerator ChangeHeadImage()
	{
		while (true)
		{
			yield return Wait.Seconds(PortraitStep);
			if (!changeHeadImage)
				yield break;
			SoundsManger.Instance.Play(SoundID.Matching, false, false);
			if (HeadSculpture.Instance!.GetRtRandow() is { } face)
				oppHeadSculpture?.SetHeadSculpture(face);
			else
				SpritePool.Instance.SetHeadIcon(icon =>
				{
					if (changeHeadImage && this.Live() != null)
						oppHeadSculpture.Live()?.SetHeadSculpture(icon);
				}, "Icon_AvatarMale1", null);
		}
	}

	/// <summary>Seconds in which a match begins against an opponent who was told.</summary>
	const float MaxStartDelay = 0.2f;

	Timer? startTimeout;
	Routine? countdown;

	/// <summary>An opponent is still looked for.</summary>
	public bool IsSearching { get; private set; }

	/// <summary>What the server was asked for last.</summary>
	ChallengeMsg wish = new();

	void Search(ChallengeMsg wish)
	{
		this.wish = wish;
		IsSearching = true;
		Game.Session.Friend = wish.ChallengeType == ChallengeType.ChallengeNone ? wish.Room : "";
		Game.SendExternalMsg(wish);
	}

	void EndSearch()
	{
		IsSearching = false;
		searchWatch?.Stop();
		Timer.Cancel(startTimeout);
	}

	/// <summary>He has changed his mind about whom he wants to meet.</summary>
	public void SearchAgain(ChallengeMsg wish)
	{
		Timer.Cancel(startTimeout);
		startTimeout = null;
		ShowSearch();
		Search(wish);
	}

	/// <summary>He waits for nobody whom he knows.</summary>
	void ShowSearch()
	{
		ShowWait(false);
		oppPlayer!.Profile.BasicData = null;
		Board?.ShowSearch();
		if (!changeHeadImage)
			MyTween();
	}

	/// <summary>Who has waited long enough has somebody at once.</summary>
	void ShowOtherOpponentButton() => Node.FindChildRecursive("ElseButton").SetShown(true);

	void ShowWait(bool waits)
	{
		countdown?.Stop();
		countdown = null;
		Node.FindChildRecursive("HomeOrVisitText").SetShown(waits);
		Node.FindChildRecursive("ElseButton").SetShown(waits);
	}

	/// <summary>How long he still waits for his friend. While that one plays nobody can know it.</summary>
	IEnumerator CountDown()
	{
		if (Data.OppPlayerMsg?.BasicData is { PingLevel: E_PING_LEVEL.Epl0 })
		{
			this.Write("HomeOrVisitText", TextManager.Instance.Fill("TXT_Match_StillPlays", Game.Session.Friend));
			yield break;
		}
		for (var left = Data.OppPlayerMsg?.BasicData?.PingLevel == E_PING_LEVEL.Epl5 ? MatchRule.FriendTimeout : MatchRule.StrangerTimeout; left > 0; left--)
		{
			this.Write("HomeOrVisitText", $"{TextManager.Instance.Fill(Texts.WaitingForPlayer, Game.Session.Friend)} {left}");
			Game.Session.FriendDidNotAnswer = left < 3;
			yield return Wait.Seconds(1);
		}
	}

	/// <summary>No match has followed: the server waits for somebody, whether or not he has asked for him, or says why it does not.</summary>
	void ShowRequestedOpponent()
	{
		if (Data.OppPlayerMsg?.BasicData is { IsRobot: false, IsOnline: false } absent)
		{
			ShowSearch();
			this.SetText("HomeOrVisitText", TextManager.Instance.Fill(absent.PingLevel == E_PING_LEVEL.Epl0 ? "TXT_Match_Career" : "TXT_Match_NotComing", absent.Nickname));
			ShowOtherOpponentButton();
			return;
		}
		Game.Session.Friend = Data.OppPlayerMsg?.BasicData?.Nickname ?? "";
		changeHeadImage = false;
		MessageDispatcher.Instance.DispatchMessage(new RecievePlayerprofile());
		ShowWait(true);
		if (backButton != null)
			backButton.Interactable = true;
		countdown = ViewStartCourtine(CountDown());
		var look = oppPlayer!.UpdateAppearance(portrait: false);
		oppPlayer.GetModel().SetShown(false);
		HeadSculpture.Instance!.CaptureOppPlayerHead(look);
		oppHeadSculpture?.SetHeadSculpture(HeadSculpture.Instance.oppHeadRt);
	}

	/// <summary>That somebody does not come was said before he told the server that he waits for another one, or for nobody.</summary>
	bool IsOutdated(IMessage refusal) => refusal is ChallengeCanceledMsg { IsOppOffline: true } told
		&& (wish.ChallengeType == ChallengeType.ChallengeNormal || told.Reason.Length > 0 && wish.Room.Length > 0 && told.Reason != wish.Room);

	// What he asked for now would go on while he stands in the hub.
	void OnBackButton()
	{
		EndSearch();
		ShowWait(false);
		backButton!.Interactable = false;
		Game.SendExternalMsg(new CancelChallengeMsg());
		if (backButton.Get<Image>() is { } image)
			image.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Common/Button02_inactive");
		this.Write("BackBtnText", Words(Texts.CancellingSearch));
	}

	// Messages

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgOppPlayerDataChanged when IsSearching:
				Timer.Cancel(startTimeout);
				startTimeout = RegisterTimer(MaxStartDelay, ShowRequestedOpponent);
				break;
			case OPCODE_GAME.OpStartGame when message is StartGameMsg start:
				EndSearch();
				Data.SetHome(start.HomeType);
				Game.Session.CanUseSkill = start.InviteFightCanUseSkill;
				Game.Session.HasNoReward = !start.Addfans && !Game.IsInviteFight && Game.GameType == GAME_TYPE.GAME_QUICK_START;
				ReceiveStartGame();
				RecodeGameStart();
				break;
			case OPCODE_GAME.OpChallengeFail or OPCODE_GAME.OpChallengeCanceled when !IsOutdated(message):
				VC_MainMenu.Open(message);
				MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgClosedMatchView));
				break;
			case OPCODE_GAME.OpGetLegueMaxRank when message is GetLeagueMaxRankMsg { Rank: not 0 } rank:
				UpdateLeagueRankText(rank);
				break;
		}
	}

	static void RecodeGameStart()
	{
		var stadiums = StadiumManager.Instance;
		Events.MatchStarted((int)stadiums.SelectedStadiumId, stadiums.GetSelectedStadiumName());
		Stored.Set("GamePlayDuration", TimeHelper.Now.ToString());
		var played = Stored.GetInt("GamePlayCount");
		EventLog.LogEvent("PVP_start", "game_id", played);
		Stored.Set("GamePlayCount", played + 1);
	}

	// Closing

	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() == GuidLevel.UseSkill)
			Archive.SetGuidLevel(GuidLevel.UsingSkill);
		changeHeadImage = false;
		// Hidden while he was looked for, which may have come to nothing.
		oppPlayer!.GetModel().SetShown(true);
		coinAni.Live()?.Destroy();
		GameSceneManager.Instance.RandomPlaceFlag();
		GameSceneManager.Instance.RandomPlaceFlashLight();
		Game.SendExternalMsg(new ShootInfo { ShootVersion = (uint)Archive.GetShootVersion() });
	}
}
