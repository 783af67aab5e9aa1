using System.Collections.Concurrent;
using System.Diagnostics;
using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Bench;

/// <summary>
/// Connects many simulated players to a server. They note when data arrives, not when they process it, so their own delays don't count.
/// </summary>
sealed class SimulatedClients(int port)
{
	/// <summary>The time between two commands of a keeper, and between two heartbeats of a player, in microseconds.</summary>
	const long CommandInterval = 67_000, HeartbeatInterval = 5_000_000;

	/// <summary>The number of logic frames per second.</summary>
	const int FrameRate = 30;

	/// <summary>How many players log in at the same time.</summary>
	const int ParallelLogins = 20;

	readonly List<Client> clients = [];
	readonly Dictionary<uint, Client> byId = [];
	readonly ConcurrentQueue<Client> readable = [];
	readonly AutoResetEvent signal = new(false);

	/// <summary>How long each match command took to reach the opponent, in milliseconds.</summary>
	public List<double> Delays { get; } = [];

	/// <summary>The current time, in microseconds.</summary>
	static long Now => (long)Stopwatch.GetElapsedTime(0).TotalMicroseconds;

	/// <summary>Creates new players and waits until they have reached the hub.</summary>
	public void Register(int count)
	{
		var connecting = new List<Client>();
		for (var i = 0; i < count; i++)
		{
			Client client = new(this, new TcpNetwork().Connect("127.0.0.1", port));
			clients.Add(client);
			connecting.Add(client);
			client.Send(new LoginMsg { Nickname = $"Player{clients.Count}x", Gender = "male" }, new LoadProfileMsg(), new RequestEquipConfig());
			while (connecting.Count >= ParallelLogins)
				Wait();
		}
		while (connecting.Count > 0)
			Wait();

		void Wait()
		{
			Read();
			connecting.RemoveAll(static e => e.IsReady);
		}
	}

	/// <summary>The device tokens with which the players can log in again.</summary>
	public IEnumerable<string> DeviceTokens => clients.Select(static e => e.DeviceToken);

	/// <summary>
	/// Logs existing players in, evenly distributed over some seconds. The first player is already connected and keeps sending requests.
	/// </summary>
	/// <returns>
	/// The number of connections that the server has closed, and the longest response time for the first player, in milliseconds
	/// </returns>
	public (int Disconnected, double Wait) Reconnect(IReadOnlyList<string> deviceTokens, double seconds)
	{
		const long RequestInterval = 50_000;
		var first = Connect(deviceTokens[0]);
		while (!first.IsReady)
			Read();
		var (start, requestedAt, longest) = (Now, 0L, 0L);
		while (!clients.TrueForAll(static e => e.IsReady || e.IsDisconnected) || clients.Count < deviceTokens.Count)
		{
			if (clients.Count < deviceTokens.Count && Now - start >= clients.Count * seconds * 1e6 / deviceTokens.Count)
				Connect(deviceTokens[clients.Count]);
			if (first.LastResponseTime >= requestedAt && Now - requestedAt > RequestInterval)
			{
				requestedAt = Now;
				first.Send(new HeartBeat());
			}
			Read();
			longest = Math.Max(longest, (first.LastResponseTime >= requestedAt ? first.LastResponseTime : Now) - requestedAt);
		}
		return (clients.Count(static e => e.IsDisconnected), longest / 1000.0);

		Client Connect(string deviceToken)
		{
			Client client = new(this, new TcpNetwork().Connect("127.0.0.1", port)) { MayDisconnect = true };
			clients.Add(client);
			client.Send(new LoginMsg { DeviceToken = deviceToken }, new LoadProfileMsg(), new RequestEquipConfig());
			return client;
		}
	}

	/// <summary>Starts a search for all players and waits until they are in a match.</summary>
	/// <returns>How long it took until the last match started, in seconds</returns>
	public double StartMatches()
	{
		const int Timeout = 50;
		var start = Now;
		foreach (var client in clients)
			client.Send(new HandleStadiumsMsg { StadiumId = 1 }, new ChallengeMsg());
		while (clients.Exists(static e => !e.IsPlaying))
		{
			if (Now - start > Timeout * 1_000_000)
				throw new TimeoutException($"{clients.Count(static e => !e.IsPlaying)} players are still not in a match after {Timeout} s.");
			Read();
		}
		return (Now - start) / 1e6;
	}

	/// <summary>Lets all keepers report their current logic frame, and all players send heartbeats, for a number of seconds.</summary>
	public void Run(double seconds)
	{
		const long PollInterval = 1000;
		var end = Now + (long)(seconds * 1e6);
		for (long now, next = 0; (now = Now) < end; Read())
			if (now >= next)
			{
				next = now + PollInterval;
				foreach (var client in clients)
					client.SendDueMessages(now);
			}
	}

	/// <summary>Processes the data that has arrived, or waits up to a millisecond for it.</summary>
	void Read()
	{
		if (readable.IsEmpty)
			signal.WaitOne(1);
		for (var count = readable.Count; count > 0 && readable.TryDequeue(out var client); count--)
			client.Read();
	}

	sealed class Client
	{
		readonly SimulatedClients owner;
		readonly IPipe pipe;
		readonly byte[] buffer = new byte[70000];
		int head, end;
		uint id;
		Client? opponent;
		long receivedAt, nextCommand, nextHeartbeat;

		/// <summary>When the current round started, if this player is the keeper; otherwise 0.</summary>
		long keepingSince;

		/// <summary>When this keeper sent their last commands, by logic frame.</summary>
		readonly long[] sentAt = new long[64];

		public bool IsReady { get; private set; }

		public bool IsPlaying { get; private set; }

		public string DeviceToken { get; private set; } = "";

		/// <summary>When the last response to a heartbeat arrived.</summary>
		public long LastResponseTime { get; private set; }

		/// <summary>Whether the server may close this connection. Otherwise, a closed connection ends the benchmark with an error.</summary>
		public bool MayDisconnect { get; init; }

		public bool IsDisconnected { get; private set; }

		public Client(SimulatedClients owner, IPipe pipe)
		{
			(this.owner, this.pipe) = (owner, pipe);
			// Spread the players' messages over time, as with real players.
			nextCommand = Now + owner.clients.Count * 997 % CommandInterval;
			nextHeartbeat = Now + owner.clients.Count * 997 * 100 % HeartbeatInterval;
			while (pipe.State == PipeState.Connecting)
				Thread.Yield();
			WaitForData();
		}

		void WaitForData() => pipe.NotifyWhenReady(() =>
		{
			receivedAt = Now;
			owner.readable.Enqueue(this);
			owner.signal.Set();
		});

		public void Send(params IMessage[] messages)
		{
			foreach (var message in messages)
				pipe.Write(Coder.Encode(message));
		}

		public void Read()
		{
			for (int count; (count = pipe.Read(buffer.AsSpan(end))) > 0;)
			{
				end += count;
				foreach (var message in Coder.DecodeMessage(buffer, ref head, ref end))
					Handle(message);
			}
			IsDisconnected = pipe.State == PipeState.Closed;
			if (IsDisconnected && MayDisconnect)
				return;
			if (IsDisconnected)
				throw new IOException($"The server closed a player's connection. {pipe.Fault}");
			WaitForData();
		}

		void Handle(IMessage message)
		{
			switch (message)
			{
				case LoginMsg login:
					owner.byId[id = login.Id] = this;
					DeviceToken = login.DeviceToken;
					break;
				case HeartBeatBack:
					LastResponseTime = receivedAt;
					break;
				case PushPlayerDataMsg { Data.Id: var other } when other != id && owner.byId.TryGetValue(other, out var found):
					opponent = found;
					break;
				case JerseyNumberRecordsMsg:
					IsReady = true;
					break;
				case StartGameMsg:
					Send(new PlayerIntroFinishedMsg());
					break;
				case StartKeepingMsg:
					keepingSince = Now;
					IsPlaying = true;
					break;
				case StartShootingMsg:
					IsPlaying = true;
					break;
				case KeeperProgressMsg progress:
					// If the noted arrival time belongs to an earlier message, use the current time instead.
					var sent = opponent!.sentAt[progress.FrameId % sentAt.Length];
					owner.Delays.Add(((receivedAt >= sent ? receivedAt : Now) - sent) / 1000.0);
					break;
			}
		}

		public void SendDueMessages(long now)
		{
			if (now >= nextHeartbeat)
			{
				nextHeartbeat += NextMultiple(now - nextHeartbeat, HeartbeatInterval);
				Send(new HeartBeat());
			}
			if (keepingSince == 0 || now < nextCommand)
				return;

			nextCommand += NextMultiple(now - nextCommand, CommandInterval);
			var frame = (uint)((now - keepingSince) * FrameRate / 1_000_000);
			sentAt[frame % sentAt.Length] = Now;
			Send(new KeeperProgressMsg { FrameId = frame });
		}

		/// <summary>Returns the next multiple of an interval, so that a late player keeps their place in the sequence.</summary>
		static long NextMultiple(long late, long pause) => (late / pause + 1) * pause;
	}
}
