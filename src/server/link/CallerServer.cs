using Base;

namespace Server;

/// <summary>A server whose callers ask little and go: it keeps only so many links, and drops the oldest first.</summary>
/// <typeparam name="T">What it remembers of a caller.</typeparam>
abstract class CallerServer<T>(INetwork network, string host, int port, int mostCallers) : IDisposable where T : new()
{
	readonly IPipeListener listener = network.Listen(host, port);
	readonly List<(IPipe Pipe, T State)> callers = [];

	public int Port => listener.Port;

	public bool IsFull => listener.IsFull;

	/// <summary>Drops the older half of the callers.</summary>
	public void MakeRoom()
	{
		for (var i = (callers.Count + 1) / 2; i > 0; i--)
			Drop(i - 1);
	}

	public void Step()
	{
		while (listener.Accept() is { } pipe)
		{
			callers.Add((pipe, new()));
			if (callers.Count > mostCallers)
				Drop(0);
			if (listener.IsFull)
				break;
		}
		for (var i = callers.Count - 1; i >= 0; i--)
			if (!TryServe(callers[i].Pipe, callers[i].State) || callers[i].Pipe.State == PipeState.Closed)
				Drop(i);
	}

	/// <summary>Whatever a caller sends, only his own link may suffer.</summary>
	bool TryServe(IPipe pipe, T caller)
	{
		try
		{
			return Serve(pipe, caller);
		}
		catch (Exception e)
		{
			Log.Warn($"caller from {pipe.Peer} dropped: {e.Message}");
			return false;
		}
	}

	/// <returns>False to end the link.</returns>
	protected abstract bool Serve(IPipe pipe, T caller);

	void Drop(int index)
	{
		callers[index].Pipe.Dispose();
		(callers[index].State as IDisposable)?.Dispose();
		callers.RemoveAt(index);
	}

	public void Dispose()
	{
		while (callers.Count > 0)
			Drop(callers.Count - 1);
		listener.Dispose();
	}
}
