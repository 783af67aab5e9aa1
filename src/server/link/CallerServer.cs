using System.Collections.Concurrent;
using Base;

namespace Server;

/// <summary>What a caller needs next.</summary>
enum Turn { Waits, GoesOn, Ends }

/// <summary>A server whose callers ask little and go: it keeps only so many links, and drops the oldest first.</summary>
/// <typeparam name="T">What it remembers of a caller.</typeparam>
/// <param name="ring">Wakes the server's thread for another step.</param>
abstract class CallerServer<T>(INetwork network, string host, int port, int mostCallers, Action ring) : IDisposable where T : new()
{
	sealed class Caller(IPipe pipe)
	{
		public IPipe Pipe => pipe;

		public T State { get; } = new();

		public bool IsGone { get; set; }
	}

	readonly IPipeListener listener = network.Listen(host, port, ring);
	readonly List<Caller> callers = [];

	/// <summary>Callers with news, in the order in which it came.</summary>
	readonly ConcurrentQueue<Caller> woken = [];

	public int Port => listener.Port;

	public bool IsFull => listener.IsFull;

	/// <summary>Drops the older half of the callers.</summary>
	public void MakeRoom()
	{
		foreach (var caller in callers[..((callers.Count + 1) / 2)])
			Drop(caller);
	}

	/// <summary>Serves one caller. Whatever he asks for, those who play have their turn before the next.</summary>
	public void Step()
	{
		while (listener.Accept() is { } pipe)
		{
			Caller caller = new(pipe);
			callers.Add(caller);
			Await(caller);
			if (callers.Count > mostCallers)
				Drop(callers[0]);
			if (!listener.IsFull)
				continue;

			ring();
			break;
		}
		if (!woken.TryDequeue(out var next))
			return;

		if (!next.IsGone)
			Serve(next);
		if (!woken.IsEmpty)
			ring();
	}

	void Await(Caller caller) => caller.Pipe.Await(() =>
	{
		woken.Enqueue(caller);
		ring();
	});

	void Serve(Caller caller)
	{
		var turn = TryServe(caller.Pipe, caller.State);
		if (turn == Turn.Ends || caller.Pipe.State == PipeState.Closed)
			Drop(caller);
		else if (turn == Turn.GoesOn)
			woken.Enqueue(caller);
		else
			Await(caller);
	}

	/// <summary>Whatever a caller sends, only his own link may suffer.</summary>
	Turn TryServe(IPipe pipe, T caller)
	{
		try
		{
			return Serve(pipe, caller);
		}
		catch (Exception e)
		{
			Log.Warn($"caller from {pipe.Peer} dropped: {e.Message}");
			return Turn.Ends;
		}
	}

	protected abstract Turn Serve(IPipe pipe, T caller);

	void Drop(Caller caller)
	{
		caller.IsGone = true;
		callers.Remove(caller);
		caller.Pipe.Dispose();
		(caller.State as IDisposable)?.Dispose();
	}

	public void Dispose()
	{
		foreach (var caller in callers.ToArray())
			Drop(caller);
		listener.Dispose();
	}
}
