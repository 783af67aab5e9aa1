using System.Diagnostics;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The main loop: reads input, updates the game, draws a frame and shows it at the right time.</summary>
sealed class Loop(Window window, SingleInstance singleInstance, WindowReporter? onlooker) : IDisposable
{
	/// <summary>
	/// While the loading screen is visible, frames are drawn less often, so that the game starts faster. After a few seconds, they are drawn
	/// at the normal rate again, because the game is then probably only waiting for the server. All times are in seconds.
	/// </summary>
	const double LoadingStepTime = 0.001, LoadingFrameTime = 0.1, MaxLoadingTime = 3;

	readonly Speaker speaker = new();
	readonly InputReader input = new();
	readonly FramePacer pacer = new();
	readonly Stopwatch watch = Stopwatch.StartNew();
	double last, drawn = -LoadingFrameTime;
	bool focused = true;

	double Now => watch.Elapsed.TotalSeconds;

	bool IsLoading =>
		last < MaxLoadingTime && GameProgram.Failure == null && ViewManager.Instance is { CurrentViewID: ViewID.LoadView, windowsCount: 0 };

	/// <summary>Runs the main loop until the player closes the game.</summary>
	/// <param name="until">A task that ends the loop when it completes, or null</param>
	public void Run(Task? until = null)
	{
		MouseWatch.FrameWhileHeld = () =>
		{
			UpdateGame();
			window.DrawWithoutInput();
		};
		while (!input.WantsToClose && !GameProgram.WantsQuit && until is not { IsCompleted: true })
		{
			input.Read();
			UpdateGame();
			if (Keys.WasPressed("F11"))
				Device.Shell.FullScreen = !Device.Shell.FullScreen;
			if (IsLoading && last - drawn < LoadingFrameTime && !window.Renderer.Rehearses)
			{
				window.DrawOffscreen();
				WaitUntil(last + LoadingStepTime);
				continue;
			}
			drawn = last;
			window.Render(onlooker?.ReadRequest());
			if (!IsLoading)
				WaitUntil(pacer.NextFrame);
			window.Show();
			input.ForwardInput();
			// Turn off VSync while the window isn't focused. With VSync, some
			// systems delay each frame of a hidden window by up to a second.
			pacer.FrameShown(Now, window.UpdateVSync(focused && !IsLoading));
			singleInstance.Answer();
			onlooker?.Respond();
		}
	}

	void WaitUntil(double due)
	{
		const double Nap = 0.001;
		for (input.Read(); due - Now is > 0 and var rest; input.Read())
			if (rest > Nap)
				Thread.Sleep(1);
			else
				WaitTime(rest);
	}

	void UpdateGame()
	{
		var now = Now;
		var seconds = (float)(now - last);
		last = now;
		Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
		// Some window managers minimise a window without reporting that it loses the focus.
		if ((IsWindowFocused() && !IsWindowMinimized()) != focused)
			World.Focus(focused = !focused);
		GameProgram.Frame(seconds);
	}

	public void Dispose() => speaker.Dispose();
}
