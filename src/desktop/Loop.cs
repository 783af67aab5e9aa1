using System.Diagnostics;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Frame after frame: read the hand, move the game, draw it, and show that when the screen's time has come.</summary>
sealed class Loop(Window window, SecondStart second, Onlooker? onlooker) : IDisposable
{
	/// <summary>
	/// While only the loading bar shows, the game's next step matters more than the next picture: it takes them as fast as it can, and few
	/// are drawn. Who waits longer than this, for a server that is far away or does not answer, sees it move as ever.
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

	/// <param name="meanwhile">ends it too, once it is done</param>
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
			// Who plays has the window before him. One that is hidden is held up for a second at each picture by some systems.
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
