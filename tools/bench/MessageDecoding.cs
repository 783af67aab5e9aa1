/*
 * Times Coder's decoding of 2000 equal messages against the bare protobuf parser on the same body.
 * Run takes both times in each of 2000 turns, through the local functions Decode and Parse, and
 * reports medians over the turns.
 */
using System.Diagnostics;
using Google.Protobuf;
using Zt4Proto;

namespace Bench;

/// <summary>Compares the decoding of complete network messages with the protobuf parser alone.</summary>
static class MessageDecoding
{
	const int Count = 2000, Turns = 2000;

	public static IEnumerable<Row> Run()
	{
		var message = new SyncMovingCmdMsg
		{
			Direction = SyncMovingCmdMsg.Types.Direction.Right,
			NowKeeperPos = new() { X = 2970, Y = 12 },
			StepCount = 1,
			FrameId = 77
		};
		var body = message.ToByteArray();
		var stream = Enumerable.Repeat(Coder.Encode(message), Count).SelectMany(f => f).ToArray();
		var buffer = new byte[stream.Length];

		// The two are timed back to back, so a slow spell of the machine tends to hit both halves
		// of a pair, and the median keeps single outliers out of the result.
		var turns = Enumerable.Range(0, Turns).Select(_ => (Own: Seconds(Decode), Bare: Seconds(Parse))).ToList();
		// The ratio is taken within each turn, before the median. In the note, 2000 messages in
		// 0.5 ms would be 4.0 million per second.
		yield return new("decoding a message, relative to protobuf alone", $"{turns.Median(t => t.Own / t.Bare):0.00} x",
			Note: $"{Count / turns.Median(t => t.Own) / 1e6:0.0} million per second");

		void Decode()
		{
			stream.CopyTo(buffer, 0);
			int head = 0, end = stream.Length;
			// The count also proves that the whole stream was decoded, as a partial result would
			// look too fast.
			if (Coder.DecodeMessage(buffer, ref head, ref end).Count != Count)
				throw new InvalidOperationException("Some messages were lost.");
		}

		void Parse()
		{
			for (var i = 0; i < Count; i++)
				_ = SyncMovingCmdMsg.Parser.ParseFrom(body);
		}
	}

	static double Seconds(Action action)
	{
		var start = Stopwatch.GetTimestamp();
		action();
		return Stopwatch.GetElapsedTime(start).TotalSeconds;
	}
}
