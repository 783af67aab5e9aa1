using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;

namespace Base;

/// <summary>Real sockets, polled or awaited.</summary>
public sealed class TcpNetwork : INetwork
{
	/// <summary>
	/// For a program that awaits thousands of pipes, before its first one. Whoever awaits them only notes who has news: one thread does
	/// that for all, and asks no other.
	/// </summary>
	public static void PrepareForManyConnections()
	{
		Environment.SetEnvironmentVariable("DOTNET_SYSTEM_NET_SOCKETS_INLINE_COMPLETIONS", "1");
		Environment.SetEnvironmentVariable("DOTNET_SYSTEM_NET_SOCKETS_THREAD_COUNT", "1");
	}

	public IPipe Connect(string host, int port) => new TcpPipe(host, port);

	public IPipeListener Listen(string host, int port, Action? called = null) => new Listener(host, port, called);

	sealed class Listener : IPipeListener
	{
		/// <summary>Handles that no caller gets. The program needs them for itself, even to load its own parts at their first use.</summary>
		const int Spare = 50;

		/// <summary>How long it rests after the system has refused to hand out a caller. At once it would only refuse again.</summary>
		static readonly TimeSpan rest = TimeSpan.FromSeconds(0.1);

		static readonly int most = MostHandles();

		readonly TcpListener listener;
		readonly Action? called;
		Task<Socket>? next;

		/// <summary>Elsewhere the system only tells when there are none left.</summary>
		static int MostHandles() => OperatingSystem.IsLinux()
			&& File.ReadLines("/proc/self/limits").FirstOrDefault(static l => l.StartsWith("Max open files", StringComparison.Ordinal)) is { } line
			&& int.TryParse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[3], out var count) ? count : int.MaxValue;

		public Listener(string host, int port, Action? called)
		{
			this.called = called;
			try
			{
				listener = new(IPAddress.Parse(host), port);
				listener.Start();
			}
			catch (SocketException e)
			{
				throw new IOException($"Cannot listen on {host}:{port}: {e.Message}", e);
			}
			Await();
		}

		public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

		public bool IsFull { get; private set; }

		[MemberNotNull(nameof(next))]
		void Await()
		{
			next = listener.AcceptSocketAsync();
			if (called != null)
				next.ConfigureAwait(false).GetAwaiter().UnsafeOnCompleted(called);
		}

		public IPipe? Accept()
		{
			IsFull = false;
			if (next == null)
				Await();
			while (next.IsCompleted)
			{
				if (next.Exception?.GetBaseException() is { } fault)
				{
					// The next look asks again, and somebody has to call for it.
					IsFull = fault is SocketException { SocketErrorCode: SocketError.TooManyOpenSockets or SocketError.NoBufferSpaceAvailable };
					next = null;
					if (called != null)
						Task.Delay(rest).ContinueWith(_ => called(), TaskScheduler.Default);
					return null;
				}
				var caller = next.Result;
				// The system gives the lowest free number, so all below it are taken.
				IsFull = most < int.MaxValue && caller.Handle >= most - Spare;
				Await();
				try
				{
					return new TcpPipe(caller);
				}
				catch (SocketException)
				{
					// He has hung up again.
				}
			}
			return null;
		}

		public void Dispose()
		{
			listener.Stop();
			next?.ContinueWith(static call => call.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
		}
	}

	sealed class TcpPipe : IPipe
	{
		/// <summary>How long one address may take to answer.</summary>
		static readonly TimeSpan longestCall = TimeSpan.FromSeconds(10);

		readonly Task<Socket>? connecting;
		readonly CancellationTokenSource? givenUp;
		Socket? socket;
		readonly Queue<byte[]> waiting = [];

		/// <summary>Bytes of the first of these that have left already.</summary>
		int left;

		/// <summary>Whoever awaits this pipe, and the two calls that wake him. They end on other threads.</summary>
		Action? news;
		readonly Action received, sent;
		ConfiguredValueTaskAwaitable<int>.ConfiguredValueTaskAwaiter receiving, sending;
		volatile bool isReceiving, isSending;
		bool isAwaited;

		/// <summary>What the last such call has sent.</summary>
		int sentSince;

		public PipeState State { get; private set; }

		public string? Fault { get; private set; }

		public string RemoteAddress { get; private set; } = "";

		public string LocalAddress { get; private set; } = "";

		public int Unsent { get; private set; }

		TcpPipe()
		{
			received = () =>
			{
				Result(receiving);
				isReceiving = false;
				Tell();
			};
			sent = () =>
			{
				sentSince = Result(sending);
				isSending = false;
				Tell();
			};
		}

		/// <exception cref="SocketException">He has hung up already.</exception>
		public TcpPipe(Socket accepted) : this()
		{
			socket = accepted;
			try
			{
				Opened();
			}
			catch
			{
				accepted.Dispose();
				throw;
			}
		}

		public TcpPipe(string host, int port) : this()
		{
			givenUp = new();
			connecting = Call(host, port, givenUp.Token);
			Poll();
		}

		/// <summary>Tries a host's addresses one after the other, the old kind first: more lines carry it.</summary>
		static async Task<Socket> Call(string host, int port, CancellationToken givenUp)
		{
			var addresses = await Dns.GetHostAddressesAsync(host, givenUp).ConfigureAwait(false);
			Exception fault = new SocketException((int)SocketError.HostNotFound);
			foreach (var address in addresses.OrderBy(a => a.AddressFamily != AddressFamily.InterNetwork))
			{
				Socket socket = new(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
				using var call = CancellationTokenSource.CreateLinkedTokenSource(givenUp);
				call.CancelAfter(longestCall);
				try
				{
					await socket.ConnectAsync(address, port, call.Token).ConfigureAwait(false);
					return socket;
				}
				catch (Exception e) when (e is SocketException or OperationCanceledException)
				{
					socket.Dispose();
					givenUp.ThrowIfCancellationRequested();
					fault = e is SocketException ? e : new SocketException((int)SocketError.TimedOut);
				}
			}
			throw fault;
		}

		void Opened()
		{
			socket!.NoDelay = true;
			socket.Blocking = false;
			RemoteAddress = (socket.RemoteEndPoint as IPEndPoint)?.Address.ToString() ?? "";
			LocalAddress = (socket.LocalEndPoint as IPEndPoint)?.Address.ToString() ?? "";
			State = PipeState.Open;
		}

		void Poll()
		{
			if (State != PipeState.Connecting || connecting is not { IsCompleted: true })
				return;

			if (connecting.IsCompletedSuccessfully)
			{
				socket = connecting.Result;
				Opened();
				Flush();
			}
			else
				Close(connecting.Exception?.GetBaseException().Message);
		}

		PipeState IPipe.State
		{
			get
			{
				Poll();
				return State;
			}
		}

		public int Read(Span<byte> into)
		{
			Poll();
			if (State != PipeState.Open)
				return 0;

			Flush();
			if (State != PipeState.Open || into.IsEmpty)
				return 0;

			var count = socket!.Receive(into, SocketFlags.None, out var error);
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
				if (waiting.Count == 0)
					bytes = bytes[Send(bytes)..];
			}
			if (State == PipeState.Closed || bytes.IsEmpty)
				return;

			waiting.Enqueue(bytes.ToArray());
			Unsent += bytes.Length;
			Flush();
		}

		/// <returns>how much the line has taken</returns>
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

			Forget(sentSince);
			sentSince = 0;
			while (State == PipeState.Open && waiting.TryPeek(out var next))
			{
				if (Send(next.AsSpan(left)) is > 0 and var count)
				{
					Forget(count);
					continue;
				}
				if (isAwaited && State == PipeState.Open)
				{
					isSending = true;
					sending = socket!.SendAsync(next.AsMemory(left), SocketFlags.None).ConfigureAwait(false).GetAwaiter();
					When(sending, sent);
				}
				return;
			}
		}

		/// <summary>So much of what was kept has left.</summary>
		void Forget(int count)
		{
			Unsent -= count;
			left += count;
			if (!waiting.TryPeek(out var first) || left < first.Length)
				return;

			waiting.Dequeue();
			left = 0;
		}

		public void NotifyWhenReady(Action news)
		{
			// Before the look at the two calls, either of which may end just now.
			Interlocked.Exchange(ref this.news, news);
			isAwaited = true;
			if (State == PipeState.Closed || Unsent > 0 && !isSending)
				Tell();
			else if (!isReceiving)
			{
				isReceiving = true;
				// Nothing is read; it only ends when something can be.
				receiving = socket!.ReceiveAsync(Memory<byte>.Empty, SocketFlags.None).ConfigureAwait(false).GetAwaiter();
				When(receiving, received);
			}
		}

		static void When(ConfiguredValueTaskAwaitable<int>.ConfiguredValueTaskAwaiter call, Action ended)
		{
			if (call.IsCompleted)
				ended();
			else
				call.UnsafeOnCompleted(ended);
		}

		void Tell() => Interlocked.Exchange(ref news, null)?.Invoke();

		static int Result(ConfiguredValueTaskAwaitable<int>.ConfiguredValueTaskAwaiter call)
		{
			try
			{
				return call.GetResult();
			}
			catch (Exception e) when (e is SocketException or ObjectDisposedException)
			{
				// The next read or write meets the same fault.
				return 0;
			}
		}

		void Close(SocketError error) => Close(new SocketException((int)error).Message);

		void Close(string? fault)
		{
			Fault ??= fault;
			State = PipeState.Closed;
			givenUp?.Cancel();
			socket?.Dispose();
			// The call may have succeeded after the last look.
			if (socket == null)
				connecting?.ContinueWith(static call => call.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
			Tell();
		}

		public void Dispose()
		{
			if (State == PipeState.Open)
				Flush();
			Close(null);
		}
	}
}
