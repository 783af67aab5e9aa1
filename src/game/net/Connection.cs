using System.Globalization;
using Common;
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
	/// <summary>Milliseconds of logic time between two signs of life.</summary>
	public const int HEART_BEAT_INTERVAL = 5000;

	/// <summary>The version state of a login server that lets nobody in.</summary>
	const int Closed = -875;

	NetClient? netClient;
	PushGameserverMsg? gameServerInfo;

	public string LoginServerUrl = "";
	public int LoginServerPort;

	/// <summary>While the player is asked about an update, the login server's answers do not count.</summary>
	public bool IsVersionCheckProcessed { private get; set; }

	/// <summary>Hears everything that a server sends.</summary>
	public event Action<IMessage>? GetMessage;

	public bool IsConnected => netClient?.Connected() == true;

	/// <summary>Calls the login server; the rest follows by itself.</summary>
	public void Connect()
	{
		gameServerInfo = null;
		ConnectGameServer(LoginServerUrl, LoginServerPort);
	}

	public void ConnectGameServer(string ip, int port)
	{
		netClient?.Close();
		var client = netClient = new(GameProgram.Options.Network);
		client.GetMessage += message => GetMessage?.Invoke(message);
		client.OnConnected += BroadcastConnectedMsg;
		client.OnShutdown += BoradCastShutdownMsg;
		client.ConnectAsync(ip, port);
	}

	/// <summary>Sends past the match's own road; a message is lost while there is no link.</summary>
	public void Send(IMessage message)
	{
		if (netClient is { } client && client.Connected())
			client.Send(message);
	}

	/// <summary>Lets a message arrive as if the server had sent it.</summary>
	public void ForwardMessage(IMessage message) => netClient?.DidReceiveMessage(message);

	public void DisConnect()
	{
		netClient?.Close();
		netClient = null;
	}

	/// <summary>The player may be silent for a while, as during a video.</summary>
	public void ResetTimeoutCheck()
	{
	}

	public void OnFixedUpdate() => netClient?.OnFixedUpdate();

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgConnected:
				var notice = (ClientInnerMsg)message;
				OnConnected(notice.Get<string>("serverIp") ?? "", notice.Get<int>("serverPort"));
				break;
			case OPCODE_GAME.OpPushGameServer when !IsVersionCheckProcessed:
				GoToGameServer((PushGameserverMsg)message);
				break;
		}
	}

	void OnConnected(string serverUrl, int serverPort)
	{
		if (serverUrl == LoginServerUrl && serverPort == LoginServerPort)
			netClient?.Send(new RequestGameserverMsg { Version = "1.0.0", Lang = "en" });
		if (gameServerInfo is { } info && serverUrl == info.Server && serverPort == Port(info))
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgGameServerConnectSucess));
	}

	void GoToGameServer(PushGameserverMsg answer)
	{
		gameServerInfo = answer;
		if (answer.Maintain != "" || answer.VersionState == Closed)
		{
			DisConnect();
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgServerMaintain).Put("Maintain", answer.Maintain));
		}
		else if (answer.Server != "")
			ConnectGameServer(answer.Server, Port(answer));
	}

	static int Port(PushGameserverMsg answer) => int.TryParse(answer.Port, CultureInfo.InvariantCulture, out var port) ? port : 0;

	void BroadcastConnectedMsg(string ip, int port) => Post(OPCODE_GAME.MsgConnected, ip, port);

	void BoradCastShutdownMsg(string ip, int port)
	{
		Log.Error($"[NetClient] 0 bytes received. Broadcast shutdown message. Server = {ip}:{port}");
		Post(OPCODE_GAME.MsgConnectShutdown, ip, port);
	}

	static void Post(OPCODE_GAME code, string ip, int port) =>
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(code).Put("serverIp", ip).Put("serverPort", port));
}
