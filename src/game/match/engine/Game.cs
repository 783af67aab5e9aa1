using System.Numerics;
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
	/// <summary>A friendly match between players who invited each other.</summary>
	public bool IsInviteFight;

	public bool IsInviteFight_CanUseSkill = true;
	public uint inviteFightRound = 3;

	/// <summary>Decides where outgoing messages go.</summary>
	public GAME_TYPE GameType;

	/// <summary>Seconds that the running career level may take.</summary>
	public float totalGameTime;

	/// <summary>The hub has been reached since the start.</summary>
	public bool AleradyEnterGame;

	/// <summary>What I do in this round.</summary>
	public E_GAME_MODE GameMode;

	public bool IsBeginner;
	public bool WinGame;

	/// <summary>Replays shown in this match.</summary>
	public int ReplayCount;

	/// <summary>What the hub's match button starts.</summary>
	public GAME_TYPE CurrSelectGameType;

	public bool HavePlayOnce;
	public uint MyScore, OppScore;
	public bool IsInTutorial;

	/// <summary>The round's wind in scene axes.</summary>
	public Vector3 myWindDirection;

	/// <summary>The anchor "DummyBall" with this number is the round's kick spot.</summary>
	public int BallPosIndex;

	public bool needWaitNextTurn;

	/// <summary>Sees every message before it leaves, and may change it.</summary>
	public event Action<IMessage>? HookMsg;

	readonly List<bool> myRoundResults = [], oppRoundResults = [];
	readonly List<IMessage> cachedMsgs = [];
	Node? canvasRoot;

	public Node? canvas => canvasRoot = canvasRoot.Live() ?? World.Find("Canvas");

	/// <summary>Runs once at the start, before the first view.</summary>
	public void Initial()
	{
		BallPosIndex = 1;
		Connection.Instance.GetMessage += ReciveMessage;
	}

	public void GoToLoadView()
	{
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

	public void StartBeginerTutorial()
	{
	}

	public void StopBeginerTutorial()
	{
	}

	public void SwitchAccountByToken(string deviceToken)
	{
	}

	/// <summary>Opens the shooting range for developers.</summary>
	public void SwitchLocalShootView(params object[] paras)
	{
	}

	/// <summary>The one way out. Without a link the message is dropped.</summary>
	public void SendExternalMsg(IMessage message)
	{
		if (Connection.Instance.IsConnected)
			Connection.Instance.Send(message);
	}

	/// <summary>The one way in. The match clock keeps what belongs to a frame.</summary>
	public void ReciveMessage(IMessage message)
	{
		if (!FrameManager.Instance.ReceiveMessage(message))
			DispatchMsg(message);
	}

	public void DispatchMsg(IMessage message) => MessageDispatcher.Instance.DispatchMessage(message);

	/// <summary>Sends what was held back until the profile arrived.</summary>
	public void PushCachedMsg()
	{
		foreach (var message in cachedMsgs)
			Connection.Instance.Send(message);
		cachedMsgs.Clear();
	}

	public void OnFixedUpdate()
	{
		Connection.Instance.OnFixedUpdate();
		FrameManager.Instance.OnFixUpdate();
	}

	public void OnRenderUpdate()
	{
		CameraManager.Instance?.OnRenderUpdate();
		DataCenter.Instance.OnRenderUpdate();
	}

	void Observe(IMessage message) => HookMsg?.Invoke(message);
}
