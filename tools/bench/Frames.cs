/*
 * Compares how fast Coder decodes a stream of 2000 equal movement messages with how fast the
 * protobuf parser reads the same body 2000 times. Run builds the data, and Measure turns each of
 * the two actions into messages per second.
 */
using System.Diagnostics;
using Google.Protobuf;
using Zt4Proto;

namespace Bench;

/// <summary>How much slower whole frames are than the bare message parser.</summary>
static class Frames
{
	const int Count = 2000, Rounds = 300;

	public static IEnumerable<Row> Run()
	{
		var message = new SyncMovingCmdMsg { Direction = SyncMovingCmdMsg.Types.Direction.Right, NowKeeperPos = new() { X = 2970, Y = 12 }, StepCount = 1, FrameId = 77 };
		var body = message.ToByteArray();
		var stream = Enumerable.Repeat(Coder.Encode(message), Count).SelectMany(f => f).ToArray();
		var buffer = new byte[stream.Length];

		var frames = Measure(() =>
		{
			// Every round decodes a fresh copy, so nothing done to the buffer carries over. The
			// copying counts as decoding time.
			stream.CopyTo(buffer, 0);
			int head = 0, end = stream.Length;
			if (Coder.decodeMessage(buffer, ref head, ref end).Count != Count)
				throw new InvalidOperationException("lost frames");
		});
		var bare = Measure(() =>
		{
			for (var i = 0; i < Count; i++)
				_ = SyncMovingCmdMsg.Parser.ParseFrom(body);
		});
		// Both values are rates, so 6 million bare against 3 million framed gives 2.00 x.
		yield return new("decoding a frame against the bare parser", $"{bare / frames:0.00} x", Note: $"{frames / 1e6:0.0} million a second");
	}

	static double Measure(Action action)
	{
		for (var i = 0; i < Rounds / 3; i++)
			action();
		var watch = Stopwatch.StartNew();
		for (var i = 0; i < Rounds; i++)
			action();
		return Count * Rounds / watch.Elapsed.TotalSeconds;
	}
}
