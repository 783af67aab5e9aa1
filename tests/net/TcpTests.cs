/*
 * Sends data both ways over a real local TCP connection, then checks how closing and refusal show
 * in a pipe's state. Nothing here blocks, so Until polls each step.
 */
using System.Diagnostics;
using System.Text;
using Base;

namespace Tests.Net;

public class TcpTests
{
	static void Until(Func<bool> condition)
	{
		for (var watch = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
			Assert.True(watch.Elapsed < ChildProcess.Timeout);
	}

	[Fact]
	public void A_TCP_connection_transfers_data_in_both_directions()
	{
		TcpNetwork network = new();
		var listener = network.Listen("127.0.0.1", 0);
		using var client = network.Connect("localhost", listener.Port);
		client.Write("early"u8);
		IPipe? serverPipe = null;
		// Accept returns null until a connection is there, and ??= keeps the accepted pipe while
		// polling goes on.
		Until(() => client.State == PipeState.Open && (serverPipe ??= listener.Accept()) != null);

		var buffer = new byte[16];
		var length = 0;
		Until(() => (length += serverPipe!.Read(buffer.AsSpan(length))) == 5);
		Assert.Equal("early", Encoding.ASCII.GetString(buffer, 0, length));

		serverPipe!.Write("late"u8);
		serverPipe.Dispose();
		length = 0;
		Until(() => (length += client.Read(buffer.AsSpan(length))) == 4);
		// Data written before the other side closed must still arrive, and only then may the pipe
		// report Closed.
		Until(() => client.Read(buffer) == 0 && client.State == PipeState.Closed);

		listener.Dispose();
		// Nobody listens on this port any more, so the attempt must end as Closed with a Fault.
		using var refusedClient = network.Connect("127.0.0.1", listener.Port);
		Until(() => refusedClient.State == PipeState.Closed);
		Assert.NotNull(refusedClient.Fault);
	}
}
