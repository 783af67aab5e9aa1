/*
 * Prints the average time and memory use of single parts of the match simulation, from the ball
 * and the keeper to a whole frame. It has no assertions, so it only fails if a step throws an
 * exception. The measurements share one pitch and run in sequence, so each one starts from the
 * state that the previous one left.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using ZT4.Client;
using Zt4Proto;
using Xunit.Abstractions;

namespace Tests;

public class ProbeTests(ITestOutputHelper output)
{
	[Fact]
	public void Cost()
	{
		using var pitch = new Pitch();
		void Measure(string what, Action act, int n = 2000)
		{
			// Run the action before measuring, so that JIT compilation and first-time
			// initialisation don't distort the average.
			for (var i = 0; i < 200; i++) act();
			var bytes = GC.GetAllocatedBytesForCurrentThread(); var t = Stopwatch.GetTimestamp();
			for (var i = 0; i < n; i++) act();
			// The bytes are divided as integers, so 1999 bytes in 2000 calls are printed as 0.
			output.WriteLine($"{what}: {Stopwatch.GetElapsedTime(t).TotalMicroseconds / n:0.0} us, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / n} bytes");
		}
		pitch.StartRound();
		for (var i = 0; i < 5; i++) pitch.Step();
		Measure("animation manager", AnimationManager.Instance.OnFixedUpdate);
		Measure("keeper boxes", () => pitch.Opponent.GetAllBoxColliders());
		Measure("keeper step", () => { pitch.Opponent.OnFixedUpdate(); pitch.Opponent.StateMachine.OnFixedUpdate(); });
		Measure("bounding volume", () => pitch.Opponent.GetBoundingVolume());
		Measure("goal polygons", () => Goal.GetGoal()!.GetAllPolygonColliders());
		Measure("config", () => Player.GetShooterConfig<float>("BallGravity"));
		// Every call puts the ball back first. Otherwise it would fly on from call to call and
		// leave the region to be measured.
		Measure("ball far", () => { pitch.Ball.ResetBallState(); pitch.Ball.m_initSpeed = new() { Speed = 1, Direction = { 1.5f, 0, 0.3f } }; pitch.Ball.Shoot(); pitch.Ball.OnFixedUpdate(); });
		Measure("ball far without shoot", () => { pitch.Ball.SetPosition(1900, 0, 100); pitch.Ball.Speed = new(1.5f, 0, 0.3f); pitch.Ball.OnFixedUpdate(); });
		Measure("ball near keeper", () => { pitch.Ball.SetPosition(2900, 250, 100); pitch.Ball.Speed = new(0.5f, 0, 0.3f); pitch.Ball.OnFixedUpdate(); });
		Measure("whole frame", FrameManager.Instance.OnFixUpdate);
		Measure("net", () => Goal.GetGoal()!.Net!.Get<GoalNet>()!.Simulate(new(0, 1, 2.7f), true));
	}
}
