using System.Collections;
using System.Numerics;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The match: who shoots, the score, the kick spot, and the one road of every message into and out of the game.
/// It also passes the logic and the rendered frame on.
/// </summary>
public sealed partial class Game : Singleton<Game>, IGameMessageReceiver, IFixedUpdate, IRenderUpdate
{
	/// <summary>The match that is being entered or played, then the last one.</summary>
	public MatchSession Session { get; private set; } = new();

	public void BeginMatch(MatchSession session) => Session = session;

	public bool IsInviteFight => Session.IsInviteFight;

	public bool IsInviteFight_CanUseSkill => Session.CanUseSkill;

	public uint inviteFightRound => Session.InviteFightRounds;

	public bool WinGame => Session.Won;

	/// <summary>Decides where outgoing messages go.</summary>
	public GAME_TYPE GameType { get; private set; }

	/// <summary>What is sent goes to whoever leads such a match from now on.</summary>
	public void Enter(GAME_TYPE type) => GameType = type;

	/// <summary>Seconds that the running career level has taken.</summary>
	public float totalGameTime { get; private set; }

	public void AddGameTime(float seconds) => totalGameTime += seconds;

	public void ResetGameTime() => totalGameTime = 0;

	/// <summary>The hub has been reached since the start.</summary>
	public bool AleradyEnterGame { get; private set; }

	public void MarkHubEntered() => AleradyEnterGame = true;

	/// <summary>What I do in this round.</summary>
	public E_GAME_MODE GameMode { get; private set; }

	public void SetGameMode(E_GAME_MODE role) => GameMode = role;

	/// <summary>It holds from the first words to the way home.</summary>
	public LessonState Lesson { get; set; }

	/// <summary>He is taught, and nothing is at stake.</summary>
	public bool IsBeginner => Lesson != LessonState.None;

	/// <summary>What the hub's match button starts.</summary>
	public GAME_TYPE CurrSelectGameType
	{
		get;
		set
		{
			field = value;
			// A practice changes it for itself, and may never come to its end.
			if (!IsBeginner)
				Archive.SetChosenMode(value);
		}
	}

	/// <summary>A beginner has come to the end of a match.</summary>
	public bool HavePlayOnce { get; private set; }

	public void MarkFirstMatchPlayed() => HavePlayOnce = true;

	public uint MyScore { get; private set; }

	public uint OppScore { get; private set; }

	public void SetScore(uint mine, uint theirs) => (MyScore, OppScore) = (mine, theirs);

	public string Score => $"{MyScore} : {OppScore}";

	/// <summary>The round's wind in scene axes.</summary>
	public Vector3 myWindDirection { get; private set; }

	/// <summary>It moves the ball from now on, and the screens tell of it.</summary>
	public void SetWind(Vector3 wind)
	{
		myWindDirection = wind;
		if (Court.GetCourt() is { } court)
			court.WinDir = wind;
	}

	/// <summary>The next match may have begun: its ball keeps its own wind.</summary>
	public void HideWind() => myWindDirection = default;

	/// <summary>The anchor "DummyBall" with this number is the round's kick spot.</summary>
	public int BallPosIndex { get; private set; }

	public void SetKickSpot(int spot) => BallPosIndex = spot;

	/// <summary>Sees every message before it leaves, and may change it.</summary>
	public event Action<IMessage>? HookMsg;

	readonly List<bool> myRoundResults = [], oppRoundResults = [];
	readonly List<IMessage> cachedMsgs = [];
	readonly List<(uint Player, IMessage Choice)> unsentChoices = [];
	Node? canvasRoot;

	public Node? canvas => canvasRoot = canvasRoot.Live() ?? World.Find("Canvas");

	/// <summary>The referee of matches without a server.</summary>
	readonly SinglePlayerSever singerServer = new();

	/// <summary>Runs once at the start, before the first view.</summary>
	public void Initial()
	{
		if (GameProgram.Options.HasTutorial is { } lesson)
			foreach (var leavesOut in (ReadOnlySpan<string>)["SkipBeginerTutorial", "SkipCartasGuid"])
				GameConfigurations.Instance.SetMyGlobalConfig(leavesOut, !lesson);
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

	/// <summary>My goals and misses, round by round.</summary>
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

	/// <summary>Counts from 1; a round is over when both have shot.</summary>
	public int CurrentRound() => myRoundResults.Count == oppRoundResults.Count
		? myRoundResults.Count + 1
		: Math.Max(myRoundResults.Count, oppRoundResults.Count);

	public void StartBeginerTutorial(LessonState lesson)
	{
		if (IsBeginner)
		{
			Log.Error("into tutorial again");
			return;
		}

		ViewManager.Instance.NeedCacheView = false;
		(Lesson, GameType) = (lesson, lesson == LessonState.Practice ? GAME_TYPE.GAME_SINGLE_PLAY : GAME_TYPE.GAME_GUID);
		HavePlayOnce = false;
		ViewComponetGuideBase.ClearHaveGuided();
		ViewOperateGuidBase.Round = ViewOperateGuidBase.guidRound = 1;
		// He sees no call there. Whoever would wait for him is told so, as when he plays the career. Out of a practice match he may be called.
		if (lesson == LessonState.Again)
			SendExternalMsg(new PveStartGameMsg());
	}

	public void StopBeginerTutorial()
	{
		(Lesson, GameType) = (LessonState.None, GAME_TYPE.GAME_QUICK_START);
		if (Player.GetOppPlayer()?.Profile is { } profile)
			profile.BasicData = null;
		ViewManager.Instance.NeedCacheView = true;
		DataCenter.Instance.RecordEvent(RecordEventType.GameTutorialOver);
		SendExternalMsg(new BeginnerTutorialOver());
	}

	/// <summary>The next start logs in with this key, whatever way the player had taken before.</summary>
	public void SwitchAccountByToken(string deviceToken)
	{
		Archive.SetRegisteredFlag(deviceToken);
		Archive.SetCurrLoginType(LoginType.Velmora);
		Archive.SetIsLogout(false);
		Archive.SetFirstEnterLeagueGroup();
		Archive.SetHaveEnterLeague();
	}

	/// <summary>Opens the shooting range for developers.</summary>
	public void SwitchLocalShootView(params object[] paras)
	{
		ViewManager.Instance.NeedCacheView = true;
		var version = Archive.GetShootVersion();
		ViewManager.Instance.SwitchView("GameCore/LocalLoopGameView" + (version == 1 ? "" : version is >= 2 and <= 7 ? version : 8), paras);
	}

	/// <summary>First everything that a server sends, then the round's own frame.</summary>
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
