using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;

namespace Base;

/// <summary>Creates TCP connections.</summary>
public sealed class TcpNetwork : INetwork
{
	/// <summary>
	/// Configures .NET to handle thousands of connections on a single thread. Call this before the first connection is opened. Callbacks of
	/// connections must be short, because they block all other connections.
	/// </summary>
	public static void PrepareForManyConnections()
	{
		Environment.SetEnvironmentVariable("DOTNET_SYSTEM_NET_SOCKETS_INLINE_COMPLETIONS", "1");
		Environment.SetEnvironmentVariable("DOTNET_SYSTEM_NET_SOCKETS_THREAD_COUNT", "1");
	}

	public IPipe Connect(string host, int port) => new TcpPipe(host, port);

	public IPipeListener Listen(string host, int port, Action? onConnection = null) => new Listener(host, port, onConnection);

	sealed class Listener : IPipeListener
	{
		/// <summary>How many of the process's handles are reserved for opening files, so that connections can't use all handles.</summary>
		const int ReservedHandles = 50;

		/// <summary>
		/// How long to wait before trying again after a connection couldn't be accepted, for example because too many are open.
		/// </summary>
		static readonly TimeSpan retryDelay = TimeSpan.FromSeconds(0.1);

		static readonly int maxHandles = ReadMaxHandles();

		readonly TcpListener listener;
		readonly Action? onConnection;
		Task<Socket>? pendingAccept;

		/// <summary>
		/// Returns how many files and connections this process can open on Linux. On other systems, returns the highest possible number. There,
		/// the server only notices the limit when it can't accept another connection.
		/// </summary>
		static int ReadMaxHandles() => OperatingSystem.IsLinux()
			&& File.ReadLines("/proc/self/limits").FirstOrDefault(static l => l.StartsWith("Max open files", StringComparison.Ordinal)) is { } line
			&& int.TryParse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[3], out var count) ? count : int.MaxValue;

		public Listener(string host, int port, Action? onConnection)
		{
			this.onConnection = onConnection;
			try
			{
				listener = new(IPAddress.Parse(host), port);
				listener.Start();
			}
			catch (SocketException e)
			{
				throw new IOException($"Cannot listen on {host}:{port}: {e.Message}", e);
			}
			BeginAccept();
		}

		public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

		public bool IsOutOfHandles { get; private set; }

		[MemberNotNull(nameof(pendingAccept))]
		void BeginAccept()
		{
			pendingAccept = listener.AcceptSocketAsync();
			if (onConnection != null)
				pendingAccept.ConfigureAwait(false).GetAwaiter().UnsafeOnCompleted(onConnection);
		}

		public IPipe? Accept()
		{
			IsOutOfHandles = false;
			if (pendingAccept == null)
				BeginAccept();
			while (pendingAccept.IsCompleted)
			{
				if (pendingAccept.Exception?.GetBaseException() is { } fault)
				{
					// No connection could be accepted, for example because too many are open.
					// Invoke the callback after a short delay, so that the server tries again.
					IsOutOfHandles = fault is SocketException
					{
						SocketErrorCode: SocketError.TooManyOpenSockets or SocketError.NoBufferSpaceAvailable,
					};
					pendingAccept = null;
					if (onConnection != null)
						Task.Delay(retryDelay).ContinueWith(_ => onConnection(), TaskScheduler.Default);
					return null;
				}
				var client = pendingAccept.Result;
				// Linux always assigns the lowest free file descriptor, so the descriptor of a new connection shows how many are in use.
				IsOutOfHandles = maxHandles < int.MaxValue && client.Handle >= maxHandles - ReservedHandles;
				BeginAccept();
				try
				{
					return new TcpPipe(client);
				}
				catch (SocketException)
				{
					// The client has already disconnected.
				}
			}
			return null;
		}

		public void Dispose()
		{
			listener.Stop();
			pendingAccept?.ContinueWith(static call => call.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
		}
	}

	sealed class TcpPipe : IPipe
	{
		/// <summary>How long to try to connect to one of the host's IP addresses before trying the next address.</summary>
		static readonly TimeSpan connectTimeout = TimeSpan.FromSeconds(10);

		readonly Task<Socket>? pendingConnection;
		readonly CancellationTokenSource? cancellation;
		Socket? socket;
		readonly Queue<byte[]> sendQueue = [];

		/// <summary>How many bytes of the first block in the send queue have already been sent.</summary>
		int bytesSentOfFirst;

		/// <summary>
		/// Called once when data has arrived, when queued data has been sent, or when the connection has closed. It may run on any thread.
		/// </summary>
		Action? onReady;
		readonly Action onReceived, onSent;
		ConfiguredValueTaskAwaitable<int>.ConfiguredValueTaskAwaiter receiveAwaiter, sendAwaiter;
		volatile bool isReceiving, isSending;
		bool wantsNotifications;

		int asyncBytesSent;

		public PipeState State { get; private set; }

		public string? Fault { get; private set; }

		public string Peer { get; private set; } = "";

		public string Local { get; private set; } = "";

		public int UnsentBytes { get; private set; }

		TcpPipe()
		{
			onReceived = () =>
			{
				GetResult(receiveAwaiter);
				isReceiving = false;
				Notify();
			};
			onSent = () =>
			{
				asyncBytesSent = GetResult(sendAwaiter);
				isSending = false;
				Notify();
			};
		}

		/// <exception cref="SocketException">The client has already disconnected.</exception>
		public TcpPipe(Socket accepted) : this()
		{
			socket = accepted;
			try
			{
				OnOpened();
			}
			catch
			{
				accepted.Dispose();
				throw;
			}
		}

		public TcpPipe(string host, int port) : this()
		{
			cancellation = new();
			pendingConnection = OpenSocket(host, port, cancellation.Token);
			Poll();
		}

		/// <summary>
		/// Connects to a host by trying its IP addresses one after the other. IPv4 comes first, because more networks support it.
		/// </summary>
		static async Task<Socket> OpenSocket(string host, int port, CancellationToken cancellationToken)
		{
			var addresses = await Dns.GetHostAddressesAsync(host, cancellationToken).ConfigureAwait(false);
			Exception fault = new SocketException((int)SocketError.HostNotFound);
			foreach (var address in addresses.OrderBy(a => a.AddressFamily != AddressFamily.InterNetwork))
			{
				Socket socket = new(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
				using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken);
				timeout.CancelAfter(connectTimeout);
				try
				{
					await socket.ConnectAsync(address, port, timeout.Token).ConfigureAwait(false);
					return socket;
				}
				catch (Exception e) when (e is SocketException or OperationCanceledException)
				{
					socket.Dispose();
					cancellationToken.ThrowIfCancellationRequested();
					fault = e is SocketException ? e : new SocketException((int)SocketError.TimedOut);
				}
			}
			throw fault;
		}

		void OnOpened()
		{
			socket!.NoDelay = true;
			socket.Blocking = false;
			Peer = (socket.RemoteEndPoint as IPEndPoint)?.Address.ToString() ?? "";
			Local = (socket.LocalEndPoint as IPEndPoint)?.Address.ToString() ?? "";
			State = PipeState.Open;
		}

		void Poll()
		{
			if (State != PipeState.Connecting || pendingConnection is not { IsCompleted: true })
				return;

			if (pendingConnection.IsCompletedSuccessfully)
			{
				socket = pendingConnection.Result;
				OnOpened();
				Flush();
			}
			else
				Close(pendingConnection.Exception?.GetBaseException().Message);
		}

		PipeState IPipe.State
		{
			get
			{
				Poll();
				return State;
			}
		}

		public int Read(Span<byte> buffer)
		{
			Poll();
			if (State != PipeState.Open)
				return 0;

			Flush();
			if (State != PipeState.Open || buffer.IsEmpty)
				return 0;

			var count = socket!.Receive(buffer, SocketFlags.None, out var error);
			if (error is not (SocketError.Success or SocketError.WouldBlock))
				Close(error);
			else if (count == 0 && error == SocketError.Success)
				Close(null);
			return count;
		}

		public void Write(ReadOnlySpan<byte> bytes)
		{
			Poll();
			if (State == PipeState.Open)
			{
				Flush();
				if (sendQueue.Count == 0)
					bytes = bytes[Send(bytes)..];
			}
			if (State == PipeState.Closed || bytes.IsEmpty)
				return;

			sendQueue.Enqueue(bytes.ToArray());
			UnsentBytes += bytes.Length;
			Flush();
		}

		/// <returns>The number of bytes sent</returns>
		int Send(ReadOnlySpan<byte> bytes)
		{
			if (State != PipeState.Open)
				return 0;

			var count = socket!.Send(bytes, SocketFlags.None, out var error);
			if (error is not (SocketError.Success or SocketError.WouldBlock))
				Close(error);
			return count;
		}

		void Flush()
		{
			if (isSending)
				return;

			RemoveSent(asyncBytesSent);
			asyncBytesSent = 0;
			while (State == PipeState.Open && sendQueue.TryPeek(out var next))
			{
				if (Send(next.AsSpan(bytesSentOfFirst)) is > 0 and var count)
				{
					RemoveSent(count);
					continue;
				}
				if (wantsNotifications && State == PipeState.Open)
				{
					isSending = true;
					sendAwaiter = socket!.SendAsync(next.AsMemory(bytesSentOfFirst), SocketFlags.None).ConfigureAwait(false).GetAwaiter();
					OnCompleted(sendAwaiter, onSent);
				}
				return;
			}
		}

		/// <summary>Removes sent bytes from the queue.</summary>
		void RemoveSent(int count)
		{
			UnsentBytes -= count;
			bytesSentOfFirst += count;
			if (!sendQueue.TryPeek(out var first) || bytesSentOfFirst < first.Length)
				return;

			sendQueue.Dequeue();
			bytesSentOfFirst = 0;
		}

		public void NotifyWhenReady(Action onReady)
		{
			// Set the callback first, because a pending read or write on another thread may complete at any moment.
			Interlocked.Exchange(ref this.onReady, onReady);
			wantsNotifications = true;
			if (State == PipeState.Closed || UnsentBytes > 0 && !isSending)
				Notify();
			else if (!isReceiving)
			{
				isReceiving = true;
				// Wait for data with a zero-byte read, which completes as soon as data is available but doesn't consume it.
				receiveAwaiter = socket!.ReceiveAsync(Memory<byte>.Empty, SocketFlags.None).ConfigureAwait(false).GetAwaiter();
				OnCompleted(receiveAwaiter, onReceived);
			}
		}

		static void OnCompleted(ConfiguredValueTaskAwaitable<int>.ConfiguredValueTaskAwaiter awaiter, Action continuation)
		{
			if (awaiter.IsCompleted)
				continuation();
			else
				awaiter.UnsafeOnCompleted(continuation);
		}

		void Notify() => Interlocked.Exchange(ref onReady, null)?.Invoke();

		static int GetResult(ConfiguredValueTaskAwaitable<int>.ConfiguredValueTaskAwaiter awaiter)
		{
			try
			{
				return awaiter.GetResult();
			}
			catch (Exception e) when (e is SocketException or ObjectDisposedException)
			{
				// Ignore connection errors here, because the next read or write reports them.
				return 0;
			}
		}

		void Close(SocketError error) => Close(new SocketException((int)error).Message);

		void Close(string? fault)
		{
			Fault ??= fault;
			State = PipeState.Closed;
			cancellation?.Cancel();
			socket?.Dispose();
			// If the connection is still being established, close it as soon as it opens.
			if (socket == null)
				pendingConnection?.ContinueWith(static call => call.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
			Notify();
		}

		public void Dispose()
		{
			if (State == PipeState.Open)
				Flush();
			Close(null);
		}
	}
}
