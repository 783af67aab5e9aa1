/*
 * Plays one match in the built game through GameProcess and turns the recorded frames into rows
 * about memory, slow frames, frame intervals, allocations and garbage collections. Run cuts the
 * recording into the first stay in the hub, the match and its rounds, and the helper methods each
 * make a row or a note from such a list. Some rows carry a limit, while the longest frames are
 * only reported.
 */
using Tests;
using ZT4.Client;

namespace Bench;

/// <summary>Measures the real game in its window: the hub, the first match after the start, and the hub again.</summary>
static class MatchFrames
{
	/// <summary>The duration of two frames at 60 frames per second, in milliseconds.</summary>
	const int LongFrame = 33;

	/// <summary>
	/// As an iterator, this starts the game when the first row is requested, and the temporary
	/// folder lives until the enumeration ends.
	/// </summary>
	public static IEnumerable<Row> Run()
	{
		const int Megabyte = 1 << 20;
		using var program = new GameProcess();
		var report = program.Run(playMatch: true);
		// Stops at the first frame of another view, so the return to the hub after the match is
		// not included.
		var hub = report.Frames.TakeWhile(f => f.View == ViewID.MainView).ToList();
		// Starts with the first frame of the first round. Later frames between rounds stay in,
		// which is why the rounds are filtered out separately below.
		var match = report.Frames.Where(f => f.View != ViewID.MainView && f.View != ViewID.ResultView)
			.SkipWhile(f => f.Phase == RoundPhase.None).ToList();
		var rounds = match.FindAll(f => f.Phase != RoundPhase.None);

		yield return Row.AtMost("memory in the hub", report.HubMemory / Megabyte, 400, "0 MB",
			$"maximum, including the server; {report.SharedLibraries / Megabyte} MB are shared libraries");
		yield return Row.AtMost("private memory in the hub", report.HubPrivateMemory / Megabyte, 230, "0 MB", "maximum, including the server");
		yield return Row.AtMost("memory in the match", report.MatchMemory / Megabyte, 400, "0 MB",
			$"{report.MemoryAfterMatch / Megabyte} MB back in the hub");
		// True holds the slow frames that ended after 60 seconds, false the earlier ones. A lookup
		// gives an empty sequence for a missing key, so both can be read without a check. Only the
		// later ones count against the limit of 0.
		var slow = report.Frames.Where(f => f.Milliseconds > LongFrame).ToLookup(f => f.EndTime > 60);
		yield return Row.AtMost($"frames over {LongFrame} ms after the first minute", slow[true].Count(), 0, "0",
			$"{ByView(slow[true])}; before: {ByView(slow[false])}");
		yield return FrameInterval(hub);
		yield return Allocation("the hub", hub);
		yield return Allocation("a round", rounds);
		yield return Row.AtMost("longest garbage collection in the match", match.Max(f => f.Pause), 5, "0.0 ms",
			$"collections from the first round to the last: {match.Count(f => f.Pause > 0)}");
		yield return LongestFrame("a round", rounds);
		foreach (var view in report.Frames.Where(f => f.Phase == RoundPhase.None).GroupBy(f => f.View))
			yield return LongestFrame(view.Key.Split('/')[^1], view);
	}

	static Row FrameInterval(List<FrameCost> frames)
	{
		// At 16.67 ms per frame, the median may reach 16.83 ms, and an interval counts as late
		// from 25 ms.
		const double Interval = 1000 / 60.0;
		// Pairs each frame with its successor, so n frames give n - 1 intervals.
		var intervals = frames.Zip(frames.Skip(1), static (frame, next) => 1000 * (next.EndTime - frame.EndTime)).ToList();
		return Row.AtMost("time between frames in the hub", intervals.Median(static d => d), 1.01 * Interval, "0.00 ms",
			$"median of {intervals.Count}; {intervals.Count(static d => d > 1.5 * Interval)} were more than half a frame late");
	}

	/// <summary>
	/// Lists the rounded times under the last part of each view's name: frames of 40.2 and 35.1 ms
	/// in "a/b" become "b 40 35". Without frames, the text is "none".
	/// </summary>
	static string ByView(IEnumerable<FrameCost> frames) =>
		string.Join(", ", frames.GroupBy(f => f.View.Split('/')[^1])
			.Select(v => $"{v.Key} {string.Join(' ', v.Select(f => $"{f.Milliseconds:0}"))}")) is { Length: > 0 } all ? all : "none";

	/// <summary>
	/// Most frames must not allocate memory. Frames with special events may, for example for a message, a new text or part of a swipe.
	/// </summary>
	static Row Allocation(string where, List<FrameCost> frames) =>
		Row.AtMost($"median allocation per frame in {where}", frames.Median(f => f.Bytes), 0, "0 bytes",
			$"{frames.Count(f => f.Bytes > 0) * 100 / frames.Count} % of frames allocate (messages, texts, loading); "
			+ $"mean {frames.Average(f => f.Bytes):0} bytes");

	static Row LongestFrame(string where, IEnumerable<FrameCost> frames) =>
		new($"longest frame in {where}", $"{frames.Max(f => f.Milliseconds):0} ms",
			Note: $"time on the main thread; median {frames.Median(f => f.Milliseconds):0.0} ms");
}
