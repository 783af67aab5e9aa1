using System.Numerics;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Sends and receives the messages of the match.
partial class Game
{
	/// <summary>The number of the kick spot straight in front of the goal.</summary>
	const int CentreSpot = 3;

	/// <summary>
	/// Sends match messages to the server that runs the match, which may be a simulated one on this machine. All other messages go to the game
	/// server. Without a connection, the message is dropped.
	/// </summary>
	public void SendExternalMsg(IMessage message)
	{
		if (!Connection.Instance.IsConnected)
			return;

		HookMsg?.Invoke(message);
		if (FrameManager.Instance.Replaying && message.BelongsToMatch())
			return;
		if (message is IGameCoreMessage command)
			ScheduleCommand(command);
		if (GameType != GAME_TYPE.GAME_QUICK_START && !message.BelongsToMatch())
		{
			SendToServer(message);
			return;
		}
		switch (GameType)
		{
			case GAME_TYPE.GAME_QUICK_START:
				if (OpponentIsRobot)
					RobotServerAgent.Instance.ReceiveMyMsg(message);
				SendToServer(message);
				break;
			case GAME_TYPE.GAME_SINGLE_PLAY:
				RobotServerAgent.Instance.ReceiveMyMsg(message);
				singerServer.ReceiveMsg(message);
				break;
			case GAME_TYPE.GAME_GUID:
				RobotServerAgent.Instance.ReceiveMyMsg(message);
				GuideSever.Instance.ReceiveMsg(message);
				break;
			case GAME_TYPE.GAME_PVE:
				PVEServer.Instance.ReceiveMyMsg(message);
				break;
		}
	}

	/// <summary>
	/// Sets the logic frame in which a match command takes effect. Commands that this client executes itself, such as the player's dive, take
	/// effect in the next frame. Other commands are scheduled a quarter of a second ahead, so that they reach the opponent's client in time.
	/// </summary>
	void ScheduleCommand(IGameCoreMessage command)
	{
		var clock = FrameManager.Instance;
		if (command is IAutoBackMessage)
		{
			command.FrameId = clock.FrameId + 1;
			ReciveMessage(command);
		}
		else if (GameType == GAME_TYPE.GAME_QUICK_START)
			command.FrameId = clock.FrameId + clock.FrameRate / 4;
	}

	static bool OpponentIsRobot => Player.GetOppPlayer() is { Profile.BasicData.IsRobot: true };

	/// <summary>
	/// Sends a message to the game server. Until the player's profile is loaded, only login messages are sent; all others are queued.
	/// </summary>
	void SendToServer(IMessage message)
	{
		if (message is LoginMsg or LoadProfileMsg or Zt4Proto.SwitchAccount)
			Connection.Instance.Send(message);
		else if (ProfilerManager.Instance.HaveGetMyProfile)
		{
			PushCachedMsg();
			Connection.Instance.Send(message);
		}
		else
			cachedMsgs.Add(message);
	}

	/// <summary>
	/// Sends a message now, or after the player has reconnected. Use it for choices that are sent when a window closes, because a disconnect
	/// closes windows too.
	/// </summary>
	public void SendWhenConnected(IMessage choice)
	{
		if (Connection.Instance.IsConnected)
			SendExternalMsg(choice);
		else
			unsentChoices.Add((DataCenter.Instance.MyId, choice));
	}

	/// <summary>Sends the messages that were queued until the player's profile was loaded.</summary>
	public void PushCachedMsg()
	{
		cachedMsgs.AddRange(unsentChoices.Where(static c => c.Player == DataCenter.Instance.MyId).Select(static c => c.Choice));
		unsentChoices.Clear();
		foreach (var message in cachedMsgs)
			Connection.Instance.Send(message);
		cachedMsgs.Clear();
	}

	/// <summary>
	/// Receives a message from a server. The match clock keeps commands for later logic frames; other messages are dispatched immediately.
	/// </summary>
	public void ReciveMessage(IMessage message)
	{
		if (!FrameManager.Instance.ReceiveMessage(message) && !DelayUntilShotEnds(message))
			DispatchMsg(message);
	}

	/// <summary>Updates the state of the match from a message, then passes the message to all other receivers.</summary>
	public void DispatchMsg(IMessage message)
	{
		if (IsOutdated(message))
			return;
		if (GameType == GAME_TYPE.GAME_PVE)
			PVEServer.Instance.ReciveMessage(message);
		else if (!FrameManager.Instance.Replaying && OpponentIsRobot)
			RobotServerAgent.Instance.ReceiveServerMsg(message);

		if (Handle(message))
			MessageDispatcher.Instance.DispatchMessage(message);
		// End the match only after passing on its result. Ending it stops all active skills, which must receive the result first.
		if (message is YouWinMsg or YouLoseMsg)
			EndMatch();
	}

	/// <returns>True if the message must also be passed to the other parts of the game</returns>
	bool Handle(IMessage message)
	{
		switch (message)
		{
			case StartShootingMsg start:
				StartRound(E_GAME_MODE.EGM_SHOOTING, start.ShooterPos, start.MyWindDir);
				return true;
			case StartKeepingMsg start:
				StartRound(E_GAME_MODE.EGM_GOALKEEPING, start.ShooterPos, start.MyWindDir);
				return true;
			case YouWinMsg or YouLoseMsg:
				Session.Won = message is YouWinMsg;
				ViewManager.Instance.SwitchView("GameCore/ResultView");
				return true;
			case StartInviteMatch start:
				// End a running practice match before the match with a friend starts. Otherwise, messages to the friend would go to the
				// practice match's simulated server.
				if (IsBeginner)
					ZT4.Client.Tutorial.End();
				DataCenter.Instance.SetMatchStadium(start.StadiumId);
				ViewManager.Instance.SwitchView("GameCore/MatchView", "inviteChangle", start.RoundCount);
				return false;
			case HandleStadiumsMsg stadium:
				DataCenter.Instance.RestoreMatchStadium(stadium.StadiumId);
				return false;
			case FightStateMsg { PLayer1Id: 0 }:
				DataCenter.Instance.Login.SetHasMatch();
				return false;
			case FightStateMsg state:
				RestoreMatch(state);
				return false;
			case ECSIndexes table:
				ECSIndexHelper.Instance.SetEcxIndex(table);
				return false;
			case WaitNextTurnMsg dispute:
				Session.HasNoWinner = !dispute.NeedWaitNextTurn;
				if (dispute.NeedWaitNextTurn)
					VC_RoundPreview.ExplainRepeatedShot();
				return false;
			case OppCancelGame:
				EndMatch();
				VC_MainMenu.ShowOpponentLeft();
				return false;
			case ServerRestartedMsg:
				// If the game has its own server, the player has closed the game during the match.
				if (!GameProgram.Options.HasLocalServer)
					MessageBox.ShowAlertBox(TextManager.Instance["TXT_Game_ServerRestarted"]);
				return false;
			case SwitchAccount answer:
				if (answer.Sucess)
					SwitchAccountByToken(answer.DeviceToken);
				return true;
			default:
				return true;
		}
	}

	void StartRound(E_GAME_MODE role, int spot, MsgVector3? wind)
	{
		if (TutorialState != TutorialState.First)
			DressForRound(role);
		GameMode = role;
		var allowsAnySpot = GameConfigurations.Instance.GetMyConfig<bool>("ArbitrarilyBall") && !IsBeginner;
		BallPosIndex = allowsAnySpot && spot != 0 ? spot : CentreSpot;
		if (GameType == GAME_TYPE.GAME_PVE)
			return;

		SetWind(wind == null ? Vector3.Zero : new(wind.X, wind.Y, wind.Z));
		// End all active skills. If a shot is taken again, the server restarts the skills that were used for it.
		if (GameType == GAME_TYPE.GAME_QUICK_START)
			SkillManager.Instance.ReleaseSkill();
		ViewManager.Instance.SwitchView("GameCore/RoundPreviewView");
	}

	static void DressForRound(E_GAME_MODE role)
	{
		// Remove the paint from the opponent's face before dressing the players. This also removes the opponent's gloves, which have to be put on
		// again if the opponent is the keeper in this round.
		MChangePlayerModleTexture.ResetFaces();
		if (role == E_GAME_MODE.EGM_SHOOTING)
			EntityGenerator.Instance.MyShootRound();
		else
			EntityGenerator.Instance.MyKeepRound();
	}

	/// <summary>Restores an interrupted match after the player has reconnected.</summary>
	void RestoreMatch(FightStateMsg state)
	{
		// If the player restarted the game during the match, they are still in the stadium of the hub. Switch to the stadium of the match.
		GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art01 + DataCenter.Instance.enterStadiumId - 1);
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.MatchCamera);
		Player.GetOppPlayer()?.UpdateAppearance();
		var isPlayer1 = DataCenter.Instance.MyPlayerMsg?.BasicData?.Id == state.PLayer1Id;
		ClearRoundResult();
		myRoundResults.AddRange(isPlayer1 ? state.Player1RoundResults : state.Player2RoundResults);
		oppRoundResults.AddRange(isPlayer1 ? state.Player2RoundResults : state.Player1RoundResults);
		MyScore = (uint)myRoundResults.Count(static goal => goal);
		OppScore = (uint)oppRoundResults.Count(static goal => goal);
		if (Session.CoinsBefore == null)
			// If the player restarted the game during the match, the coins and the level from
			// before the match are unknown. Use those that the server has just sent.
			(Session.CoinsBefore, Session.ProgressBefore) = (MatchSession.Coins, MatchSession.Progress);
		Session.IsOver = false;
		Player.ApplyAttributesOfBothPlayers();
		// The disconnect closed both widgets.
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
	}
}
