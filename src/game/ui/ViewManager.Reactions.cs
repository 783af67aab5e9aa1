using System.Collections;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

partial class ViewManager
{
	/// <summary>How long to wait for a response from the server before showing an error, in seconds.</summary>
	public const float CIRCLE_LOADING_WAIT_TIME = 10;

	/// <summary>The views (full-screen pages) from which the Back key returns to the hub.</summary>
	static readonly HashSet<string> backKeyViews =
	[
		ViewID.PlayerShowView, ViewID.NewStoreView, ViewID.SkillView, ViewID.ClubView, ViewID.JoinClubView, ViewID.CreatClubView,
		ViewID.PlayerInfoView, ViewID.MatchView, ViewID.RankingView, ViewID.RankingView1, ViewID.StadiumsView, ViewID.GameSelectView,
		ViewID.Daily_TaskView,
	];

	public void OpenCircleLoadingWindow() => OpenWindow(WindowID.Win_CircleLoading, [CIRCLE_LOADING_WAIT_TIME]);

	public void CloseCircleLoadingWindow() => CloseWindow(WindowID.Win_CircleLoading);

	public void Vibrate()
	{
		if (Archive.GetVibrateOption() && !FrameManager.Instance.Replaying)
			NativeUtils.Vibrate();
	}

	public void OnExit(bool exit)
	{
		if (exit)
			Application.QuitGame();
	}

	/// <summary>Loads the 3D scene of the stadium that the player has selected.</summary>
	public IEnumerator SwitchTourMatchScene()
	{
		yield return GameSceneManager.Instance.SwitchArtScene((int)StadiumManager.Instance.SelectedStadiumId);
	}

	/// <summary>Loads the 3D scene for the next match.</summary>
	public IEnumerator? SwitchToChosenScene() => Game.Instance.CurrSelectGameType == GAME_TYPE.GAME_PVE
		? GameSceneManager.Instance.SwitchArtScene(PVEServer.Instance.GetSceneByCurrLevel())
		: SwitchTourMatchScene();

	void HandleMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpOppDisconnected:
				if (CurrentViewID != MainView && Game.Instance.AleradyEnterGame)
				{
					Game.Instance.EndMatch();
					VC_MainMenu.ShowOpponentLeft();
				}
				break;
			case OPCODE_GAME.MsgGameServerConnectSucess:
				Game.Instance.Enter(GAME_TYPE.GAME_QUICK_START);
				// Close the question whether to quit, which the player may have opened while the game was loading or reconnecting.
				CloseWindow(WindowID.Win_ConfirmBox);
				if (MessageBox.AsksToQuit)
					MessageBox.CloseAlertBox();
				// If the player has logged out, let them choose how to log in. Skip this choice if there is neither an account on this device nor an
				// external sign-in service.
				if (Archive.IsLogout() && (Archive.IsRegistered() || Partners.Instance.SignIn != null))
				{
					SdkLogManager.LogLoadingEvent("ViewManageOpenloginSelect");
					OpenWindow(WindowID.win_loginSelect);
				}
				else
				{
					DataCenter.Instance.SetLoginType(Archive.CurrLoginType(), Archive.GetThridId());
					VC_Login.Retry();
				}
				break;
			case OPCODE_GAME.MsgConnectShutdown:
				Log.Error("ShutDown");
				OnDisconnect();
				break;
			case OPCODE_GAME.OpLoadProfile:
				ReceiveRewardHandler.Instance.Continue();
				break;
			case OPCODE_GAME.OpGainReward:
				ReceiveRewardHandler.Receive((GainRewardMsg)message);
				break;
			case OPCODE_GAME.OpHeartBeatBack:
				ReceiveRewardHandler.OnHeartbeatAnswered();
				break;
		}
	}

	/// <summary>Ends the current match after the connection to the server was lost, and tries to log in again.</summary>
	public void OnDisconnect()
	{
		if (Game.Instance.IsBeginner)
			Tutorial.End();
		Game.Instance.EndMatch();
		foreach (var child in MainCanvas.Children.ToArray())
			if (child != viewRoot && child != globalWidgetsRoot && child != windowRoot && child.Name != StartupError.NodeName
				&& !(child.Name == MessageBox.NodeName && MessageBox.AsksToQuit))
				child.Destroy();
		ProfilerManager.Instance.HaveGetMyProfile = false;
		Game.Instance.SetWind(default);

		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			MonoHelper.StartRoutine(EndPveByDisconnect());
		else
		{
			Game.Instance.Enter(GAME_TYPE.GAME_QUICK_START);
			SwitchView(ViewID.DisconnectView);
		}
		DestroyWidget(WidgetID.ScoreBoard);
		DestroyWidget(WidgetID.GW_Emotion);
		if (IsWidgetShow(WidgetID.GW_ShowLoading))
			return;
		ShowWidget(WidgetID.GW_ShowLoading);
		VC_Login.Retry();
	}

	IEnumerator EndPveByDisconnect()
	{
		PVEWidgetManager.Instance.Hide();
		SwitchView(ViewID.DisconnectView);
		PVEServer.Instance.ForceFinishLevel();
		yield return PVEServer.Instance.EndGame();
	}

	/// <summary>
	/// Whether the Back key opens the pause menu of a match. It also does so while a finger points at a button and, in the tutorial, while
	/// a text is shown.
	/// </summary>
	bool CanOpenMatchMenu => Win_MatchMenu.CanOpen && !MessageBox.IsOpen && BlockWindow.Instacne == null
		&& (windows.Count == 0 || GetTopWindow() is FingerGuide
			|| Tutorial.Running && GetTopWindow() is PromptBox or PromptStrip or EmptyBlockWindow);

	/// <summary>Opens the pause menu if the Back key would do so now. Does nothing in a match against a person, because it can't be paused.</summary>
	public void PauseMatch()
	{
		if (CanOpenMatchMenu && Player.GetOppPlayer() is { IsRobot: true })
			OpenWindow(Win_MatchMenu.Id);
	}

	void HandleReturnKey()
	{
		// Ignore the Back key while the player is typing or a drop-down list is open, because the text field or list handles the key
		// itself.
		if (InputField.Focused != null || Dropdown.Opened != null || !Keys.Consume("Escape"))
			return;
		if (MessageBox.IsOpen)
		{
			MessageBox.OnBackKey();
			return;
		}
		if (BlockWindow.Instacne is { } blockWindow)
		{
			blockWindow.Leave();
			return;
		}
		if (CanOpenMatchMenu)
		{
			OpenWindow(Win_MatchMenu.Id);
			return;
		}
		if (windows.Count > 0)
		{
			if (GetTopWindow() is { EscKeyBack: true })
				SoundsManger.Instance.Play(SoundID.button_back);
			CloseTopWindow();
			return;
		}
		if (CurrentVcs.Select(static vc => vc.CancelButton).FirstOrDefault(static b =>
			b is { Interactable: true, Node.ActiveInTree: true } && ClickTargets.CanClick(b.Node)) is { } cancelButton)
		{
			cancelButton.Click();
			return;
		}
		if (IsWidgetShow(WidgetID.GW_ShowLoading) && !Connection.Instance.IsConnected)
		{
			// The attempts to reconnect can take minutes, so let players quit earlier. Continue to reconnect while they think about it.
			MessageBox.AskToQuit();
			return;
		}
		if (!CurrentVcs.TrueForAll(static vc => vc.EscKeyBack))
			return;
		if (CurrentViewID == ViewID.StoreView)
		{
			SoundsManger.Instance.Play(SoundID.button_back);
			Client.StoreView.Leave();
		}
		else if (backKeyViews.Contains(CurrentViewID))
		{
			SoundsManger.Instance.Play(SoundID.button_back);
			// Show the selected stadium again, because the player may be looking at another one.
			if (CurrentVcs.OfType<VC_SelectView>().FirstOrDefault() is { } selectView)
				selectView.OnBack();
			else
				SwitchView(MainView);
		}
		else if (CurrentViewID is MainView or ViewID.LoadView && !Game.Instance.IsBeginner)
			// The first button must not quit the game, because the Enter key clicks on it.
			ConfirmBox.Ask(TextManager.Instance[Texts.QuitQuestion], TextManager.Instance[Texts.Cancel],
				TextManager.Instance["TXT_Quit"], stay => OnExit(!stay));
	}
}
