/*
 * Drives a running game from inside, by way of the world's frame event. Start subscribes one
 * instance to World.LateUpdated. From then on, Frame records what the last frame cost and, when
 * the current wait is over, resumes an iterator whose yielded values are waiting times in seconds.
 * The iterator waits for the hub, plays a match on request, writes the report as JSON and asks the
 * game to quit. Both environment variables have to be set, PlayVariable to a text that bool.Parse
 * accepts.
 */
using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using Engine;
using Tests;
using ZT4.Client;

namespace Bench;

/// <summary>
/// Runs inside the real game, plays a match with simulated mouse input and measures every frame. Its own work isn't included.
/// </summary>
sealed class AutoPlayer
{
	/// <summary>
	/// The environment variables that tell the game whether to play a match, and where to save the <see cref="PerformanceReport"/>.
	/// </summary>
	public const string PlayVariable = "BENCH_PLAY_MATCH", ReportVariable = "BENCH_REPORT";

	const float NextFrame = 0, CheckInterval = 0.5f;

	readonly PerformanceReport report = new();
	readonly IEnumerator<float> steps;
	FrameCost start;
	float nextStepTime;

	AutoPlayer(bool playMatch) => steps = Play(playMatch).GetEnumerator();

	public static void Start() => World.LateUpdated += new AutoPlayer(bool.Parse(Environment.GetEnvironmentVariable(PlayVariable)!)).Frame;

	void Frame()
	{
		// HubShownAt is set by a step further down in this method, so start already holds a value
		// when the first frame is recorded.
		if (report.HubShownAt != 0)
			report.Frames.Add(FrameCost.Since(start));
		if (Clock.RealNow >= nextStepTime && steps.MoveNext())
			nextStepTime = Clock.RealNow + steps.Current;
		// Taken after the step, which keeps the step's cost out of the next difference.
		start = FrameCost.Total;
	}

	/// <returns>How long to wait after each step, in seconds</returns>
	IEnumerable<float> Play(bool playMatch)
	{
		while (ZT4.Application.Instance is not { Initial: true } || ViewManager.Instance.CurrentViewID != ViewID.MainView)
			yield return NextFrame;
		yield return NextFrame;
		(report.HubShownAt, report.ThreadTimeUntilHub) = (Stopwatch.GetTimestamp(), FrameCost.Total.Milliseconds / 1000);

		if (playMatch)
			foreach (var wait in WaitInHub().Concat(PlayMatch()))
				yield return wait;
		File.WriteAllText(Environment.GetEnvironmentVariable(ReportVariable)!, JsonSerializer.Serialize(report));
		GameProgram.WantsQuit = true;
	}

	IEnumerable<float> WaitInHub()
	{
		// A check without the match button sets idle back to 0, so the loop ends 4 seconds after
		// the last such check.
		for (var idle = 0f; idle < 4; idle += CheckInterval)
		{
			if (FindClickable("MatchButton") == null)
			{
				idle = 0;
				TapNextButton();
			}
			report.HubMemory = Math.Max(report.HubMemory, Environment.WorkingSet);
			report.HubPrivateMemory = Math.Max(report.HubPrivateMemory, ResidentMemory("RssAnon:"));
			yield return CheckInterval;
		}
	}

	// Only the first shot is aimed at the goal. This ends the match quickly, but the player can still score.
	IEnumerable<float> PlayMatch()
	{
		for (; ViewManager.Instance.CurrentViewID == ViewID.MainView; Tap(FindClickable("MatchButton")))
			yield return CheckInterval;
		// swiped allows one swipe per turn. It is cleared while no battle runs or FrameId is below
		// 60.
		for (var (shots, swiped) = (0, false); ViewManager.Instance.CurrentViewID != ViewID.MainView;)
		{
			report.MatchMemory = Math.Max(report.MatchMemory, Environment.WorkingSet);
			if (ViewManager.Instance.CurrentViewID == ViewID.ResultView)
				TapNextButton();
			else if (FrameManager.Instance is not { InBattle: true, FrameId: >= 60 })
				swiped = false;
			else if (!swiped)
			{
				swiped = true;
				var shooting = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;
				// The && counts shots only when shooting: the first compares 0 > 0 and aims at
				// 270, later ones at 600.
				var aim = MatchUnderTest.OnScreen(new(PlayerSteps.GoalLine, shooting && shots++ > 0 ? 600 : 270, 190));
				Swipe(shooting ? MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition()) : aim, aim);
			}
			yield return CheckInterval;
		}
		yield return 3;
		report.MemoryAfterMatch = Environment.WorkingSet;
		report.SharedLibraries = ResidentMemory("RssFile:");
	}

	/// <summary>
	/// A line such as "RssAnon: 2048 kB" counts as 2048 &lt;&lt; 10 = 2097152 bytes. Without a
	/// matching line, the sum is 0.
	/// </summary>
	static long ResidentMemory(string kind) => !OperatingSystem.IsLinux() ? 0
		: File.ReadLines("/proc/self/status")
			.Select(l => l.Split((char[])[' ', '\t'], StringSplitOptions.RemoveEmptyEntries)).Where(l => l[0] == kind)
			.Sum(l => long.Parse(l[1]) << 10);

	static Node? FindClickable(string name) => ClickTargets.Visible().FirstOrDefault(n => n.Name == name && ClickTargets.CanClick(n));

	static void TapNextButton() => Tap(ViewManager.Instance.TryGetWindow<FingerGuide>() is { BlocksClicks: true } finger
		? finger.Target
		: PlayerSteps.ContinueButtons.Append("ConfirmButton").Select(FindClickable).FirstOrDefault(n => n != null));

	static void Tap(Node? node)
	{
		if (node != null)
			Swipe(ClickTargets.Center(node), ClickTargets.Center(node));
	}

	static void Swipe(Vector2 from, Vector2 to)
	{
		const int Steps = 24;
		const double Seconds = 0.25;
		// All 25 samples are pushed at once with times up to 0.25 seconds ahead. Sample 12 lies
		// halfway, at 0.125 seconds.
		for (var i = 0; i <= Steps; i++)
			Pointer.Push(new(Vector2.Lerp(from, to, (float)i / Steps), true, Clock.RealNow + Seconds * i / Steps));
		Pointer.Push(new(to, false, Clock.RealNow + Seconds));
	}
}
