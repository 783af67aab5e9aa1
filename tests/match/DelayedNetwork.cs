using Base;

namespace Tests.Match;

/// <summary>Simulates a slow network connection. Data arrives late, but always in order.</summary>
/// <param name="delay">The delay in one direction, in seconds</param>
/// <param name="jitter">The maximum additional random delay, in seconds</param>
/// <param name="stallsPerMinute">How often the connection stalls per minute, for 0.2 to 1 seconds each time</param>
public sealed class DelayedNetwork(INetwork network, TimeProvider time, double delay, double jitter = 0, double stallsPerMinute = 0) : INetwork
{
	readonly Random random = new(1);
	readonly List<Pipe> pipes = [];
	double stalledUntil;

	double Now => time.GetTimestamp() / (double)time.TimestampFrequency;

	public IPipe Connect(string host, int port)
	{
		Pipe pipe = new(this, network.Connect(host, port));
		pipes.Add(pipe);
		return pipe;
	}

	public IPipeListener Listen(string host, int port, Action? called = null) => network.Listen(host, port, called);

	/// <summary>Delivers all data that is due. Call this once per frame, with the duration of the frame in seconds.</summary>
	public void Step(double seconds)
	{
		if (random.NextDouble() < stallsPerMinute * seconds / 60)
			stalledUntil = Now + 0.2 + 0.8 * random.NextDouble();
		foreach (var pipe in pipes)
			pipe.Deliver();
	}

	/// <summary>When data that is sent now will arrive.</summary>
	double Arrival => Math.Max(Now, stalledUntil) + delay + jitter * random.NextDouble();

	sealed class Direction
	{
		readonly Queue<(double Due, byte[] Bytes)> queue = [];
		double lastArrival;

		public bool IsEmpty => queue.Count == 0;

		public void Add(double due, ReadOnlySpan<byte> bytes) => queue.Enqueue((lastArrival = Math.Max(lastArrival, due), bytes.ToArray()));

		public byte[]? TakeDue(double now) => queue.TryPeek(out var next) && next.Due <= now ? queue.Dequeue().Bytes : null;
	}

	sealed class Pipe(DelayedNetwork network, IPipe inner) : IPipe
	{
		readonly Direction outgoing = new(), incoming = new();
		readonly Queue<byte> arrived = [];
		readonly byte[] buffer = new byte[1 << 16];

		/// <summary>Report a closed connection only after all data has been read.</summary>
		public PipeState State =>
			inner.State == PipeState.Closed && (arrived.Count > 0 || !incoming.IsEmpty) ? PipeState.Open : inner.State;

		public string? Fault => inner.Fault;

		public string Peer => inner.Peer;

		public string Local => inner.Local;

		public int UnsentBytes => inner.UnsentBytes;

		public void Deliver()
		{
			for (int count; (count = inner.Read(buffer)) > 0;)
				incoming.Add(network.Arrival, buffer.AsSpan(0, count));
			while (outgoing.TakeDue(network.Now) is { } bytes)
				inner.Write(bytes);
			while (incoming.TakeDue(network.Now) is { } bytes)
				foreach (var b in bytes)
					arrived.Enqueue(b);
		}

		public int Read(Span<byte> destination)
		{
			var count = Math.Min(destination.Length, arrived.Count);
			for (var i = 0; i < count; i++)
				destination[i] = arrived.Dequeue();
			return count;
		}

		public void Write(ReadOnlySpan<byte> bytes) => outgoing.Add(network.Arrival, bytes);

		public void NotifyWhenReady(Action news) => inner.NotifyWhenReady(news);

		public void Dispose() => inner.Dispose();
	}
}
