namespace Base;

/// <summary>Where connections come from: real sockets, or pipes in memory that a test can step.</summary>
public interface INetwork
{
	/// <summary>Starts connecting and returns at once; the pipe's state tells how it went.</summary>
	IPipe Connect(string host, int port);

	/// <param name="port">0 takes any free port.</param>
	/// <param name="called">Runs on any thread whenever somebody waits to be accepted.</param>
	/// <exception cref="IOException">The port is taken or not allowed.</exception>
	IPipeListener Listen(string host, int port, Action? called = null);
}

public interface IPipeListener : IDisposable
{
	int Port { get; }

	/// <summary>The next caller, or null while nobody waits.</summary>
	IPipe? Accept();

	/// <summary>The last caller took one of the last places, or waits because there is none.</summary>
	bool IsFull { get; }
}

public enum PipeState { Connecting, Open, Closed }

/// <summary>Bytes both ways. No call ever waits, so game and server read in their own step and need no threads.</summary>
public interface IPipe : IDisposable
{
	PipeState State { get; }

	/// <summary>Why it closed, if something went wrong.</summary>
	string? Fault { get; }

	/// <summary>The other end's address; empty until the pipe is open.</summary>
	string RemoteAddress { get; }

	/// <summary>This end's address, under which the other one has reached it; empty until the pipe is open.</summary>
	string LocalAddress { get; }

	/// <summary>Bytes written that the other end has not taken yet.</summary>
	int Unsent { get; }

	/// <summary>Copies what has arrived; 0 while nothing has. What came before the other end closed can still be read.</summary>
	int Read(Span<byte> into);

	/// <summary>Sends, or keeps what the line cannot take yet for the next read or write. Does nothing once closed.</summary>
	void Write(ReadOnlySpan<byte> bytes);

	/// <summary>
	/// For who serves many and cannot look at each: runs this once, on any thread, as soon as there is something to read, the line has
	/// taken what was kept for it, or the link has ended.
	/// </summary>
	void NotifyWhenReady(Action news);
}
