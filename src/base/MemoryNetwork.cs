namespace Base;

/// <summary>A simulated network for tests, with the client and the server in the same process.</summary>
public sealed class MemoryNetwork : INetwork
{
	readonly Dictionary<int, Listener> listeners = [];
	int lastPort = 50000;

	/// <summary>Whether all new connections fail.</summary>
	public bool IsDown { get; set; }

	/// <summary>Whether the clients temporarily receive no data. Tests use this to simulate slow replies from the server.</summary>
	public bool HoldsReplies { get; set; }

	/// <summary>The simulated IP address of new clients.</summary>
	public string ClientAddress { get; set; } = "127.0.0.1";

	/// <summary>
	/// The maximum number of connections that the server accepts at the same time. Tests lower this limit to simulate an operating system that
	/// can't open any more connections.
	/// </summary>
	public int MaxConnections { get; set; } = int.MaxValue;

	bool IsOutOfHandles => MaxConnections < int.MaxValue && pipes.Count(static p => p is { Accepted: true, State: PipeState.Open }) >= MaxConnections;

	readonly List<Pipe> pipes = [];

	public IPipe Connect(string host, int port)
	{
		Listener? listener;
		Pipe client = new(host, null) { Network = this }, server = new(ClientAddress, null);
		lock (this)
		{
			if (IsDown || !listeners.TryGetValue(port, out listener))
				return new Pipe(null, "Connection refused");

			client.Remote = server;
			server.Remote = client;
			pipes.Add(client);
			pipes.Add(server);
			listener.PendingConnections.Enqueue(server);
		}
		listener.NotifyServer();
		return client;
	}

	public IPipeListener Listen(string host, int port, Action? onConnection = null)
	{
		lock (this)
		{
			if (port == 0)
				port = ++lastPort;
			if (listeners.ContainsKey(port))
				throw new IOException($"Cannot listen on {host}:{port}: the port is in use");

			return listeners[port] = new(this, port, onConnection);
		}
	}

	/// <summary>Closes all open connections. Both the client and the server detect the disconnect.</summary>
	public void Disconnect()
	{
		foreach (var pipe in pipes.ToArray())
			pipe.Dispose();
		pipes.Clear();
	}

	/// <summary>Drops all further data on the open connections. The client and the server aren't notified.</summary>
	public void DropTraffic()
	{
		foreach (var pipe in pipes)
			pipe.DropsTraffic = true;
	}

	sealed class Listener(MemoryNetwork network, int port, Action? onConnection) : IPipeListener
	{
		public readonly Queue<Pipe> PendingConnections = [];

		public void NotifyServer() => onConnection?.Invoke();

		public int Port => port;

		public bool IsOutOfHandles => PendingConnections.Count > 0 && network.IsOutOfHandles;

		public IPipe? Accept()
		{
			if (IsOutOfHandles || !PendingConnections.TryDequeue(out var connection))
				return null;

			connection.Accepted = true;
			return connection;
		}

		public void Dispose() => network.listeners.Remove(port);
	}

	sealed class Pipe(string? peer, string? fault) : IPipe
	{
		readonly Queue<byte> received = [];
		public Pipe? Remote;

		public MemoryNetwork? Network;

		public bool DropsTraffic, Accepted;

		public int Unread => State == PipeState.Open ? received.Count : 0;

		public PipeState State { get; private set; } = peer == null ? PipeState.Closed : PipeState.Open;

		public string? Fault => fault;

		public string Peer => peer ?? "";

		public string Local => State == PipeState.Open ? "127.0.0.1" : "";

		public int UnsentBytes => Remote?.Unread ?? 0;

		public int Read(Span<byte> buffer)
		{
			if (Network is { HoldsReplies: true })
				return 0;

			int count;
			lock (received)
			{
				count = Math.Min(buffer.Length, received.Count);
				for (var i = 0; i < count; i++)
					buffer[i] = received.Dequeue();
				if (received.Count == 0 && HasEnded)
					State = PipeState.Closed;
			}
			if (count > 0 && received.Count == 0)
				Remote?.Notify();
			return count;
		}

		bool HasEnded => !DropsTraffic && Remote is { State: PipeState.Closed };

		public void Write(ReadOnlySpan<byte> bytes)
		{
			if (State != PipeState.Open || DropsTraffic || Remote is not { } remote)
				return;

			lock (remote.received)
				foreach (var b in bytes)
					remote.received.Enqueue(b);
			remote.Notify();
		}

		Action? onReady;

		public void NotifyWhenReady(Action onReady)
		{
			Volatile.Write(ref this.onReady, onReady);
			if (State == PipeState.Closed || received.Count > 0 || HasEnded)
				Notify();
		}

		void Notify() => Interlocked.Exchange(ref onReady, null)?.Invoke();

		public void Dispose()
		{
			State = PipeState.Closed;
			Notify();
			if (!DropsTraffic)
				Remote?.Notify();
		}
	}
}
