using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The client's connection to the server, which reconnects automatically. The client first connects to a login server, which assigns a game
/// server to it.
/// </summary>
public sealed class Connection : Singleton<Connection>, IGameMessageReceiver, IFixedUpdate
{
	/// <summary>How often the client sends a heartbeat to the server to check the connection, in seconds.</summary>
	const float HeartBeatInterval = 5;

	/// <summary>How long the server may take to respond before the connection counts as lost, in seconds.</summary>
	const long ResponseTimeout = 30;

	/// <summary>How many times the client tries to reconnect before it shows an error message.</summary>
	const int MaxAttempts = 10;

	NetClient? netClient;
	PendingRequests requests = new();

	/// <summary>The game server that the login server has assigned to this client.</summary>
	PushGameserverMsg? gameServerInfo;

	uint connectAllTimes, heartbeatSentTime;
	float nextHeartbeatTime;
	bool ignoreNewVersion, gameServerConnected;

	/// <summary>Whether the player has logged in on another device, so that this client must not reconnect.</summary>
	bool isLoggedInElsewhere;

	/// <summary>When the server last responded, in seconds since 1970 (UTC). Null while the connection timeout is suspended.</summary>
	long? lastResponseTime;

	long lastFrameTime;

	int retryConnectTime;
	Timer? retryConnect;

	public string LoginServerUrl { get; private set; } = "";

	public int LoginServerPort { get; private set; }

	/// <summary>Sets the address of the login server for the next connection.</summary>
	public void ChooseLoginServer(string url, int port) => (LoginServerUrl, LoginServerPort) = (url, port);

	/// <summary>Whether the player is being asked to update the game. The client doesn't connect to a game server during this time.</summary>
	public bool IsVersionCheckProcessed { private get; set; }

	/// <summary>Raised for every message from the server.</summary>
	public event Action<IMessage>? GetMessage;

	public bool IsConnected => netClient?.Connected() == true;

	/// <summary>Whether the client is connected to a server or trying to connect.</summary>
	public bool IsActive => netClient != null;

	/// <summary>Connects to the login server, which then assigns a game server.</summary>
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

	/// <summary>
	/// Sends a message to the server. The message is dropped if the client is disconnected or if the same request is still pending.
	/// </summary>
	public void Send(IMessage message)
	{
		if (IsConnected && requests.Add(message))
			netClient!.Send(message);
	}

	/// <summary>Handles a message that the client has created itself, in the same way as a message from the server.</summary>
	public void ForwardMessage(IMessage message) => netClient?.DidReceiveMessage(message);

	public void DisConnect()
	{
		netClient?.Close();
		netClient = null;
	}

	/// <summary>
	/// Suspends the connection timeout until the server responds again. Call this before a video starts, because the client might not send or
	/// receive anything during the video.
	/// </summary>
	public void ResetTimeoutCheck() => lastResponseTime = null;

	/// <summary>Handles messages from the server and checks whether the connection was lost.</summary>
	public void OnFixedUpdate()
	{
		if (IsConnected)
			CheckTimeout();
		netClient?.OnFixedUpdate();
	}

	/// <summary>
	/// Keeps the connection open and detects whether it's lost. Call this in every frame, even while the game is paused, because the server
	/// closes the connections of clients that send nothing for ten minutes.
	/// </summary>
	public void KeepAlive()
	{
		netClient?.Receive();
		OnHeadBeat();
	}

	/// <summary>Sends a heartbeat to the game server every few seconds.</summary>
	void OnHeadBeat()
	{
		// Schedule heartbeats in real time, because logic time falls behind on slow computers.
		if (!IsConnected || !gameServerConnected || Clock.RealNow < nextHeartbeatTime && !requests.NeedsHeartbeat)
			return;

		nextHeartbeatTime = Clock.RealNow + HeartBeatInterval;
		heartbeatSentTime = Time.GetFrameTime();
		Send(new HeartBeat { CurrentFrameTime = heartbeatSentTime });
		requests.OnHeartbeatSent();
	}

	void CheckTimeout()
	{
		var now = Clock.Utc.ToUnixTimeSeconds();
		// Restart the connection timeout if the game has hung, because the client sent no heartbeats during that time.
		if (lastResponseTime != null && now - lastFrameTime > 1)
			lastResponseTime = now;
		lastFrameTime = now;

		if (now - lastResponseTime > ResponseTimeout)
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
				lastResponseTime = null;
				if (!IsVersionCheckProcessed)
					GoToGameServer((PushGameserverMsg)message);
				break;
			case OPCODE_GAME.OpRelogin:
				isLoggedInElsewhere = true;
				MessageBox.ShowAlertBox(Text(Texts.LoggedOut), showOk: false, canQuit: true);
				break;
			case OPCODE_GAME.OpHeartBeatBack:
				OnHeartbeatBack();
				break;
		}
	}

	void OnConnected(string serverUrl, int serverPort)
	{
		// Start the connection timeout immediately, because a server may accept the connection but never respond.
		lastResponseTime = lastFrameTime = Clock.Utc.ToUnixTimeSeconds();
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
		lastResponseTime = null;
		gameServerConnected = false;
		FrameManager.Instance.Reset();
		Timer.Cancel(retryConnect);
		retryConnect = Timer.Register(1, RetryConnect);
	}

	void RetryConnect()
	{
		if (!isLoggedInElsewhere && ++retryConnectTime <= MaxAttempts)
		{
			ShowConnectIcon();
			Connect();
		}
		else
			StopReconnecting();
	}

	/// <summary>Lets the player try again or quit the game after all attempts to reconnect have failed.</summary>
	void StopReconnecting()
	{
		netClient?.Close();
		if (isLoggedInElsewhere)
			MessageBox.ShowAlertBox(Text("TXT_LoggedInElsewhere"), onFinished: OnReconnect, canQuit: true);
		else
			MessageBox.ShowProblem(DescribeUnreachable($"{LoginServerUrl}:{LoginServerPort}", Texts.ConnectionFailed), OnReconnect);
	}

	/// <summary>Returns the message for the player if the server can't be reached.</summary>
	/// <param name="localTextId">The text to show, without an address, if the game uses its own server</param>
	public static string DescribeUnreachable(string address, string localTextId) =>
		GameProgram.Options.HasLocalServer ? Text(localTextId) : TextManager.Instance.Fill("TXT_ServerUnreachable", address);

	void OnReconnect()
	{
		(retryConnectTime, isLoggedInElsewhere) = (0, false);
		ShowConnectIcon();
		Connect();
	}

	/// <summary>Measures the ping and restarts the connection timeout when the server responds to a heartbeat.</summary>
	void OnHeartbeatBack()
	{
		requests.OnHeartbeatAnswered();
		lastResponseTime = lastFrameTime = Clock.Utc.ToUnixTimeSeconds();
		var roundTrip = Time.GetFrameTime() - heartbeatSentTime;
		Application.Instance.SetPing(roundTrip);
		if (Player.GetMyPlayer()?.Profile is not { } profile)
			return;

		if (profile.BasicData is { } myData)
			UpdatePing(myData.Id, PingLevel(roundTrip));
		// After a long pause, many responses arrive at once. Only return the last one, because the server limits the number of messages per second.
		if (!requests.AwaitsHeartbeat)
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
