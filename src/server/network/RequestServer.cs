using System.Collections.Concurrent;
using Base;

namespace Server;

/// <summary>What a server does with a connection after handling its data.</summary>
enum NextStep { Wait, Continue, Close }

/// <summary>Base class for servers to which clients only connect for a few short requests.</summary>
/// <typeparam name="T">The type of the data that the server stores for each connection</typeparam>
/// <param name="wakeUp">Called to wake the server's thread when there is something to do</param>
abstract class RequestServer<T>(INetwork network, string host, int port, int maxClients, TimeProvider time, Action wakeUp)
	: IDisposable where T : new()
{
	/// <summary>How long the server handles requests before it continues with other work, in milliseconds.</summary>
	const double StepTime = 5;

	/// <summary>
	/// If there are too many clients, the server closes a connection that has been quiet for at least this long, in seconds.
	/// </summary>
	const double IdleTime = 5;

	sealed class Client(IPipe pipe)
	{
		public IPipe Pipe => pipe;

		/// <summary>When the client connected or last exchanged data with the server, as a timestamp of the TimeProvider.</summary>
		public long LastServed { get; set; }

		public volatile bool HasUnreadData;

		public T State { get; } = new();

		public bool IsDropped { get; set; }
	}

	readonly IPipeListener listener = network.Listen(host, port, wakeUp);
	readonly List<Client> clients = [];

	/// <summary>
	/// Connections with data to read or with the next part of a download to send, in the order in which they became ready.
	/// </summary>
	readonly ConcurrentQueue<Client> readyClients = [];

	public int Port => listener.Port;

	public bool IsFull => listener.IsOutOfHandles;

	/// <summary>Makes room for new connections by closing old ones: the older half of all connections that have no unread data.</summary>
	public void DropIdle()
	{
		Client[] idle = [.. clients.Where(static c => !c.HasUnreadData)];
		foreach (var client in idle.Take((idle.Length + 1) / 2))
			Drop(client);
	}

	/// <summary>
	/// Accepts new connections and handles requests, but only for a few milliseconds. Otherwise, large downloads would delay matches, which
	/// run on the same thread.
	/// </summary>
	public void Step()
	{
		while (listener.Accept() is { } pipe)
		{
			Client client = new(pipe) { LastServed = time.GetTimestamp() };
			clients.Add(client);
			WaitForData(client);
			if (clients.Count > maxClients && clients.Find(IsIdle) is { } idleClient)
				Drop(idleClient);
			if (!listener.IsOutOfHandles)
				continue;

			wakeUp();
			break;
		}
		TimeSlice stepSlice = new(time, StepTime);
		for (var count = readyClients.Count; count > 0 && !stepSlice.IsOver && readyClients.TryDequeue(out var next); count--)
			if (!next.IsDropped)
				Serve(next);
		if (!readyClients.IsEmpty)
			wakeUp();
	}

	bool IsIdle(Client client) => !client.HasUnreadData && time.GetElapsedTime(client.LastServed).TotalSeconds > IdleTime;

	void WaitForData(Client client) => client.Pipe.NotifyWhenReady(() => Enqueue(client));

	void Enqueue(Client client)
	{
		client.HasUnreadData = true;
		readyClients.Enqueue(client);
		wakeUp();
	}

	void Serve(Client client)
	{
		client.HasUnreadData = false;
		client.LastServed = time.GetTimestamp();
		var next = TryServe(client.Pipe, client.State);
		if (next == NextStep.Close || client.Pipe.State == PipeState.Closed)
			Drop(client);
		else if (next == NextStep.Continue)
			Enqueue(client);
		else
			WaitForData(client);
	}

	/// <summary>Handles a client's request, and closes the connection if this fails.</summary>
	NextStep TryServe(IPipe pipe, T state)
	{
		try
		{
			return Serve(pipe, state);
		}
		catch (Exception e)
		{
			Log.Warn($"Closed the connection to {pipe.Peer}: {e.Message}");
			return NextStep.Close;
		}
	}

	protected abstract NextStep Serve(IPipe pipe, T state);

	void Drop(Client client)
	{
		client.IsDropped = true;
		clients.Remove(client);
		client.Pipe.Dispose();
		(client.State as IDisposable)?.Dispose();
	}

	public void Dispose()
	{
		foreach (var client in clients.ToArray())
			Drop(client);
		listener.Dispose();
	}
}
