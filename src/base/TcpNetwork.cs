using System.Net;
using System.Net.Sockets;

namespace Base;

/// <summary>Real sockets, polled.</summary>
public sealed class TcpNetwork : INetwork
{
	public IPipe Connect(string host, int port) => new TcpPipe(host, port);

	public IPipeListener Listen(string host, int port) => new Listener(host, port);

	sealed class Listener : IPipeListener
	{
		/// <summary>Handles that no caller gets. The program needs them for itself, even to load its own parts at their first use.</summary>
		const int Spare = 50;

		static readonly int most = MostHandles();

		readonly TcpListener listener;

		/// <summary>Elsewhere the system only tells when there are none left.</summary>
		static int MostHandles() => OperatingSystem.IsLinux()
			&& File.ReadLines("/proc/self/limits").FirstOrDefault(static l => l.StartsWith("Max open files", StringComparison.Ordinal)) is { } line
			&& int.TryParse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[3], out var count) ? count : int.MaxValue;

		public Listener(string host, int port)
		{
			try
			{
				listener = new(IPAddress.Parse(host), port);
				listener.Start();
			}
			catch (SocketException e)
			{
				throw new IOException($"Cannot listen on {host}:{port}: {e.Message}", e);
			}
		}

		public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

		public bool IsFull { get; private set; }

		public IPipe? Accept()
		{
			IsFull = false;
			while (listener.Pending())
				try
				{
					var caller = listener.AcceptSocket();
					// The system gives the lowest free number, so all below it are taken.
					IsFull = most < int.MaxValue && caller.Handle >= most - Spare;
					return new TcpPipe(caller);
				}
				catch (SocketException e) when (e.SocketErrorCode is SocketError.TooManyOpenSockets or SocketError.NoBufferSpaceAvailable)
				{
					IsFull = true;
					return null;
				}
				catch (SocketException)
				{
					// He has hung up again.
				}
			return null;
		}

		public void Dispose() => listener.Stop();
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

		public PipeState State { get; private set; }

		public string? Fault { get; private set; }

		public string Peer { get; private set; } = "";

		public string Local { get; private set; } = "";

		public int Unsent { get; private set; }

		/// <exception cref="SocketException">He has hung up already.</exception>
		public TcpPipe(Socket accepted)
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

		public TcpPipe(string host, int port)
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
			Peer = (socket.RemoteEndPoint as IPEndPoint)?.Address.ToString() ?? "";
			Local = (socket.LocalEndPoint as IPEndPoint)?.Address.ToString() ?? "";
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
			try
			{
				if (State != PipeState.Open || into.IsEmpty || socket!.Available == 0 && !socket.Poll(0, SelectMode.SelectRead))
					return 0;

				var count = socket.Receive(into);
				if (count == 0)
					Close(null);
				return count;
			}
			catch (SocketException e) when (e.SocketErrorCode == SocketError.WouldBlock)
			{
				return 0;
			}
			catch (SocketException e)
			{
				Close(e.Message);
				return 0;
			}
		}

		public void Write(ReadOnlySpan<byte> bytes)
		{
			Poll();
			if (State == PipeState.Closed)
				return;

			waiting.Enqueue(bytes.ToArray());
			Unsent += bytes.Length;
			if (State == PipeState.Open)
				Flush();
		}

		void Flush()
		{
			try
			{
				while (waiting.TryPeek(out var next))
				{
					var sent = socket!.Send(next.AsSpan(left));
					Unsent -= sent;
					left += sent;
					if (left < next.Length)
						return;

					waiting.Dequeue();
					left = 0;
				}
			}
			catch (SocketException e) when (e.SocketErrorCode == SocketError.WouldBlock)
			{
			}
			catch (SocketException e)
			{
				Close(e.Message);
			}
		}

		void Close(string? fault)
		{
			Fault ??= fault;
			State = PipeState.Closed;
			givenUp?.Cancel();
			socket?.Dispose();
			// The call may have succeeded after the last look.
			if (socket == null)
				connecting?.ContinueWith(static call => call.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
		}

		public void Dispose()
		{
			if (State == PipeState.Open)
				Flush();
			Close(null);
		}
	}
}
