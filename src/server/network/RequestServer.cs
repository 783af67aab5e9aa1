using System.Collections.Concurrent;
using Base;

namespace Server;

/// <summary>What a caller needs next.</summary>
enum NextStep { Wait, Continue, Close }

/// <summary>A server whose callers ask little and go: it keeps only so many links, and drops the oldest first.</summary>
/// <typeparam name="T">What it remembers of a caller.</typeparam>
/// <param name="time">For the length of a turn, and to know who stands about.</param>
/// <param name="ring">Wakes the server's thread for another step.</param>
abstract class RequestServer<T>(INetwork network, string host, int port, int mostCallers, TimeProvider time, Action ring) : IDisposable where T : new()
{
	/// <summary>Milliseconds of a turn.</summary>
	const double Turn = 5;

	/// <summary>Seconds for which a caller may take his time before he has to make room for others.</summary>
	const double Patience = 5;

	sealed class Caller(IPipe pipe)
	{
		public IPipe Pipe => pipe;

		/// <summary>When he called, or was served last. Before anybody has looked at his news he is not quiet, however long that takes.</summary>
		public long LastServed { get; set; }

		public volatile bool HasNews;

		public T State { get; } = new();

		public bool IsGone { get; set; }
	}

	readonly IPipeListener listener = network.Listen(host, port, ring);
	readonly List<Caller> callers = [];

	/// <summary>Callers with news, in the order in which it came.</summary>
	readonly ConcurrentQueue<Caller> woken = [];

	public int Port => listener.Port;

	public bool IsFull => listener.IsFull;

	/// <summary>Drops the older half of the callers, but nobody whose question lies here unread.</summary>
	public void DropIdle()
	{
		Caller[] heard = [.. callers.Where(static c => !c.HasNews)];
		foreach (var caller in heard.Take((heard.Length + 1) / 2))
			Drop(caller);
	}

	/// <summary>Serves callers for a moment. Whatever they ask for, those who play have their turn before the next ones.</summary>
	public void Step()
	{
		while (listener.Accept() is { } pipe)
		{
			Caller caller = new(pipe) { LastServed = time.GetTimestamp() };
			callers.Add(caller);
			Await(caller);
			if (callers.Count > mostCallers && callers.Find(IsQuiet) is { } quiet)
				Drop(quiet);
			if (!listener.IsFull)
				continue;

			ring();
			break;
		}
		TimeSlice turn = new(time, Turn);
		for (var count = woken.Count; count > 0 && !turn.IsOver && woken.TryDequeue(out var next); count--)
			if (!next.IsGone)
				Serve(next);
		if (!woken.IsEmpty)
			ring();
	}

	bool IsQuiet(Caller caller) => !caller.HasNews && time.GetElapsedTime(caller.LastServed).TotalSeconds > Patience;

	void Await(Caller caller) => caller.Pipe.NotifyWhenReady(() => Wake(caller));

	void Wake(Caller caller)
	{
		caller.HasNews = true;
		woken.Enqueue(caller);
		ring();
	}

	void Serve(Caller caller)
	{
		caller.HasNews = false;
		caller.LastServed = time.GetTimestamp();
		var next = TryServe(caller.Pipe, caller.State);
		if (next == NextStep.Close || caller.Pipe.State == PipeState.Closed)
			Drop(caller);
		else if (next == NextStep.Continue)
			Wake(caller);
		else
			Await(caller);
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
