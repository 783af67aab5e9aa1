/*
 * Measures what a frame costs in a real window, once in the hub and once in a running match, and
 * prints game logic and drawing separately. Run brings the game to each place and lets it settle,
 * then Measure drives the game and the window by hand, one frame of each in turn.
 */
using System.Diagnostics;
using Desktop;
using Engine;
using Tests;
using ZT4.Client;

namespace Bench;

/// <summary>Plays the game in a real window and looks at what its frames cost.</summary>
static class Drawing
{
	public static void Run()
	{
		using var game = new GameUnderTest("bench");
		using var window = new Window(1280, 720);
		game.Register("Ana");
		game.Wait(3);
		Measure("hub", game, window);
		game.Tap("MatchButton");
		game.Until(() => game.Shows("GameView7"), "the match");
		game.Wait(1);
		Measure("match", game, window);
	}

	static void Measure(string name, GameUnderTest game, Window window)
	{
		const int Frames = 200;
		// Thirty frames run unmeasured first, so that compiling and loading on first use weigh
		// less on the means.
		for (var i = 0; i < 30; i++)
		{
			game.Frame();
			window.Draw();
		}
		double logic = 0, drawing = 0;
		long made = 0, madeDrawing = 0;
		for (var i = 0; i < Frames; i++)
		{
			game.Prepare();
			// Both counters start together. The allocations are those of this thread only.
			var (from, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
			GameProgram.Frame(game.FrameTime);
			logic += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
			made += GC.GetAllocatedBytesForCurrentThread() - from;
			(from, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
			window.Draw();
			drawing += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
			madeDrawing += GC.GetAllocatedBytesForCurrentThread() - from;
		}
		Console.WriteLine($"{name,-8} game {logic / Frames:0.00} ms {made / Frames} bytes, drawing {drawing / Frames:0.00} ms {madeDrawing / Frames} bytes, {GC.GetTotalMemory(false) >> 20} MB managed, {Environment.WorkingSet >> 20} MB");
	}
}
