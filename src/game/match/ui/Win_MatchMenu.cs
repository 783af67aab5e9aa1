using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The pause menu of a match, with the volume settings and a button to give up. The menu pauses a match against a robot, but not a match
/// against a human player.
/// </summary>
public sealed class Win_MatchMenu : UIWindowBase
{
	public const string Id = "Game/Win_MatchMenu";

	static Game Game => Game.Instance;

	float? previousTimeScale;

	/// <summary>Whether the pause menu can be opened. Replays can't be paused.</summary>
	public static bool CanOpen => ViewManager.Instance.CurrentViewID is ViewID.GameView7 or ViewID.RoundResultView or ViewID.PveLevelResultView
		&& !FrameManager.Instance.Replaying;

	/// <summary>Opens the pause menu again if the start of the next round has closed it while the player was using it.</summary>
	public static void Reopen()
	{
		if (!IsCareer && (CanOpen || ViewManager.Instance.CurrentViewID == ViewID.RoundPreviewView))
			ViewManager.Instance.OpenWindow(Id, [true]);
	}

	static bool IsCareer => Game.GameType == GAME_TYPE.GAME_PVE;

	public static bool IsOpen => ViewManager.Instance.IsWindowOpen(Id);

	/// <summary>Whether the current round is paused.</summary>
	public static bool IsRoundPaused => FrameManager.Instance.FrameSpeed == 0;

	public override void OnOpen(object?[] paras)
	{
		_NeedAnimation = !paras.Get<bool>(0) && !Tutorial.Running;
		base.OnOpen(paras);
		Win_Settings.BindVolumes(Node);
		this.SetButton("GoOnButton", null, CloseWindow);
		// Giving up counts as a defeat only if the match runs on the server and isn't decided yet.
		var isServerMatch = Game.GameType == GAME_TYPE.GAME_QUICK_START && !Game.IsBeginner;
		var isOver = isServerMatch && VC_Result.IsDecided;
		this.SetButton("GiveUpButton", null, GiveUp)?.Interactable = !isOver;
		this.SetShown("GiveUpButton", isServerMatch || IsCareer || Game.IsBeginner);
		this.SetShown("GiveUpText", isServerMatch && !isOver);
		if (IsCareer)
			this.SetText("GiveUpText", TextManager.Instance[PVEServer.Instance.LosesProgressOnLeave ? "TXT_PVE_GiveUpPrice" : "TXT_PVE_LeaveFree"]);
		if (isServerMatch && -Game.Session.CoinsGained is > 0 and var paid)
			this.SetText("GiveUpText", TextManager.Instance.Fill("TXT_GiveUpPrice", paid), show: !isOver);
		if (Tutorial.Running)
			PauseTutorial();
		if (Player.GetOppPlayer() is { IsRobot: true } && FrameManager.Instance.InBattle)
			FrameManager.Instance.FrameSpeed = 0;
	}

	/// <summary>Pauses the tutorial completely. Otherwise the coach's next text would cover the menu.</summary>
	void PauseTutorial()
	{
		(previousTimeScale, Clock.Scale) = (Clock.Scale, 0);
		Node.Get<Button>("GiveUpButton")!.Label!.Value = TextManager.Instance[Texts.Skip];
		string settings = TextManager.Instance[Texts.Settings], help = TextManager.Instance[Texts.Help];
		this.SetText("GiveUpText", TextManager.Instance.Fill("TXT_Guide_Later", settings, help), show: Game.TutorialState == TutorialState.First);
	}

	void GiveUp()
	{
		if (IsCareer)
		{
			CloseWindow();
			GW_PveBoard.Shown?.EndGame();
			return;
		}
		CloseWindow();
		if (Tutorial.Running)
		{
			GuideSever.Instance.SKipFun();
			return;
		}
		if (Tutorial.IsPracticeMatch)
		{
			Tutorial.End();
			ViewManager.Instance.SwitchView(ViewID.MainView);
			return;
		}
		// The player can't give up a match that was decided while the pause menu was open.
		if (VC_Result.IsDecided)
			return;
		// To give up the match, select the same stadium again. When the server receives this message, it ends the player's current match.
		Game.SendExternalMsg(new HandleStadiumsMsg { StadiumId = (uint)DataCenter.Instance.enterStadiumId });
		Game.EndMatch();
		VC_MainMenu.ShowGivenUp();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() is OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost or OPCODE_GAME.MsgViewSwitched)
			CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		if (IsRoundPaused)
			FrameManager.Instance.FrameSpeed = 1;
		if (previousTimeScale is { } scale)
			(Clock.Scale, previousTimeScale) = (scale, null);
	}
}
