/*
 * Tests the client's login, reconnection and heartbeats over a simulated network. A client first
 * contacts a login server, which replies with the port of the game server, and then connects
 * there. Servers do their work in the BeforeFrame callback, so they only progress while a test
 * calls Until or Wait. Most assertions count the messages that the client has received so far.
 */
using Base;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Net;

public class ConnectionTests
{
	static void ConnectToLoginServer(int port)
	{
		// The server must be chosen first, because Connect takes no address.
		Connection.Instance.ChooseLoginServer("127.0.0.1", port);
		Connection.Instance.Connect();
	}

	[Fact]
	public void Requests_made_before_the_login_are_sent_after_the_login()
	{
		using var server = new ServerUnderTest();
		using var game = new HeadlessClient(server.Network, server.Clock) { BeforeFrame = server.Step };
		ConnectToLoginServer(server.Host.LoginPort);
		game.Until(() => game.CountReceived(OPCODE_GAME.MsgGameServerConnectSucess) == 1);

		// This request is made before the login, so it has to wait until the profile is marked as
		// received below.
		Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		Game.Instance.SendExternalMsg(new LoginMsg { Type = "Velmora", Nickname = "Ana", Gender = "male", TimeZone = 1 });
		game.Until(() => game.CountReceived(OPCODE_GAME.OpLogin) == 1);
		DataCenter.Instance.SetLoginMsg(game.Messages.OfType<LoginMsg>().Last());
		ProfilerManager.Instance.RequestMyProfile();
		game.Until(() => DataCenter.Instance.MyPlayerMsg != null);
		Assert.Equal("Ana", DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname);
		game.Wait(0.2);
		// The count is taken after a short pause, so that the increase by one below comes from
		// releasing the waiting request.
		var stadiums = game.CountReceived(OPCODE_GAME.OpLoadstadiums);

		ProfilerManager.Instance.HaveGetMyProfile = true;
		game.Until(() => game.CountReceived(OPCODE_GAME.OpLoadstadiums) == stadiums + 1);
		Assert.Equal(1, DataCenter.Instance.UnlockedMaxStaNum);
	}

	[Fact]
	public void The_login_continues_even_if_the_login_server_disconnects_after_responding()
	{
		using var game = new HeadlessClient();
		// Port 0 leaves the choice to the network, and the actual number is read from Port later.
		using var loginListener = game.Network.Listen("", 0);
		using var gameListener = game.Network.Listen("", 0);
		var loginConnectionCount = 0;
		game.BeforeFrame = () =>
		{
			while (loginListener.Accept() is { } caller)
			{
				loginConnectionCount++;
				caller.Write(Coder.Encode(new PushGameserverMsg { Server = "127.0.0.1", Port = gameListener.Port.ToString() }));
				// Closing right after the reply reproduces the early disconnect. The client must
				// neither call again nor report a lost connection.
				caller.Dispose();
			}
		};
		ConnectToLoginServer(loginListener.Port);
		game.Wait(3);

		Assert.Equal((1, 1, 0),
			(loginConnectionCount, game.CountReceived(OPCODE_GAME.MsgGameServerConnectSucess),
				game.CountReceived(OPCODE_GAME.MsgConnectShutdown)));
		Assert.True(Connection.Instance.IsConnected);
	}

	[Fact]
	public void The_client_gives_up_after_ten_failed_attempts_to_reconnect()
	{
		using var game = new HeadlessClient();
		using var server = new MinimalServer(game);
		server.Connect();

		game.Network.Disconnect();
		// Disconnect cuts the current connection, and IsDown makes the following attempts fail.
		game.Network.IsDown = true;
		game.Wait(9.5);
		Assert.InRange(game.CountReceived(OPCODE_GAME.MsgConnectShutdown), 8, 10);
		Assert.False(Connection.Instance.IsConnected);

		game.Wait(10);
		// The eleven messages are the first loss and the ten failed attempts. The count must then
		// stop, and the client stays offline even when the network returns.
		Assert.Equal(11, game.CountReceived(OPCODE_GAME.MsgConnectShutdown));

		game.Network.IsDown = false;
		game.Wait(3);
		Assert.False(Connection.Instance.IsConnected);
	}

	[Theory]
	[InlineData(200, E_PING_LEVEL.Epl5)]
	[InlineData(500, E_PING_LEVEL.Epl4)]
	[InlineData(1900, E_PING_LEVEL.Epl2)]
	[InlineData(4000, E_PING_LEVEL.Epl1)]
	public void The_displayed_connection_quality_depends_on_the_latency_of_heartbeats(int milliseconds, E_PING_LEVEL level)
	{
		using var game = new HeadlessClient();
		game.AddPlayers(robot: false);
		DataCenter.Instance.SetLoginMsg(new() { Id = 7 });
		// The server's delay is 50 ms shorter than the tested latency, to allow for the time that
		// passes outside it. For 200 ms, it waits 0.15 seconds.
		using var server = new MinimalServer(game) { HeartbeatDelay = milliseconds / 1000.0 - 0.05 };
		server.Connect();
		game.Until(() => DataCenter.Instance.MyPlayerMsg != null);

		Assert.Equal((level, true), (DataCenter.Instance.MyPlayerMsg!.BasicData.PingLevel, DataCenter.Instance.MyPlayerMsg.BasicData.IsOnline));
		game.Until(() => server.AnswerCount == 1);
	}

	[Fact]
	public void The_client_disconnects_if_the_server_stops_responding()
	{
		using var game = new HeadlessClient();
		using var server = new MinimalServer(game);
		server.Connect();
		game.Until(() => game.CountReceived(OPCODE_GAME.OpHeartBeatBack) == 1);

		// Stopping the game clock for a minute must not look like a silent server. The scale is
		// static, so it has to be set back to 1.
		Engine.Clock.Scale = 0;
		game.Wait(60);
		Engine.Clock.Scale = 1;
		game.Wait(10);
		Assert.Equal(0, game.CountReceived(OPCODE_GAME.MsgConnectShutdown));

		// From now on, the server queues no more answers. The client must tolerate 24 seconds of
		// silence, but give up within about 10 more.
		server.HeartbeatDelay = double.MaxValue;
		game.Wait(24);
		Assert.Equal(0, game.CountReceived(OPCODE_GAME.MsgConnectShutdown));
		game.Until(() => game.CountReceived(OPCODE_GAME.MsgConnectShutdown) == 1, 10);
	}

	/// <summary>A login server and a game server that only send the messages required for a login.</summary>
	sealed class MinimalServer : IDisposable
	{
		readonly HeadlessClient game;
		readonly IPipeListener loginListener, gameListener;
		readonly List<IPipe> pipes = [];
		/// <summary>
		/// Holds the times at which answers are due, oldest first.
		/// </summary>
		readonly Queue<DateTimeOffset> answerTimes = [];
		readonly byte[] buffer = new byte[1 << 16];
		/// <summary>
		/// These mark the range of received bytes that aren't decoded yet. The decoder moves both
		/// by reference, and new data is appended at end.
		/// </summary>
		int head, end;

		/// <summary>The delay before the server answers a heartbeat, in seconds.</summary>
		public double HeartbeatDelay;

		/// <summary>How many heartbeats of the server the client has answered.</summary>
		public int AnswerCount { get; private set; }

		public MinimalServer(HeadlessClient game)
		{
			this.game = game;
			loginListener = game.Network.Listen("", 0);
			gameListener = game.Network.Listen("", 0);
			// The server has no thread of its own and runs as part of the client's frames.
			game.BeforeFrame = Step;
		}

		public void Connect()
		{
			ConnectToLoginServer(loginListener.Port);
			game.Until(() => game.CountReceived(OPCODE_GAME.MsgGameServerConnectSucess) == 1);
		}

		void Step()
		{
			while (loginListener.Accept() is { } caller)
				caller.Write(Coder.Encode(new PushGameserverMsg { Server = "127.0.0.1", Port = gameListener.Port.ToString() }));
			while (gameListener.Accept() is { } caller)
				pipes.Add(caller);
			foreach (var pipe in pipes)
			{
				end += pipe.Read(buffer.AsSpan(end));
				// A heartbeat only schedules its answer. The maximum delay is excluded because it
				// means no answer, and adding it to a date would throw an exception.
				foreach (var message in Coder.DecodeMessage(buffer, ref head, ref end))
					if (message is HeartBeat && HeartbeatDelay < double.MaxValue)
						answerTimes.Enqueue(game.Time.GetUtcNow().AddSeconds(HeartbeatDelay));
					else if (message is HeartBeatBack)
						AnswerCount++;
				// Sends the answers that are due and stops at the first one that isn't.
				while (answerTimes.TryPeek(out var time) && time <= game.Time.GetUtcNow())
				{
					answerTimes.Dequeue();
					pipe.Write(Coder.Encode(new HeartBeatBack()));
				}
			}
		}

		public void Dispose()
		{
			loginListener.Dispose();
			gameListener.Dispose();
		}
	}
}
