using Base;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A single connection to a server. To reconnect, create a new instance.</summary>
public sealed class NetClient(INetwork network) : IFixedUpdate
{
	readonly Queue<IMessage> received = [];
	readonly byte[] buffer = new byte[0x40000];
	int dataStart, dataEnd;
	IPipe? pipe;
	bool connected, shutdown;

	public event Action<IMessage>? GetMessage;

	/// <summary>Raised when the connection to the server is established.</summary>
	public event Action<string, int>? OnConnected;

	/// <summary>Raised when the connection to the server fails or is lost, but not when the client closes it.</summary>
	public event Action<string, int>? OnShutdown;

	public string serviceIp { get; private set; } = "";

	public int servicePort { get; private set; }

	public bool Connected() => connected && !shutdown && pipe!.State != PipeState.Closed;

	public void ConnectAsync(string ip, int port)
	{
		serviceIp = ip;
		servicePort = port;
		pipe = network.Connect(ip, port);
	}

	public void Send(IMessage message)
	{
		if (message.OpCode() < 0)
		{
			Log.Error("send opcode less 1 message");
			return;
		}

		try
		{
			pipe?.Write(Coder.Encode(message));
		}
		catch (ArgumentException e)
		{
			Log.Error(e.Message);
		}
	}

	/// <summary>
	/// Adds a message that the client has created itself to the received messages, so that it's handled like a message from the server.
	/// </summary>
	public void DidReceiveMessage(IMessage message) => received.Enqueue(message);

	public void OnFixedUpdate()
	{
		if (pipe == null || shutdown)
			return;

		if (!connected && pipe.State == PipeState.Open)
		{
			connected = true;
			OnConnected?.Invoke(serviceIp, servicePort);
		}
		Receive();
		while (received.TryDequeue(out var message))
			if (GetMessage is { } receivers)
				Fault.Guard(receivers, message, "A message from the server");

		if (!shutdown && pipe.State == PipeState.Closed)
		{
			if (pipe.Fault != null)
				Log.Warn($"{serviceIp}:{servicePort}: {pipe.Fault}");
			shutdown = true;
			pipe.Dispose();
			OnShutdown?.Invoke(serviceIp, servicePort);
		}
	}

	/// <summary>
	/// Receives messages from the server without handling them. Call this while the game is paused, to detect whether the connection is lost.
	/// </summary>
	public void Receive()
	{
		if (connected && !shutdown)
			Read(pipe!);
	}

	void Read(IPipe from)
	{
		try
		{
			while (from.Read(buffer.AsSpan(dataEnd)) is > 0 and var count)
			{
				dataEnd += count;
				foreach (var message in Coder.DecodeMessage(buffer, ref dataStart, ref dataEnd))
					received.Enqueue(message);
			}
		}
		catch (InvalidDataException e)
		{
			Log.Error($"Invalid data from {serviceIp}:{servicePort}: {e.Message}");
			from.Dispose();
		}
	}

	/// <summary>Closes the connection to the server and discards messages that have arrived but haven't been handled.</summary>
	public void Close()
	{
		shutdown = true;
		received.Clear();
		pipe?.Dispose();
	}
}
