using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The game's one link. It asks the login server for a game server, moves there, keeps the link alive, measures it,
/// and builds it up again when it breaks.
/// </summary>
public sealed class Connection : Singleton<Connection>, IGameMessageReceiver, IFixedUpdate
{
	/// <summary>Seconds between two signs of life.</summary>
	const float HeartBeatInterval = 5;

	/// <summary>Seconds without an answer after which the link counts as dead.</summary>
	const long ResponseTimeout = 30;

	/// <summary>Attempts, a second apart, before the player is asked.</summary>
	const int MaxAttempts = 10;

	NetClient? netClient;
	PendingRequests requests = new();

	/// <summary>Where the login server has sent us.</summary>
	PushGameserverMsg? gameServerInfo;

	uint connectAllTimes, lastHeartBeat;
	float nextHeartBeat;
	bool ignoreNewVersion, gameServerConnected;

	/// <summary>The player has gone on at another machine. Only he can take himself back from there.</summary>
	bool loggedInElsewhere;

	/// <summary>UTC seconds of a server's last answer, or of the call that it has not answered yet; 0 when none is awaited.</summary>
	long lastHeartBeatBackTime;

	/// <summary>UTC seconds of the last logic frame.</summary>
	long lastFrameTime;

	int retryConnectTime;
	Timer? retryConnect;

	public string LoginServerUrl { get; private set; } = "";

	public int LoginServerPort { get; private set; }

	/// <summary>The next call goes there.</summary>
	public void ChooseLoginServer(string url, int port) => (LoginServerUrl, LoginServerPort) = (url, port);

	/// <summary>While the player is asked about an update, the login server's answers do not count.</summary>
	public bool IsVersionCheckProcessed { private get; set; }

	/// <summary>Hears everything that a server sends.</summary>
	public event Action<IMessage>? GetMessage;

	public bool IsConnected => netClient?.Connected() == true;

	/// <summary>A server has been called, whether it has answered or not.</summary>
	public bool IsActive => netClient != null;

	/// <summary>Calls the login server; the rest follows by itself.</summary>
	public void Connect()
	{
		gameServerInfo = null;
		ConnectGameServer(LoginServerUrl, LoginServerPort);
		if (connectAllTimes++ > 0)
			ShowConnectIcon();
	}

	public void ConnectGameServer(string ip, int port)
	{
		netClient?.Close();
		requests = new();
		var client = netClient = new(GameProgram.Options.Network);
		client.GetMessage += message => GetMessage?.Invoke(message);
		client.OnConnected += BroadcastConnectedMsg;
		client.OnShutdown += BroadcastShutdownMsg;
		client.ConnectAsync(ip, port);
	}

	static void ShowConnectIcon() => ViewManager.Instance.ShowWidget("GW_ShowLoading");

	/// <summary>Sends past the match's own road; a message is lost while there is no link, and one that asks again for the same.</summary>
	public void Send(IMessage message)
	{
		if (IsConnected && requests.Add(message))
			netClient!.Send(message);
	}

	/// <summary>Lets a message arrive as if the server had sent it.</summary>
	public void ForwardMessage(IMessage message) => netClient?.DidReceiveMessage(message);

	public void DisConnect()
	{
		netClient?.Close();
		netClient = null;
	}

	/// <summary>The player may be silent until the next answer, as during a video.</summary>
	public void ResetTimeoutCheck() => lastHeartBeatBackTime = 0;

	/// <summary>Reads what has arrived, and looks after the link.</summary>
	public void OnFixedUpdate()
	{
		if (IsConnected)
		{
			if (gameServerConnected)
				OnHeadBeat();
			CheckTimeout();
		}
		netClient?.OnFixedUpdate();
	}

	void OnHeadBeat()
	{
		// On a machine that is too slow logic time lags behind. It is there all the same.
		if (Clock.RealNow < nextHeartBeat && !requests.NeedsHeartbeat)
			return;

		nextHeartBeat = Clock.RealNow + HeartBeatInterval;
		lastHeartBeat = Time.GetFrameTime();
		Send(new HeartBeat { CurrentFrameTime = lastHeartBeat });
		requests.OnHeartbeatSent();
	}

	void CheckTimeout()
	{
		var now = Clock.Utc.ToUnixTimeSeconds();
		// While logic frames stood still no sign of life went out, so nobody could answer.
		if (lastHeartBeatBackTime != 0 && now - lastFrameTime > 1)
			lastHeartBeatBackTime = now;
		lastFrameTime = now;

		if (lastHeartBeatBackTime != 0 && now - lastHeartBeatBackTime > ResponseTimeout)
			Reset();
	}

	void Reset()
	{
		DisConnect();
		BroadcastShutdownMsg("", 0);
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgConnected:
				var notice = (ClientInnerMsg)message;
				OnConnected(notice.Get<string>("serverIp") ?? "", notice.Get<int>("serverPort"));
				break;
			case OPCODE_GAME.MsgConnectShutdown:
				OnDisConnected();
				break;
			case OPCODE_GAME.MsgIgnoreNewVersion:
				ignoreNewVersion = true;
				Connect();
				break;
			case OPCODE_GAME.OpPushGameServer:
				lastHeartBeatBackTime = 0;
				if (!IsVersionCheckProcessed)
					GoToGameServer((PushGameserverMsg)message);
				break;
			case OPCODE_GAME.OpRelogin:
				loggedInElsewhere = true;
				MessageBox.ShowAlertBox(Text(Texts.LoggedOut), onFinished: Application.QuitGame, keyId: "TXT_Quit");
				break;
			case OPCODE_GAME.OpHeartBeatBack:
				OnHeartbeatBack();
				break;
		}
	}

	void OnConnected(string serverUrl, int serverPort)
	{
		// A server that takes the call and says nothing is as good as none.
		lastHeartBeatBackTime = lastFrameTime = Clock.Utc.ToUnixTimeSeconds();
		if (serverUrl == LoginServerUrl && serverPort == LoginServerPort)
			Send(new RequestGameserverMsg { Version = Application.baseVersion, Lang = "en", NotUpVersion = ignoreNewVersion });
		if (gameServerInfo is { } info && serverUrl == info.Server && serverPort == Port(info))
		{
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgGameServerConnectSucess));
			retryConnectTime = 0;
			gameServerConnected = true;
		}
	}

	void GoToGameServer(PushGameserverMsg answer)
	{
		gameServerInfo = answer;
		if (answer.Maintain != "" || answer.VersionState == Constants.Maintain)
		{
			DisConnect();
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgServerMaintain).Put("Maintain", answer.Maintain));
		}
		else if (answer.Server != "")
			ConnectGameServer(answer.Server, Port(answer));
	}

	static int Port(PushGameserverMsg answer) => int.TryParse(answer.Port, CultureInfo.InvariantCulture, out var port) ? port : 0;

	void OnDisConnected()
	{
		lastHeartBeatBackTime = 0;
		gameServerConnected = false;
		FrameManager.Instance.Reset();
		Timer.Cancel(retryConnect);
		retryConnect = Timer.Register(1, RetryConnect);
	}

	void RetryConnect()
	{
		if (!loggedInElsewhere && ++retryConnectTime <= MaxAttempts)
		{
			ShowConnectIcon();
			Connect();
			return;
		}

		netClient?.Close();
		MessageBox.ShowAlertBox(Text(loggedInElsewhere ? "TXT_LoggedInElsewhere" : Texts.ConnectionFailed), onFinished: OnReconnect);
	}

	void OnReconnect()
	{
		(retryConnectTime, loggedInElsewhere) = (0, false);
		ShowConnectIcon();
		Connect();
	}

	/// <summary>Rates the link by the way of a sign of life and its answer, and returns the answer once.</summary>
	void OnHeartbeatBack()
	{
		requests.OnHeartbeatAnswered();
		lastHeartBeatBackTime = lastFrameTime = Clock.Utc.ToUnixTimeSeconds();
		var roundTrip = Time.GetFrameTime() - lastHeartBeat;
		Application.Instance.SetPing(roundTrip);
		if (Player.GetMyPlayer()?.Profile is not { } profile)
			return;

		if (profile.BasicData is { } mine)
			UpdatePing(mine.Id, PingLevel(roundTrip));
		Send(new HeartBeatBack());
	}

	static E_PING_LEVEL PingLevel(uint milliseconds) => milliseconds switch
	{
		<= 200 => E_PING_LEVEL.Epl5,
		<= 500 => E_PING_LEVEL.Epl4,
		<= 1000 => E_PING_LEVEL.Epl3,
		<= 2000 => E_PING_LEVEL.Epl2,
		<= 10000 => E_PING_LEVEL.Epl1,
		_ => E_PING_LEVEL.Epl0,
	};

	static void UpdatePing(uint playerId, E_PING_LEVEL level)
	{
		var mask = 0u;
		LoadProfileMsg.GenPPBitMask(ref mask, PLAYER_DATA.PpPingLevel);
		DataCenter.Instance.ReciveMessage(new PushPlayerDataMsg
		{
			Data = new() { Id = playerId, PingLevel = level, IsOnline = true },
			PushMask = mask,
		});
	}

	static string Text(string id) => TextManager.Instance[id];

	void BroadcastConnectedMsg(string ip, int port) => Post(OPCODE_GAME.MsgConnected, ip, port);

	void BroadcastShutdownMsg(string ip, int port)
	{
		Log.Error($"[NetClient] 0 bytes received. Broadcast shutdown message. Server = {ip}:{port}");
		Post(OPCODE_GAME.MsgConnectShutdown, ip, port);
	}

	static void Post(OPCODE_GAME code, string ip, int port) =>
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(code).Put("serverIp", ip).Put("serverPort", port));
}
