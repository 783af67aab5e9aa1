using System.Diagnostics;
using System.Text;
using Base;

namespace Tests.Net;

public class TcpTests
{
	static void Until(Func<bool> holds)
	{
		for (var watch = Stopwatch.StartNew(); !holds(); Thread.Sleep(1))
			Assert.True(watch.Elapsed < ChildProcess.Timeout);
	}

	[Fact]
	public void A_TCP_connection_transfers_data_in_both_directions()
	{
		TcpNetwork network = new();
		var listener = network.Listen("127.0.0.1", 0);
		using var caller = network.Connect("localhost", listener.Port);
		caller.Write("early"u8);
		IPipe? called = null;
		Until(() => caller.State == PipeState.Open && (called ??= listener.Accept()) != null);

		var buffer = new byte[16];
		var length = 0;
		Until(() => (length += called!.Read(buffer.AsSpan(length))) == 5);
		Assert.Equal("early", Encoding.ASCII.GetString(buffer, 0, length));

		called!.Write("late"u8);
		called.Dispose();
		length = 0;
		Until(() => (length += caller.Read(buffer.AsSpan(length))) == 4);
		Until(() => caller.Read(buffer) == 0 && caller.State == PipeState.Closed);

		listener.Dispose();
		using var lost = network.Connect("127.0.0.1", listener.Port);
		Until(() => lost.State == PipeState.Closed);
		Assert.NotNull(lost.Fault);
	}
}
