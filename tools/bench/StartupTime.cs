/*
 * Times two kinds of child process, the game and a bare window, in alternating turns. Each reports
 * the timestamp at which its picture was shown, and Seconds subtracts the moment just before the
 * launch.
 */
using System.Diagnostics;
using Raylib_cs;

namespace Bench;

/// <summary>
/// Measures the time from the start of the game to the first frame of the hub, compared to a program that only opens an empty window.
/// </summary>
static class StartupTime
{
	public const string BareWindow = "--bare-window";

	const int Turns = 5;

	public static IEnumerable<Row> Run()
	{
		using var program = new GameProcess();
		List<double> threadTimes = [];
		// ToList runs the launches here, which also fills threadTimes as a side effect; the median
		// below needs it filled.
		var turns = Enumerable.Range(0, Turns)
			.Select(_ => (Own: Seconds(() => StartGame(program, threadTimes)), Bare: Seconds(StartBareWindow))).ToList();
		yield return Row.AtMost("start of the game until the hub", turns.Median(t => t.Own), 1.6, "0.00 s",
			$"median of {Turns}; main thread busy for {threadTimes.Median(w => w):0.00} s");
		yield return new("    relative to opening an empty window", $"{turns.Median(t => t.Own / t.Bare):0.0} x",
			Note: $"{turns.Median(t => t.Bare):0.00} s");
	}

	static long StartGame(GameProcess program, List<double> threadTimes)
	{
		var report = program.Run(playMatch: false);
		threadTimes.Add(report.ThreadTimeUntilHub);
		return report.HubShownAt;
	}

	/// <summary>
	/// Arguments are evaluated from left to right, so the start is taken before untilShown launches
	/// anything.
	/// </summary>
	static double Seconds(Func<long> untilShown) => Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), untilShown()).TotalSeconds;

	static long StartBareWindow()
	{
		using var bare = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, BareWindow) { RedirectStandardOutput = true })!;
		// ReadToEnd waits until the child closes its output, but closing the window isn't counted,
		// as the timestamp was taken earlier.
		return long.Parse(bare.StandardOutput.ReadToEnd());
	}

	public static void ShowBareWindow()
	{
		// Raylib logs to standard output, where the parent expects a single number to parse.
		Raylib.SetTraceLogLevel(TraceLogLevel.None);
		Raylib.InitWindow(1280, 720, "");
		Raylib.BeginDrawing();
		Raylib.ClearBackground(Color.Black);
		Raylib.EndDrawing();
		Console.WriteLine(Stopwatch.GetTimestamp());
		Raylib.CloseWindow();
	}
}
