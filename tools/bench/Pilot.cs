/*
 * Plays the game from inside its update loop: after each world update, Frame books the cost of the
 * past frame and, once the current wait is over, advances Fly by one step. Fly waits for the hub,
 * may rest there and play a match, then writes the flight as JSON and quits.
 */
using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using Engine;
using Tests;
using ZT4.Client;

namespace Bench;

/// <summary>Sits inside the real program, plays it by touches and notes what its frames cost. What he does himself is not counted.</summary>
sealed class Pilot
{
	/// <summary>Variables that say whether to play a match, and where the <see cref="Flight"/> is to be left.</summary>
	public const string Plays = "PILOT_PLAYS", Report = "PILOT_REPORT";

	const float NextFrame = 0, Glance = 0.5f;

	readonly Flight flight = new();
	readonly IEnumerator<float> steps;
	FrameCost start;
	float next;

	Pilot(bool plays) => steps = Fly(plays).GetEnumerator();

	public static void Board() => World.LateUpdated += new Pilot(bool.Parse(Environment.GetEnvironmentVariable(Plays)!)).Frame;

	void Frame()
	{
		if (flight.HubAt != 0)
			flight.Frames.Add(FrameCost.Since(start));
		if (Clock.RealNow >= next && steps.MoveNext())
			next = Clock.RealNow + steps.Current;
		// Taken last, so that the work of the step above counts neither for this frame nor for the
		// next.
		start = FrameCost.Total;
	}

	/// <returns>the seconds to wait after each step</returns>
	IEnumerable<float> Fly(bool plays)
	{
		while (ZT4.Application.Instance is not { Initial: true } || ViewManager.Instance.CurrentViewID != ViewID.MainView)
			yield return NextFrame;
		yield return NextFrame;
		(flight.HubAt, flight.HubWork) = (Stopwatch.GetTimestamp(), FrameCost.Total.Milliseconds / 1000);

		if (plays)
			foreach (var wait in RestInHub().Concat(PlayMatch()))
				yield return wait;
		// The report has to be written before the game quits, because RealProgram reads it once
		// the process has ended.
		File.WriteAllText(Environment.GetEnvironmentVariable(Report)!, JsonSerializer.Serialize(flight));
		GameProgram.WantsQuit = true;
	}

	IEnumerable<float> RestInHub()
	{
		// Glances 0.5 s apart add up to 4 s of calm; one that finds the match button untouchable
		// starts the count again.
		for (var calm = 0f; calm < 4; calm += Glance)
		{
			if (Touchable("MatchButton") == null)
			{
				calm = 0;
				TapOnwards();
			}
			flight.HubMemory = Math.Max(flight.HubMemory, Environment.WorkingSet);
			flight.HubPrivate = Math.Max(flight.HubPrivate, Resident("RssAnon:"));
			yield return Glance;
		}
	}

	// Only his first shot goes at the goal, so that the match has a goal of his and is soon over.
	IEnumerable<float> PlayMatch()
	{
		for (; ViewManager.Instance.CurrentViewID == ViewID.MainView; Tap(Touchable("MatchButton")))
			yield return Glance;
		// Each battle gets one swipe: the flag is cleared while none runs or its frame is below
		// 60. Outside shooting mode the swipe starts where it ends, so it is a tap.
		for (var (shots, swiped) = (0, false); ViewManager.Instance.CurrentViewID != ViewID.MainView;)
		{
			flight.MatchMemory = Math.Max(flight.MatchMemory, Environment.WorkingSet);
			if (ViewManager.Instance.CurrentViewID == ViewID.ResultView)
				TapOnwards();
			else if (FrameManager.Instance is not { InBattle: true, FrameId: >= 60 })
				swiped = false;
			else if (!swiped)
			{
				swiped = true;
				var shooting = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;
				var aim = Duel.OnScreen(new(PlayerSteps.GoalLine, shooting && shots++ > 0 ? 600 : 270, 190));
				Swipe(shooting ? Duel.OnScreen(Ball.GetBall()!.GetPosition()) : aim, aim);
			}
			yield return Glance;
		}
		yield return 3;
		flight.LaterMemory = Environment.WorkingSet;
		flight.Libraries = Resident("RssFile:");
	}

	/// <summary>
	/// A line such as "RssAnon: 1234 kB" gives 1234 &lt;&lt; 10 = 1,263,616 bytes. The result is 0
	/// outside Linux or if no line matches.
	/// </summary>
	static long Resident(string kind) => !OperatingSystem.IsLinux() ? 0
		: File.ReadLines("/proc/self/status").Select(l => l.Split((char[])[' ', '\t'], StringSplitOptions.RemoveEmptyEntries)).Where(l => l[0] == kind).Sum(l => long.Parse(l[1]) << 10);

	static Node? Touchable(string name) => ClickTargets.Visible().FirstOrDefault(n => n.Name == name && ClickTargets.CanClick(n));

	static void TapOnwards() => Tap(ViewManager.Instance.TryGetWindow<FingerGuide>() is { Blocks: true } finger
		? finger.Target
		: PlayerSteps.Onwards.Append("ConfirmButton").Select(Touchable).FirstOrDefault(n => n != null));

	static void Tap(Node? node)
	{
		if (node != null)
			Swipe(ClickTargets.Center(node), ClickTargets.Center(node));
	}

	/// <summary>
	/// Pushes the whole gesture at once, with timestamps ahead of the clock: 25 touches, the 13th
	/// halfway at 0.125 s, then the release at 0.25 s, before the next glance is due.
	/// </summary>
	static void Swipe(Vector2 from, Vector2 to)
	{
		const int Steps = 24;
		const double Seconds = 0.25;
		for (var i = 0; i <= Steps; i++)
			Pointer.Push(new(Vector2.Lerp(from, to, (float)i / Steps), true, Clock.RealNow + Seconds * i / Steps));
		Pointer.Push(new(to, false, Clock.RealNow + Seconds));
	}
}
