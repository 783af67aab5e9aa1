using System.Diagnostics;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Frame after frame: read the hand, move the game, draw it.</summary>
sealed class Loop(Window window, SecondStart second, Onlooker? onlooker) : IDisposable
{
	const double FrameTime = 1 / 60.0;

	/// <summary>
	/// While only the loading bar shows, the game's next step matters more than the next picture: it takes them as fast as it can, and few
	/// are drawn. Who waits longer than this, for a server that is far away or does not answer, sees it move as ever.
	/// </summary>
	const double LoadingStep = 0.001, LoadingPicture = 0.1, Loading = 3;

	readonly Speaker speaker = new();
	readonly Hand hand = new();
	readonly Stopwatch watch = Stopwatch.StartNew();
	double last, drawn = -LoadingPicture;
	bool focused = true;

	bool Loads => last < Loading && GameProgram.Failure == null && ViewManager.Instance is { CurrentViewID: ViewID.LoadView, windowsCount: 0 };

	/// <param name="meanwhile">ends it too, once it is done</param>
	public void Run(Task? meanwhile = null)
	{
		MouseWatch.WhileHeld = () =>
		{
			Move();
			window.DrawUnasked();
		};
		while (!hand.WantsToClose && !GameProgram.WantsQuit && meanwhile is not { IsCompleted: true })
		{
			for (hand.Read(); watch.Elapsed.TotalSeconds - last < (Loads ? LoadingStep : FrameTime); hand.Read())
				Thread.Sleep(1);
			Move();
			if (Keys.Went("F11"))
				Device.Shell.FullScreen = !Device.Shell.FullScreen;
			hand.Read();
			if (Loads && last - drawn < LoadingPicture && !window.View.Rehearses)
			{
				window.DrawUnseen();
				continue;
			}
			drawn = last;
			window.Draw(onlooker?.Listen());
			hand.Take();
			second.Answer();
			onlooker?.Answer();
		}
	}

	void Move()
	{
		var now = watch.Elapsed.TotalSeconds;
		var seconds = (float)(now - last);
		last = now;
		Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
		if (IsWindowFocused() != focused)
			World.Focus(focused = !focused);
		GameProgram.Frame(seconds);
	}

	public void Dispose() => speaker.Dispose();
}
