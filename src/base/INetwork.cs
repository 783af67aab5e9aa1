namespace Base;

/// <summary>Creates network connections: real sockets, or in-memory pipes for tests.</summary>
public interface INetwork
{
	/// <summary>
	/// Starts connecting to a server and returns immediately. The state of the returned connection shows whether the connection succeeded.
	/// </summary>
	IPipe Connect(string host, int port);

	/// <param name="port">The port to listen on, or 0 for any free port</param>
	/// <param name="onConnection">A callback for new connections, which may run on any thread</param>
	/// <exception cref="IOException">The port is in use or not allowed.</exception>
	IPipeListener Listen(string host, int port, Action? onConnection = null);
}

public interface IPipeListener : IDisposable
{
	int Port { get; }

	/// <summary>Returns the next incoming connection, or null if there is none.</summary>
	IPipe? Accept();

	/// <summary>Whether the process is running out of handles for new connections.</summary>
	bool IsOutOfHandles { get; }
}

public enum PipeState { Connecting, Open, Closed }

/// <summary>
/// A two-way connection that transfers bytes. None of its methods block, so the client and the server can poll it from their main loops.
/// </summary>
public interface IPipe : IDisposable
{
	PipeState State { get; }

	/// <summary>The error that closed the connection, or null if it was closed normally.</summary>
	string? Fault { get; }

	/// <summary>The IP address of the remote side, or an empty string until the connection is open.</summary>
	string Peer { get; }

	/// <summary>The local IP address that the remote side is connected to, or an empty string until the connection is open.</summary>
	string Local { get; }

	/// <summary>The number of bytes that are still waiting to be sent.</summary>
	int UnsentBytes { get; }

	/// <summary>
	/// Copies received bytes into a buffer and returns their number, or 0 if there are none. Bytes that arrived before a disconnect can still
	/// be read.
	/// </summary>
	int Read(Span<byte> buffer);

	/// <summary>
	/// Sends bytes. If the network is busy, the unsent bytes are queued until the next read or write. Does nothing on a closed connection.
	/// </summary>
	void Write(ReadOnlySpan<byte> bytes);

	/// <summary>
	/// Registers a callback for the next activity on the connection, so that a server doesn't have to poll thousands of them. The callback
	/// runs once, on any thread, when data arrives, when queued data has been sent, or when the connection closes.
	/// </summary>
	void NotifyWhenReady(Action onReady);
}
