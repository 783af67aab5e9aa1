using System.Collections.Concurrent;
using System.Diagnostics;
using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Bench;

/// <summary>Simulated players. They note when a command comes, not when they get round to it, so their own time does not count.</summary>
sealed class SimulatedClients(int port)
{
	/// <summary>Microseconds between two commands of a keeper, and between two signs of life.</summary>
	const long CommandInterval = 67_000, HeartbeatInterval = 5_000_000;

	/// <summary>Logic frames a second.</summary>
	const int FrameRate = 30;

	/// <summary>So many come at the same moment.</summary>
	const int ParallelLogins = 20;

	readonly List<Client> clients = [];
	readonly Dictionary<uint, Client> byId = [];
	readonly ConcurrentQueue<Client> readable = [];
	readonly AutoResetEvent signal = new(false);

	/// <summary>Milliseconds that each command needed to the other player.</summary>
	public List<double> Delays { get; } = [];

	/// <summary>Microseconds.</summary>
	static long Now => (long)Stopwatch.GetElapsedTime(0).TotalMicroseconds;

	/// <summary>Brings new players up to the hub.</summary>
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

	/// <summary>With which players log in again.</summary>
	public IEnumerable<string> DeviceTokens => clients.Select(static e => e.DeviceToken);

	/// <summary>Known players come back within so many seconds. The first one is in before, and asks something clients the time.</summary>
	/// <returns>How many links the server has cut off, and the longest time in milliseconds for which the first one has waited for an answer.</returns>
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
			if (first.LastResponse >= requestedAt && Now - requestedAt > RequestInterval)
			{
				requestedAt = Now;
				first.Send(new HeartBeat());
			}
			Read();
			longest = Math.Max(longest, (first.LastResponse >= requestedAt ? first.LastResponse : Now) - requestedAt);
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

	/// <summary>All search, and their matches begin.</summary>
	/// <returns>Seconds until the last one plays.</returns>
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

	/// <summary>Time goes by: keepers move, and clients give signs of life.</summary>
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

	/// <summary>Reads what has come, or waits a moment for it.</summary>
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

		/// <summary>As keeper: when the round began; 0 for a shooter.</summary>
		long keepingSince;

		/// <summary>And when he sentAt his last reports, by their frames.</summary>
		readonly long[] sentAt = new long[64];

		public bool IsReady { get; private set; }

		public bool IsPlaying { get; private set; }

		public string DeviceToken { get; private set; } = "";

		/// <summary>When the last answer to a sign of life receivedAt.</summary>
		public long LastResponse { get; private set; }

		/// <summary>Otherwise it is a fault, and ends everything.</summary>
		public bool MayDisconnect { get; init; }

		public bool IsDisconnected { get; private set; }

		public Client(SimulatedClients owner, IPipe pipe)
		{
			(this.owner, this.pipe) = (owner, pipe);
			// People don't move in step.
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
					LastResponse = receivedAt;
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
					// A second one may have come since the first one woke him.
					var sent = opponent!.sentAt[progress.FrameId % sentAt.Length];
					owner.Delays.Add(((receivedAt >= sent ? receivedAt : Now) - sent) / 1000.0);
					break;
			}
		}

		/// <summary>Sends what is due.</summary>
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

		/// <summary>Whoever is late keeps his place among the owner.</summary>
		static long NextMultiple(long late, long pause) => (late / pause + 1) * pause;
	}
}
