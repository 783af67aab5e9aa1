using System.Diagnostics;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The main loop: reads input, updates the game, draws a frame and shows it in time with the screen.</summary>
sealed class Loop(Window window, SecondStart second, Onlooker? onlooker) : IDisposable
{
	/// <summary>
	/// On the loading screen, the game is updated every LoadingStep seconds, but only drawn every LoadingPicture seconds, so that it starts
	/// faster. After Loading seconds, it returns to the normal frame rate, because it's probably waiting for the server.
	/// </summary>
	const double LoadingStep = 0.001, LoadingPicture = 0.1, Loading = 3;

	readonly Speaker speaker = new();
	readonly InputReader hand = new();
	readonly FramePacer pace = new();
	readonly Stopwatch watch = Stopwatch.StartNew();
	double last, drawn = -LoadingPicture;
	bool focused = true;

	double Now => watch.Elapsed.TotalSeconds;

	bool Loads => last < Loading && GameProgram.Failure == null && ViewManager.Instance is { CurrentViewID: ViewID.LoadView, windowsCount: 0 };

	/// <summary>Runs the main loop until the player closes the game.</summary>
	/// <param name="meanwhile">A task that also ends the loop when it completes</param>
	public void Run(Task? meanwhile = null)
	{
		MouseWatch.FrameWhileHeld = () =>
		{
			Move();
			window.DrawWithoutInput();
		};
		while (!hand.WantsToClose && !GameProgram.WantsQuit && meanwhile is not { IsCompleted: true })
		{
			hand.Read();
			Move();
			if (Keys.WasPressed("F11"))
				Device.Shell.FullScreen = !Device.Shell.FullScreen;
			if (Loads && last - drawn < LoadingPicture && !window.View.Rehearses)
			{
				window.DrawOffscreen();
				WaitUntil(last + LoadingStep);
				continue;
			}
			drawn = last;
			window.Render(onlooker?.Listen());
			if (!Loads)
				WaitUntil(pace.NextFrame);
			window.Show();
			hand.ForwardInput();
			// Turn off VSync when the window isn't focused: some systems delay each frame of a hidden window by up to a second.
			pace.FrameShown(Now, window.UpdateVSync(focused && !Loads));
			second.Answer();
			onlooker?.Answer();
		}
	}

	void WaitUntil(double due)
	{
		const double Nap = 0.001;
		for (hand.Read(); due - Now is > 0 and var rest; hand.Read())
			if (rest > Nap)
				Thread.Sleep(1);
			else
				WaitTime(rest);
	}

	void Move()
	{
		var now = Now;
		var seconds = (float)(now - last);
		last = now;
		Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
		if (IsWindowFocused() != focused)
			World.Focus(focused = !focused);
		GameProgram.Frame(seconds);
	}

	public void Dispose() => speaker.Dispose();
}
