using System.Diagnostics;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The main loop: reads input, updates the game, draws a frame and shows it at the right time.</summary>
sealed class Loop(Window window, SingleInstance singleInstance, WindowReporter? reporter) : IDisposable
{
	/// <summary>
	/// While the loading screen is visible, frames are drawn less often, so that the game starts faster. After a few seconds, they are drawn
	/// at the normal rate again, because the game is then probably only waiting for the server. All times are in seconds.
	/// </summary>
	const double LoadingStepTime = 0.001, LoadingFrameTime = 0.1, MaxLoadingTime = 3;

	readonly Speaker speaker = new();
	readonly InputReader input = new();
	readonly FramePacer pacer = new();
	readonly Stopwatch stopwatch = Stopwatch.StartNew();
	double lastUpdate, lastDraw = -LoadingFrameTime;
	bool isFocused = true;

	double Now => stopwatch.Elapsed.TotalSeconds;

	bool IsLoading =>
		lastUpdate < MaxLoadingTime && GameProgram.Failure == null
		&& ViewManager.Instance is { CurrentViewID: ViewID.LoadView, windowsCount: 0 };

	/// <summary>Runs the main loop until the player closes the game.</summary>
	/// <param name="until">A task that ends the loop when it completes, or null</param>
	public void Run(Task? until = null)
	{
		MouseWatch.FrameWhileBlocked = () =>
		{
			UpdateGame();
			window.DrawWithoutInput();
		};
		while (!input.WantsToClose && !GameProgram.WantsQuit && until is not { IsCompleted: true })
		{
			input.PollInput();
			UpdateGame();
			if (Keys.WasPressed("F11"))
				Device.Shell.FullScreen = !Device.Shell.FullScreen;
			if (IsLoading && lastUpdate - lastDraw < LoadingFrameTime && !window.Renderer.IsWarmUpDue)
			{
				window.DrawOffscreen();
				WaitUntil(lastUpdate + LoadingStepTime);
				continue;
			}
			lastDraw = lastUpdate;
			window.Render(reporter?.ReadRequest());
			if (!IsLoading)
				WaitUntil(pacer.NextFrame);
			window.Show();
			input.ForwardInput();
			// Turn off VSync while the window isn't focused. With VSync, some
			// systems delay each frame of a hidden window by up to a second.
			pacer.FrameShown(Now, window.UpdateVSync(isFocused && !IsLoading));
			singleInstance.CheckForRequest();
			reporter?.Respond();
		}
	}

	void WaitUntil(double due)
	{
		const double MinSleep = 0.001;
		for (input.PollInput(); due - Now is > 0 and var remaining; input.PollInput())
			if (remaining > MinSleep)
				Thread.Sleep(1);
			else
				WaitTime(remaining);
	}

	void UpdateGame()
	{
		var now = Now;
		var seconds = (float)(now - lastUpdate);
		lastUpdate = now;
		Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
		// Some window managers minimise a window without reporting that it loses the focus.
		if ((IsWindowFocused() && !IsWindowMinimized()) != isFocused)
			World.Focus(isFocused = !isFocused);
		GameProgram.Frame(seconds);
	}

	public void Dispose() => speaker.Dispose();
}
