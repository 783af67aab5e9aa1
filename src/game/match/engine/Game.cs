using System.Collections;
using System.Numerics;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The state of the current match: the player's role, the score, the wind and the kick spot. This class receives all match messages, and
/// updates the match in every logic frame and rendered frame.
/// </summary>
public sealed partial class Game : Singleton<Game>, IGameMessageReceiver, IFixedUpdate, IRenderUpdate
{
	/// <summary>The current match, or the last one if none is being played.</summary>
	public MatchSession Session { get; private set; } = new();

	public void BeginMatch(MatchSession session) => Session = session;

	public bool IsInviteFight => Session.IsInviteFight;

	public bool IsInviteFight_CanUseSkill => Session.CanUseSkill;

	public uint inviteFightRound => Session.InviteFightRounds;

	public bool WinGame => Session.Won;

	/// <summary>The kind of match. It determines which server receives match messages.</summary>
	public GAME_TYPE GameType { get; private set; }

	/// <summary>Changes the kind of match, and with it the server that receives match messages.</summary>
	public void Enter(GAME_TYPE type) => GameType = type;

	/// <summary>How long the current timed career task has taken, in seconds.</summary>
	public float totalGameTime { get; private set; }

	public void AddGameTime(float seconds) => totalGameTime += seconds;

	public void ResetGameTime() => totalGameTime = 0;

	/// <summary>Whether the player has reached the hub since the game was started.</summary>
	public bool AleradyEnterGame { get; private set; }

	public void MarkHubEntered() => AleradyEnterGame = true;

	/// <summary>The local player's role in the current round.</summary>
	public E_GAME_MODE GameMode { get; private set; }

	public void SetGameMode(E_GAME_MODE role) => GameMode = role;

	/// <summary>The running tutorial or practice match, from its introduction until the player returns to the hub.</summary>
	public TutorialState TutorialState { get; set; }

	/// <summary>Whether a tutorial or practice match is running. Neither affects coins or fans.</summary>
	public bool IsBeginner => TutorialState != TutorialState.None;

	/// <summary>The kind of match that the hub's match button starts.</summary>
	public GAME_TYPE CurrSelectGameType
	{
		get;
		set
		{
			field = value;
			// Don't save the kind of match that the tutorial selects. If the player quit the game during the tutorial, the hub's match button would
			// otherwise keep starting this kind of match.
			if (!IsBeginner)
				Archive.SetChosenMode(value);
		}
	}

	/// <summary>Whether the player has finished the current practice match.</summary>
	public bool HavePlayOnce { get; private set; }

	public void MarkFirstMatchPlayed() => HavePlayOnce = true;

	public uint MyScore { get; private set; }

	public uint OppScore { get; private set; }

	public void SetScore(uint mine, uint theirs) => (MyScore, OppScore) = (mine, theirs);

	public string Score => $"{MyScore} : {OppScore}";

	/// <summary>The wind of this round, in world coordinates.</summary>
	public Vector3 myWindDirection { get; private set; }

	/// <summary>Sets the wind for the ball and for the wind display.</summary>
	public void SetWind(Vector3 wind)
	{
		myWindDirection = wind;
		if (Court.GetCourt() is { } court)
			court.WinDir = wind;
	}

	/// <summary>
	/// Hides the wind display. Doesn't change the wind that acts on the ball, because the next round may already be using it.
	/// </summary>
	public void HideWind() => myWindDirection = default;

	/// <summary>The number of the kick spot, starting at 1. For example, the node "DummyBall3" marks kick spot 3 in the scene.</summary>
	public int BallPosIndex { get; private set; }

	public void SetKickSpot(int spot) => BallPosIndex = spot;

	/// <summary>Raised before a message is sent. Handlers may change the message.</summary>
	public event Action<IMessage>? HookMsg;

	readonly List<bool> myRoundResults = [], oppRoundResults = [];
	readonly List<IMessage> cachedMsgs = [];
	readonly List<(uint Player, IMessage Choice)> unsentChoices = [];
	Node? canvasRoot;

	public Node? canvas => canvasRoot = canvasRoot.Live() ?? World.Find("Canvas");

	/// <summary>Acts as the game server in practice matches.</summary>
	readonly SinglePlayerSever singerServer = new();

	/// <summary>
	/// Applies the start options for the tutorial and subscribes to server messages. Call this once, before the first view opens.
	/// </summary>
	public void Initial()
	{
		if (GameProgram.Options.HasTutorial is { } hasTutorial)
			foreach (var skipSetting in (ReadOnlySpan<string>)["SkipBeginerTutorial", "SkipCartasGuid"])
				GameConfigurations.Instance.SetMyGlobalConfig(skipSetting, !hasTutorial);
		BallPosIndex = 1;
		Connection.Instance.GetMessage += ReciveMessage;
	}

	public void GoToLoadView()
	{
		Routine.Start(ShowLoadView(), onFault: StartupError.Show);
		Application.Instance.Initial = true;
	}

	static IEnumerator ShowLoadView()
	{
		yield return null;
		ViewManager.Instance.Initial();
		SdkLogManager.LogLoadingEvent("SwitchLoadView");
		ViewManager.Instance.SwitchView("Load/LoadView");
		yield return null;
		GameBoot.Instance.DestroyLoad();
	}

	/// <summary>Returns the local player's shots so far; true means a goal.</summary>
	public List<bool> GetMyRoundResult() => myRoundResults;

	public List<bool> GetOppRoundResult() => oppRoundResults;

	public void SetMyCurRoundGoal(bool goal) => myRoundResults.Add(goal);

	public void SetOppCurRoundGoal(bool goal) => oppRoundResults.Add(goal);

	public void ClearRoundResult()
	{
		myRoundResults.Clear();
		oppRoundResults.Clear();
		MyScore = OppScore = 0;
	}

	/// <summary>Returns the number of the current round, starting at 1. A round ends when both players have shot.</summary>
	public int CurrentRound() => myRoundResults.Count == oppRoundResults.Count
		? myRoundResults.Count + 1
		: Math.Max(myRoundResults.Count, oppRoundResults.Count);

	public void StartBeginerTutorial(TutorialState lesson)
	{
		if (IsBeginner)
		{
			Log.Error("into tutorial again");
			return;
		}

		ViewManager.Instance.NeedCacheView = false;
		(TutorialState, GameType) = (lesson, lesson == TutorialState.Practice ? GAME_TYPE.GAME_SINGLE_PLAY : GAME_TYPE.GAME_GUID);
		HavePlayOnce = false;
		ViewComponetGuideBase.ClearHaveGuided();
		ViewOperateGuidBase.Round = ViewOperateGuidBase.guidRound = 1;
		// While a player repeats the tutorial, strangers can't invite them to a match. During a practice match, they can.
		if (lesson == TutorialState.Again)
			SendExternalMsg(new PveStartGameMsg());
	}

	public void StopBeginerTutorial()
	{
		(TutorialState, GameType) = (TutorialState.None, GAME_TYPE.GAME_QUICK_START);
		if (Player.GetOppPlayer()?.Profile is { } profile)
			profile.BasicData = null;
		ViewManager.Instance.NeedCacheView = true;
		DataCenter.Instance.RecordEvent(RecordEventType.GameTutorialOver);
		SendExternalMsg(new BeginnerTutorialOver());
	}

	/// <summary>Saves an account key, so that the next start logs in with it instead of the previous login method.</summary>
	public void SwitchAccountByToken(string deviceToken)
	{
		Archive.SetRegisteredFlag(deviceToken);
		Archive.SetCurrLoginType(LoginType.Velmora);
		Archive.SetIsLogout(false);
		Archive.SetFirstEnterLeagueGroup();
		Archive.SetHaveEnterLeague();
	}

	/// <summary>Opens the shooting test view for developers.</summary>
	public void SwitchLocalShootView(params object[] paras)
	{
		ViewManager.Instance.NeedCacheView = true;
		var version = Archive.GetShootVersion();
		ViewManager.Instance.SwitchView("GameCore/LocalLoopGameView" + (version == 1 ? "" : version is >= 2 and <= 7 ? version : 8), paras);
	}

	/// <summary>Processes messages from the server first, then runs the logic frame of the round.</summary>
	public void OnFixedUpdate()
	{
		Fault.Guard(static () => Connection.Instance.OnFixedUpdate(), "The connection's frame");
		FrameManager.Instance.OnFixUpdate();
	}

	public void OnRenderUpdate()
	{
		if (Application.Instance is not { ApplicationState: ApplicationState.Running })
			return;

		ViewManager.Instance.OnRenderUpdate();
		Fault.Guard(static () => CameraManager.Instance?.OnRenderUpdate(), "The cameras' frame");
		DataCenter.Instance.OnRenderUpdate();
	}
}
