using System.Diagnostics;
using Common;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Frame after frame: read the hand, move the game, draw it.</summary>
/// <param name="pictures">F10 leaves a picture of the window here, and a list of what is on it; null for nowhere</param>
sealed class Loop(Window window, string? pictures) : IDisposable
{
	const double FrameTime = 1 / 60.0;

	readonly Speaker speaker = new();
	readonly Hand hand = new();
	int picture;
	bool focused = true;

	public void Run()
	{
		var watch = Stopwatch.StartNew();
		var last = 0.0;
		while (!WindowShouldClose() && !GameProgram.WantsQuit)
		{
			double now;
			for (hand.Read(); (now = watch.Elapsed.TotalSeconds) - last < FrameTime; hand.Read())
				Thread.Sleep(1);
			var seconds = (float)(now - last);
			last = now;
			Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
			if (IsWindowFocused() != focused)
				World.Focus(focused = !focused);
			GameProgram.Frame(seconds);
			if (Keys.Went("F11"))
				ToggleBorderlessWindowed();
			hand.Read();
			if (pictures != null && Keys.Went("F10"))
				TakePicture(Path.Combine(pictures, $"{++picture:000}.png"));
			else
				window.Draw();
			hand.Take();
		}
	}

	void TakePicture(string file)
	{
		window.Draw(file);
		File.WriteAllLines(Path.ChangeExtension(file, ".txt"), Canvas.Main is { } canvas ? Widgets(canvas.Node, canvas) : []);
		Log.Info($"Picture: {file}");
	}

	/// <summary>What is on the screen and where its middle is, in pixels from the upper left: path, x, y.</summary>
	static IEnumerable<string> Widgets(Node node, Canvas canvas)
	{
		foreach (var child in node.Children)
		{
			if (!child.Active || child.Rect is not { } rect)
				continue;
			var corners = rect.WorldCorners();
			var middle = canvas.WorldToScreen((corners[0] + corners[2]) / 2);
			if (child.Components.Count > 1)
				yield return $"{child.Path}\t{middle.X:0}\t{Engine.Screen.Height - middle.Y:0}";
			foreach (var line in Widgets(child, canvas))
				yield return line;
		}
	}

	public void Dispose()
	{
		hand.Dispose();
		speaker.Dispose();
	}
}
