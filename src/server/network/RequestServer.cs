using System.Collections.Concurrent;
using Base;

namespace Server;

/// <summary>What a caller needs next.</summary>
enum NextStep { Wait, Continue, Close }

/// <summary>A server whose callers ask little and go: it keeps only so many links, and drops the oldest first.</summary>
/// <typeparam name="T">What it remembers of a caller.</typeparam>
/// <param name="time">For the length of a turn, and to know who stands about.</param>
/// <param name="ring">Wakes the server's thread for another step.</param>
abstract class RequestServer<T>(INetwork network, string host, int port, int maxClients, TimeProvider time, Action ring) : IDisposable where T : new()
{
	/// <summary>Milliseconds of a turn.</summary>
	const double StepTime = 5;

	/// <summary>Seconds for which a caller may take his time before he has to make room for others.</summary>
	const double IdleTime = 5;

	sealed class Client(IPipe pipe)
	{
		public IPipe Pipe => pipe;

		/// <summary>When he called, or was served last. Before anybody has looked at his news he is not quiet, however long that takes.</summary>
		public long LastServed { get; set; }

		public volatile bool HasUnreadData;

		public T State { get; } = new();

		public bool IsDropped { get; set; }
	}

	readonly IPipeListener listener = network.Listen(host, port, ring);
	readonly List<Client> clients = [];

	/// <summary>Callers with news, in the order in which it came.</summary>
	readonly ConcurrentQueue<Client> ready = [];

	public int Port => listener.Port;

	public bool IsFull => listener.IsFull;

	/// <summary>Drops the older half of the callers, but nobody whose question lies here unread.</summary>
	public void DropIdle()
	{
		Client[] heard = [.. clients.Where(static c => !c.HasUnreadData)];
		foreach (var caller in heard.Take((heard.Length + 1) / 2))
			Drop(caller);
	}

	/// <summary>Serves callers for a moment. Whatever they ask for, those who play have their turn before the next ones.</summary>
	public void Step()
	{
		while (listener.Accept() is { } pipe)
		{
			Client caller = new(pipe) { LastServed = time.GetTimestamp() };
			clients.Add(caller);
			WaitForData(caller);
			if (clients.Count > maxClients && clients.Find(IsIdle) is { } quiet)
				Drop(quiet);
			if (!listener.IsFull)
				continue;

			ring();
			break;
		}
		TimeSlice turn = new(time, StepTime);
		for (var count = ready.Count; count > 0 && !turn.IsOver && ready.TryDequeue(out var next); count--)
			if (!next.IsDropped)
				Serve(next);
		if (!ready.IsEmpty)
			ring();
	}

	bool IsIdle(Client caller) => !caller.HasUnreadData && time.GetElapsedTime(caller.LastServed).TotalSeconds > IdleTime;

	void WaitForData(Client caller) => caller.Pipe.NotifyWhenReady(() => Enqueue(caller));

	void Enqueue(Client caller)
	{
		caller.HasUnreadData = true;
		ready.Enqueue(caller);
		ring();
	}

	void Serve(Client caller)
	{
		caller.HasUnreadData = false;
		caller.LastServed = time.GetTimestamp();
		var next = TryServe(caller.Pipe, caller.State);
		if (next == NextStep.Close || caller.Pipe.State == PipeState.Closed)
			Drop(caller);
		else if (next == NextStep.Continue)
			Enqueue(caller);
		else
			WaitForData(caller);
	}

	/// <summary>Whatever a caller sends, only his own link may suffer.</summary>
	NextStep TryServe(IPipe pipe, T caller)
	{
		try
		{
			return Serve(pipe, caller);
		}
		catch (Exception e)
		{
			Log.Warn($"Closed the connection to {pipe.Peer}: {e.Message}");
			return NextStep.Close;
		}
	}

	protected abstract NextStep Serve(IPipe pipe, T caller);

	void Drop(Client caller)
	{
		caller.IsDropped = true;
		clients.Remove(caller);
		caller.Pipe.Dispose();
		(caller.State as IDisposable)?.Dispose();
	}

	public void Dispose()
	{
		foreach (var caller in clients.ToArray())
			Drop(caller);
		listener.Dispose();
	}
}
