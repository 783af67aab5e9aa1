using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// The view between the hub and the first round. Searches for an opponent, introduces both players while the stadium loads, then opens the
/// preview of the stadium.
/// </summary>
public sealed partial class VC_Match : ViewComponetBase
{
	/// <summary>Pass this as the first argument when opening the match view to search for an opponent.</summary>
	public const string Matchmaking = "Back3DCamera";

	/// <summary>
	/// Pass this as the first argument to open the match view after an invitation to a match was accepted. The view then doesn't search for an
	/// opponent.
	/// </summary>
	public const string InviteFight = "inviteChangle";

	const float PortraitInterval = 0.08f;

	/// <summary>The lowest ID of a human player. Robots have lower IDs and don't take part in leagues.</summary>
	const uint FirstHumanId = 100001;

	Button? backButton;
	Node? vs;
	VC_HeadSculpture? oppHeadSculpture;
	Node? coinAni;
	bool changeHeadImage, isRematch;

	public override bool EscKeyBack => false;

	/// <summary>The button that cancels the search, or null while the search can't be cancelled.</summary>
	public override Button? CancelButton => backButton is { Node.ActiveInTree: true, Interactable: true } ? backButton : null;

	static Game Game => Game.Instance;

	static ScoreBoard? Board => ScoreBoard.Instance;

	static DataCenter Data => DataCenter.Instance;

	static string GetText(string id) => TextManager.Instance[id];

	/// <summary>Tells the server which stadium the player has selected, and searches for an opponent there.</summary>
	/// <param name="searchRequest">The requested opponent, or null to let the server choose</param>
	public static void Enter(ChallengeMsg? searchRequest = null)
	{
		Game.SendExternalMsg(new HandleStadiumsMsg { StadiumId = (uint)Data.enterStadiumId });
		ViewManager.Instance.SwitchView(ViewID.MatchView, Matchmaking, searchRequest);
	}

	/// <summary>Returns a matchmaking request for one particular opponent.</summary>
	public static ChallengeMsg InvitationTo(string nickname) => new() { Room = nickname };

	/// <summary>Returns a matchmaking request for any opponent except the given player.</summary>
	public static ChallengeMsg AnyoneExcept(string nickname) => new() { Room = nickname, ChallengeType = ChallengeType.ChallengeNormal };

	// Opening

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		AnimationManager.Instance.UpdateBothAnimations();
		if (Game.GameType != GAME_TYPE.GAME_PVE && Archive.GetGuidLevel() == GuidLevel.AfterSelectStudium)
			EventLog.LogEvent("AfterSelectStudiumBegin");

		var openReason = paras.GetText(0);
		// Log an error if the match view opens twice in a row, unless the player has accepted an invitation while searching for an opponent.
		if (openReason != InviteFight && ViewManager.Instance.PreViewId == ViewID.MatchView)
			Base.Log.Error("switch  match view have some bug,will cause cant match");
		// Start the new match only now, because the windows of the last match still use its data while they close.
		Game.BeginMatch(openReason == InviteFight
			? new() { IsInviteFight = true, InviteFightRounds = (uint)paras[1]! }
			: new() { CoinsBefore = MatchSession.Coins, HadEnergy = Data.MyPlayerMsg?.BasicData?.Energy > 0 });
		Game.ClearRoundResult();
		if (openReason == Matchmaking)
			// Remove the last opponent's profile.
			oppPlayer!.Profile.BasicData = null;
		isRematch = ViewManager.Instance.PreViewId == ViewID.ResultView;
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		ViewStartCourtine(LoadScene());
		coinAni = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/CoinAni")?.Copy(Board?.Node);

		requestedOpponentTimer = null;
		IsSearching = false;
		if (openReason == Matchmaking)
		{
			searchMonitor = ViewStartCourtine(EnterMatchTimeLog());
			Search(paras.Get<ChallengeMsg>(1) ?? new());
		}
		if (openReason == InviteFight)
			BlockWindow.Instacne.Live()?.Close();

		SetUpSearch();
		CameraManager.Instance!.SwitchCamera(CameraType.MatchCamera, CameraType.UICamera);
		// In a rematch, the opponent is already known, so don't show the faces of possible opponents.
		if (openReason != InviteFight && !(isRematch && Game.Session.AwaitedOpponent.Length > 0))
			MyTween();
		ShowFansFlow(false);
		InitLeagueBadges();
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
			// New players can't cancel the search for their first match.
			backButton.Interactable = Archive.GetGuidLevel() != GuidLevel.FirsMatch || PlayerLevelManager.Instance is { Level: > 1 } or { Exp: > 0 };
			this.ReplaceText("BackBtnText", GetText(Texts.Cancel));
		}
		this.SetButton("ElseButton", null, () => SearchAgain(AnyoneExcept(Game.Session.AwaitedOpponent)));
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

	/// <summary>Moves a player to an anchor and turns them in the same direction.</summary>
	internal static void Place(Player player, Dummys.DummyType anchor)
	{
		if (Dummys.Instance.GetDummyTransform(anchor) is not { } marker)
			return;
		var position = CoordinateSysExt.GetPosition(marker);
		player.SetPosition(position.X, position.Y, position.Z);
		if (player.GetModel() is { } model)
			model.Forward = marker.Forward;
	}

	static void WriteFans(string side, string text)
	{
		Board?.ReplaceText($"{side}FansText", text);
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

	/// <summary>
	/// The coroutine that monitors the search for an opponent. If no match has started after ten seconds, it logs an error and shows a button
	/// that starts a new search.
	/// </summary>
	Routine? searchMonitor;

	IEnumerator EnterMatchTimeLog()
	{
		yield return Wait.Seconds(10);
		ShowOtherOpponentButton();
		Base.Log.Error("can't enter match in 10 seconds");
		yield return Wait.Seconds(20);
		Base.Log.Error("can't enter match in 30 seconds");
	}

	/// <summary>Shows changing random portraits during the search for an opponent.</summary>
	public void MyTween()
	{
		changeHeadImage = true;
		ViewStartCourtine(ChangeHeadImage());
	}

	IEnumerator ChangeHeadImage()
	{
		while (true)
		{
			yield return Wait.Seconds(PortraitInterval);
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

	/// <summary>
	/// How long the client waits for the match to start after receiving an opponent's profile, in seconds. After that, it shows that the
	/// server is still waiting for this opponent.
	/// </summary>
	const float MaxStartDelay = 0.2f;

	Timer? requestedOpponentTimer;
	Routine? countdown;

	/// <summary>Whether the search for an opponent is still running.</summary>
	public bool IsSearching { get; private set; }

	/// <summary>The last request for an opponent that was sent to the server.</summary>
	ChallengeMsg searchRequest = new();

	void Search(ChallengeMsg searchRequest)
	{
		this.searchRequest = searchRequest;
		IsSearching = true;
		Game.Session.AwaitedOpponent = searchRequest.ChallengeType == ChallengeType.ChallengeNone ? searchRequest.Room : "";
		Game.SendExternalMsg(searchRequest);
	}

	void EndSearch()
	{
		IsSearching = false;
		searchMonitor?.Stop();
		Timer.Cancel(requestedOpponentTimer);
	}

	/// <summary>Starts a new search when the player asks for a different opponent.</summary>
	public void SearchAgain(ChallengeMsg searchRequest)
	{
		Timer.Cancel(requestedOpponentTimer);
		requestedOpponentTimer = null;
		ShowSearch();
		Search(searchRequest);
	}

	/// <summary>Shows that the game is searching for an opponent, and is no longer waiting for the requested player.</summary>
	void ShowSearch()
	{
		ShowWait(false);
		oppPlayer!.Profile.BasicData = null;
		Board?.ShowSearch();
		if (!changeHeadImage)
			MyTween();
	}

	void ShowOtherOpponentButton() => Node.FindChildRecursive("ElseButton").SetShown(true);

	void ShowWait(bool isWaiting)
	{
		countdown?.Stop();
		countdown = null;
		Node.FindChildRecursive("HomeOrVisitText").SetShown(isWaiting);
		Node.FindChildRecursive("ElseButton").SetShown(isWaiting);
	}

	/// <summary>Shows how long the player still waits for the requested opponent.</summary>
	IEnumerator CountDown()
	{
		if (Data.OppPlayerMsg?.BasicData is { PingLevel: E_PING_LEVEL.Epl0 })
		{
			this.ReplaceText("HomeOrVisitText", TextManager.Instance.Fill("TXT_Match_StillPlays", Game.Session.AwaitedOpponent));
			yield break;
		}
		var timeout = Data.OppPlayerMsg?.BasicData?.PingLevel == E_PING_LEVEL.Epl5 ? MatchRule.FriendTimeout : MatchRule.StrangerTimeout;
		// Use real time like the server, because game time is slower on computers with a very low frame rate.
		var endTime = Clock.RealNow + timeout;
		while (MathF.Ceiling(endTime - Clock.RealNow) is > 0 and var secondsLeft)
		{
			this.ReplaceText("HomeOrVisitText", $"{TextManager.Instance.Fill(Texts.WaitingForPlayer, Game.Session.AwaitedOpponent)} {secondsLeft}");
			Game.Session.OpponentDidNotAnswer = secondsLeft < 5;
			yield return Wait.Seconds(0.2f);
		}
	}

	/// <summary>Shows which opponent the server is waiting for, or why the requested opponent isn't coming.</summary>
	void ShowRequestedOpponent()
	{
		if (Data.OppPlayerMsg?.BasicData is { IsRobot: false, IsOnline: false } absent)
		{
			ShowSearch();
			var reason = absent.PingLevel == E_PING_LEVEL.Epl0 ? "TXT_Match_Career" : "TXT_Match_NotComing";
			this.SetText("HomeOrVisitText", TextManager.Instance.Fill(reason, absent.Nickname));
			ShowOtherOpponentButton();
			return;
		}
		Game.Session.AwaitedOpponent = Data.OppPlayerMsg?.BasicData?.Nickname ?? "";
		changeHeadImage = false;
		MessageDispatcher.Instance.DispatchMessage(new RecievePlayerprofile());
		ShowWait(true);
		if (backButton != null)
			backButton.Interactable = true;
		countdown = ViewStartCourtine(CountDown());
		var appearance = oppPlayer!.UpdateAppearance(capturePortrait: false);
		oppPlayer.GetModel().SetShown(false);
		HeadSculpture.Instance!.CaptureOppPlayerHead(appearance);
		oppHeadSculpture?.SetHeadSculpture(HeadSculpture.Instance.oppHeadRt);
	}

	/// <summary>Whether the server's refusal belongs to an earlier matchmaking request.</summary>
	bool IsOutdated(IMessage refusal) => refusal is ChallengeCanceledMsg { IsOppOffline: true } cancellation
		&& (searchRequest.ChallengeType == ChallengeType.ChallengeNormal || cancellation.Reason.Length > 0
			&& searchRequest.Room.Length > 0 && cancellation.Reason != searchRequest.Room);

	// Cancels the search for an opponent. Also hides the button that searches for a different opponent. Otherwise, the player could start a
	// new search, which would continue after they have returned to the hub.
	void OnBackButton()
	{
		EndSearch();
		ShowWait(false);
		backButton!.Interactable = false;
		Game.SendExternalMsg(new CancelChallengeMsg());
		if (backButton.Get<Image>() is { } image)
			image.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Common/Button02_inactive");
		this.ReplaceText("BackBtnText", GetText(Texts.CancellingSearch));
	}

	// Messages

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgOppPlayerDataChanged when IsSearching && !Tutorial.IsPracticeMatch:
				Timer.Cancel(requestedOpponentTimer);
				requestedOpponentTimer = RegisterTimer(MaxStartDelay, ShowRequestedOpponent);
				break;
			case OPCODE_GAME.OpStartGame when message is StartGameMsg start:
				EndSearch();
				Data.SetHome(start.HomeType);
				Game.Session.CanUseSkill = start.InviteFightCanUseSkill;
				Game.Session.HasNoReward = !start.Addfans && !Game.IsInviteFight && Game.GameType == GAME_TYPE.GAME_QUICK_START;
				ReceiveStartGame();
				ReportMatchStart();
				break;
			case OPCODE_GAME.OpChallengeFail or OPCODE_GAME.OpChallengeCanceled when !Tutorial.IsPracticeMatch && !IsOutdated(message):
				VC_MainMenu.Open(message);
				MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgClosedMatchView));
				break;
			case OPCODE_GAME.OpGetLegueMaxRank when message is GetLeagueMaxRankMsg { Rank: not 0 } rank:
				UpdateLeagueRankText(rank);
				break;
		}
	}

	static void ReportMatchStart()
	{
		var stadiums = StadiumManager.Instance;
		Events.MatchStarted((int)stadiums.SelectedStadiumId, stadiums.GetSelectedStadiumName());
		SavedSettings.Set("GamePlayDuration", TimeHelper.Now.ToString());
		var matchCount = SavedSettings.GetInt("GamePlayCount");
		EventLog.LogEvent("PVP_start", "game_id", matchCount);
		SavedSettings.Set("GamePlayCount", matchCount + 1);
	}

	// Closing

	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() == GuidLevel.UseSkill)
			Archive.SetGuidLevel(GuidLevel.UsingSkill);
		changeHeadImage = false;
		// The opponent's model is hidden during the search. Show it again, even if no match has started.
		oppPlayer!.GetModel().SetShown(true);
		coinAni.Live()?.Destroy();
		GameSceneManager.Instance.RandomPlaceFlag();
		GameSceneManager.Instance.RandomPlaceFlashLight();
		Game.SendExternalMsg(new ShootInfo { ShootVersion = (uint)Archive.GetShootVersion() });
	}
}
