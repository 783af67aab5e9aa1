using Tests;

namespace Bench;

/// <summary>Measures complete matches without a window. Only the processor time of the game's thread counts.</summary>
static class LogicFrames
{
	const int Matches = 6;

	public static IEnumerable<Row> Run()
	{
		using var game = new GameUnderTest("bench");
		game.Register("Ana");

		// Play two matches first, because the runtime still compiles code and loads content. In a release build, the code is already
		// compiled.
		game.PlayWholeMatch();
		game.PlayWholeMatch();
		Thread.Sleep(1000);
		var before = GC.GetTotalMemory(forceFullCollection: true);
		var (frameTimeInRound, simulationSpeed) = Play(game);
		var grown = GC.GetTotalMemory(forceFullCollection: true) - before;

		return
		[
			Row.AtMost("logic frame during a round", frameTimeInRound, 0.1, "0.000 ms", "mean, with input, updates and coroutines"),
			Row.AtLeast("simulation speed of a match", simulationSpeed, 300, "0 x", $"{Matches} matches with all screens"),
			new("memory growth per match", $"{grown / Matches >> 10} KB", Note: "includes server data and the looks of new opponents"),
		];
	}

	static (double FrameTimeInRound, double SimulationSpeed) Play(GameUnderTest game)
	{
		var frames = Enumerable.Range(0, Matches).SelectMany(_ => game.MeasureFrames(game.PlayWholeMatch)).ToList();
		return (frames.Where(f => f.Phase != RoundPhase.None).Average(f => f.Milliseconds),
			frames.Count * game.FrameTime * 1000 / frames.Sum(f => f.Milliseconds));
	}
}
