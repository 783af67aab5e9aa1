using System.Diagnostics;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Frame after frame: read the hand, move the game, draw it.</summary>
sealed class Loop(Window window, SecondStart second, Onlooker? onlooker) : IDisposable
{
	const double FrameTime = 1 / 60.0;

	readonly Speaker speaker = new();
	readonly Hand hand = new();
	readonly Stopwatch watch = Stopwatch.StartNew();
	double last;
	bool focused = true;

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
			for (hand.Read(); watch.Elapsed.TotalSeconds - last < FrameTime; hand.Read())
				Thread.Sleep(1);
			Move();
			if (Keys.Went("F11"))
				Device.Shell.FullScreen = !Device.Shell.FullScreen;
			hand.Read();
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
