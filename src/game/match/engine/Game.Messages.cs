using System.Numerics;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The one road of every message out of the match and into it.
partial class Game
{
	/// <summary>The kick spot right in front of the goal.</summary>
	const int CentreSpot = 3;

	/// <summary>
	/// Sends what belongs to the match to whoever leads it, and everything else to the game server. Without a link the message is dropped.
	/// </summary>
	public void SendExternalMsg(IMessage message)
	{
		if (!Connection.Instance.IsConnected)
			return;

		HookMsg?.Invoke(message);
		if (FrameManager.Instance.Replaying && message.BelongsToMatch())
			return;
		if (message is IGameCoreMessage command)
			SetFrame(command);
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
	/// My own moves count in my next frame. What has to count at the same time on both sides gets a quarter of a second
	/// for its way; offline it keeps the frame that its sender gave it.
	/// </summary>
	void SetFrame(IGameCoreMessage command)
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

	/// <summary>Until my profile is there, only the way to it is open.</summary>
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

	/// <summary>For a choice that its window tells when it closes, which a broken link does too: it is sent when the same player is back.</summary>
	public void SendWhenConnected(IMessage choice)
	{
		if (Connection.Instance.IsConnected)
			SendExternalMsg(choice);
		else
			unsentChoices.Add((DataCenter.Instance.MyId, choice));
	}

	/// <summary>Sends what was held back until the profile arrived.</summary>
	public void PushCachedMsg()
	{
		cachedMsgs.AddRange(unsentChoices.Where(static c => c.Player == DataCenter.Instance.MyId).Select(static c => c.Choice));
		unsentChoices.Clear();
		foreach (var message in cachedMsgs)
			Connection.Instance.Send(message);
		cachedMsgs.Clear();
	}

	/// <summary>Takes whatever a server sends; the match clock keeps what belongs to a later frame.</summary>
	public void ReciveMessage(IMessage message)
	{
		if (!FrameManager.Instance.ReceiveMessage(message) && !DelayUntilShotEnds(message))
			DispatchMsg(message);
	}

	/// <summary>Does what the match itself has to do about a message, then lets everyone hear it.</summary>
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
		// What is at work hears of the end before it goes.
		if (message is YouWinMsg or YouLoseMsg)
			EndMatch();
	}

	/// <returns>False for what concerns nobody else.</returns>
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
				// A practice would keep on this machine what he sends to his friend.
				if (IsBeginner)
					ZT4.Client.Lesson.End();
				DataCenter.Instance.GoTo(start.StadiumId);
				ViewManager.Instance.SwitchView("GameCore/MatchView", "inviteChangle", start.RoundCount);
				return false;
			case HandleStadiumsMsg stadium:
				DataCenter.Instance.ReturnTo(stadium.StadiumId);
				return false;
			case FightStateMsg { PLayer1Id: 0 }:
				DataCenter.Instance.Login.ExpectMatch();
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
					VC_RoundPreview.TellAgain();
				return false;
			case OppCancelGame:
				EndMatch();
				VC_MainMenu.TellOpponentLeft();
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
		// In a newcomer's lesson they stay as they came.
		if (Lesson != LessonState.First)
			DressForRound(role);
		GameMode = role;
		var anySpot = GameConfigurations.Instance.GetMyConfig<bool>("ArbitrarilyBall") && !IsBeginner;
		BallPosIndex = anySpot && spot != 0 ? spot : CentreSpot;
		if (GameType == GAME_TYPE.GAME_PVE)
			return;

		SetWind(wind == null ? Vector3.Zero : new(wind.X, wind.Y, wind.Z));
		// For a kick that is taken again the server tells both games what was used for it. In a lesson its guide says what is at work.
		if (GameType == GAME_TYPE.GAME_QUICK_START)
			SkillManager.Instance.ReleaseSkill();
		ViewManager.Instance.SwitchView("GameCore/RoundPreviewView");
	}

	static void DressForRound(E_GAME_MODE role)
	{
		// Who is washed is dressed anew, and has no gloves on yet.
		MChangePlayerModleTexture.WashFaces();
		if (role == E_GAME_MODE.EGM_SHOOTING)
			EntityGenerator.Instance.MyShootRound();
		else
			EntityGenerator.Instance.MyKeepRound();
	}

	/// <summary>Goes on with a match that was interrupted.</summary>
	void RestoreMatch(FightStateMsg state)
	{
		// After a new start of the game it may be another one.
		GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art01 + DataCenter.Instance.enterStadiumId - 1);
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.MatchCamera);
		Player.GetOppPlayer()?.Redress();
		var first = DataCenter.Instance.MyPlayerMsg?.BasicData?.Id == state.PLayer1Id;
		ClearRoundResult();
		myRoundResults.AddRange(first ? state.Player1RoundResults : state.Player2RoundResults);
		oppRoundResults.AddRange(first ? state.Player2RoundResults : state.Player1RoundResults);
		MyScore = (uint)myRoundResults.Count(static goal => goal);
		OppScore = (uint)oppRoundResults.Count(static goal => goal);
		if (Session.CoinsBefore == null)
			// The game was started anew. The server has just told what he had before the match.
			(Session.CoinsBefore, Session.ProgressBefore) = (MatchSession.Coins, MatchSession.Progress);
		Session.IsOver = false;
		Player.MeasureBoth();
		// Both went with the link.
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
	}
}
