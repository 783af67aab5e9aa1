/*
 * Steers the game through the hub, a page and a match, and yields one row per scene. For each
 * scene, Compare warms the game up, captures one image from each renderer, then times both in
 * alternating turns. Run is a lazy iterator, so a scene is reached and measured when the caller
 * asks for its row, and the order of taps and waits matters.
 */
using System.Diagnostics;
using System.Numerics;
using Desktop;
using Engine;
using Raylib_cs;
using Tests;
using ZT4.Client;
using Camera = Engine.Camera;

namespace Bench;

/// <summary>Compares complete frames of the game, including its logic, with a minimal renderer that draws the same scene.</summary>
static class StadiumFrames
{
	const int Turns = 41, FramesInTurn = 6;

	public static IEnumerable<Row> Run()
	{
		using var game = new GameUnderTest("bench");
		using var window = new Window(1280, 720);
		game.Register("Ana");
		MeshPainter painter = new(window.Renderer.Gpu);
		yield return Compare("hub", game, window, painter, moving: false);
		game.Tap("PowerButton");
		game.Wait(1);
		yield return Compare("page beside the player", game, window, painter, moving: false);
		game.Tap("BackButton");
		game.Wait(1);

		game.Tap("MatchButton");
		game.Until(() => FrameManager.Instance.InBattle && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING && game.Shows("GameView7"),
			"the local player's turn to shoot");
		game.Wait(2);
		yield return Compare("match, still camera", game, window, painter, moving: false);
		yield return Compare("match, moving camera", game, window, painter, moving: true);
	}

	static Row Compare(string what, GameUnderTest game, Window window, MeshPainter painter, bool moving)
	{
		var camera = World.All<Camera>().Where(c => c is { Active: true, Target: null }).MinBy(c => c.Depth)!;
		var (frameTime, sway) = (game.FrameTime, Vector3.UnitX * 0.002f);
		// Fixes the time step while measuring; the previous value is put back before returning,
		// because Run goes on with the same game.
		game.FrameTime = 1 / 60f;
		for (var i = 0; i < Turns; i++)
			GameFrame();
		MinimalRenderer minimal = new(painter, camera);
		// Neither capture calls game.Frame, so the logic stands still between the two images. A
		// pixel whose largest byte difference is 32 still counts as similar, one with 33 does not.
		var similarity = GetSimilarity(CapturePixels(window.Renderer.Draw), CapturePixels(minimal.Draw));
		// Each pair is timed back to back, so a slow phase of the computer tends to hit both
		// sides. The row takes the median of the ratios: 6 ms against 5 ms gives 1.2.
		var turns = Enumerable.Range(0, Turns).Select(_ => (Own: Time(GameFrame), Bare: Time(MinimalFrame))).ToList();
		game.FrameTime = frameTime;
		return Row.AtMost($"{what}, relative to a minimal renderer",
			turns.Median(t => t.Own.Milliseconds / t.Bare.Milliseconds), 1.3, "0.00 x",
			$"{turns.Median(t => t.Own.Milliseconds):0.0} ms against {turns.Median(t => t.Bare.Milliseconds):0.0} ms; "
			+ $"processor time {turns.Median(t => t.Own.CpuMilliseconds / t.Bare.CpuMilliseconds):0.00} x; "
			+ $"{minimal.Triangles} triangles without the crowd, {similarity:0%} of the pixels are similar");

		// The sign flips before the addition: the first call adds -0.002, the next +0.002, so the
		// camera alternates between two positions and never drifts away.
		void Sway() => camera.Node.Parent!.LocalPosition += moving ? sway = -sway : default;

		void GameFrame()
		{
			game.Frame();
			Sway();
			window.Draw();
		}

		void MinimalFrame()
		{
			Sway();
			minimal.Draw();
			Raylib.EndDrawing();
		}
	}

	/// <summary>Returns the duration of a frame and the processor time of all threads, in milliseconds.</summary>
	static (double Milliseconds, double CpuMilliseconds) Time(Action frame)
	{
		var (start, cpuTime) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime);
		for (var i = 0; i < FramesInTurn; i++)
			frame();
		return (Stopwatch.GetElapsedTime(start).TotalMilliseconds / FramesInTurn,
			(Environment.CpuUsage.TotalTime - cpuTime).TotalMilliseconds / FramesInTurn);
	}

	static unsafe byte[] CapturePixels(Action draw)
	{
		draw();
		// Raylib batches draw calls, so they are flushed before the screen is read. Reading comes
		// before EndDrawing, which swaps the buffers.
		Rlgl.DrawRenderBatchActive();
		var image = Raylib.LoadImageFromScreen();
		Raylib.EndDrawing();
		// Copies the four bytes per pixel, because UnloadImage frees the native memory.
		var pixels = new Span<byte>(image.Data, image.Width * image.Height * 4).ToArray();
		Raylib.UnloadImage(image);
		return pixels;
	}

	/// <summary>
	/// Returns the fraction of pixels that are similar in two images. This shows whether both renderers draw the same scene.
	/// </summary>
	static double GetSimilarity(byte[] first, byte[] second) =>
		first.Zip(second, (a, b) => Math.Abs(a - b)).Chunk(4).Average(pixel => pixel.Max() <= 32 ? 1 : 0);
}
