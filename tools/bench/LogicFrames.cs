using Tests;

namespace Bench;

/// <summary>Whole matches without a window, one logic frame in each frame, in the game thread's own time.</summary>
static class LogicFrames
{
	const int Matches = 6;

	public static IEnumerable<Row> Run()
	{
		using var game = new GameUnderTest("bench");
		game.Register("Ana");

		// The first matches load what all of them need, and the runtime compiles it. "./play" does that beforehand.
		game.PlayWholeMatch();
		game.PlayWholeMatch();
		Thread.Sleep(1000);
		var before = GC.GetTotalMemory(forceFullCollection: true);
		var (inRound, pace) = Play(game);
		var grown = GC.GetTotalMemory(forceFullCollection: true) - before;

		return
		[
			Row.AtMost("a logic frame of a round", inRound, 0.1, "0.000 ms", "mean, with the frame's input, updates and routines"),
			Row.AtLeast("a whole match against real time", pace, 300, "0 x", $"{Matches} matches with all their screens"),
			new("collected memory that a match leaves", $"{grown / Matches >> 10} KB", Note: "with what the server keeps, and new opponents' looks"),
		];
	}

	static (double InRound, double Pace) Play(GameUnderTest game)
	{
		var frames = Enumerable.Range(0, Matches).SelectMany(_ => game.Measure(game.PlayWholeMatch)).ToList();
		return (frames.Where(f => f.Part != RoundPhase.None).Average(f => f.Milliseconds), frames.Count * game.FrameTime * 1000 / frames.Sum(f => f.Milliseconds));
	}
}
