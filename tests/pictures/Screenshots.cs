using System.Collections.Concurrent;
using System.Runtime.Loader;
using Desktop;
using Engine;
using Raylib_cs;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Where the tests' pictures are made. Usually only the canvas is painted, which needs no window; under "./test pictures"
/// the program's own window draws all of it.
/// </summary>
static class Screenshots
{
	/// <summary>The size of the window's pictures; null without a window. Further copies of the game in one process get none.</summary>
	static readonly int[]? size = AssemblyLoadContext.GetLoadContext(typeof(Screenshots).Assembly) == AssemblyLoadContext.Default
		? Environment.GetEnvironmentVariable("PICTURES")?.Split('x').Select(int.Parse).ToArray()
		: null;

	// Tests come on many threads, but a window belongs to one.
	static readonly Lazy<BlockingCollection<Task>> painter = new(StartPainter);
	static Window? window;

	/// <summary>All pictures are drawn by the window.</summary>
	public static bool HasWindow => size != null;

	public static string Folder => Path.GetFullPath(Path.Combine(ServerUnderTest.ContentFolder, "..", "out", "pictures"));

	/// <summary>After each frame of the game: draws what later pictures need of it.</summary>
	public static void Frame()
	{
		if (size != null)
			UseWindow(w => w.View.DrawTextures());
	}

	public static void Save(string png)
	{
		if (size is [var width, var height])
			SaveWindow(png, width, height);
		else if (Canvas.Main is { } canvas)
			CanvasScreenshot.Save(canvas, png);
	}

	// The journey goes on at its own size: its swipes are given in pixels.
	public static void SaveWindow(string png, int width, int height)
	{
		var (ownWidth, ownHeight) = (Screen.Width, Screen.Height);
		Resize(width, height);
		UseWindow(w =>
		{
			Raylib.SetWindowSize(width, height);
			// A new size and what is renewed in strips take a few frames.
			for (var i = 0; i < 3 || (Raylib.GetScreenWidth(), Raylib.GetScreenHeight()) != (width, height); i++)
				w.Draw();
			w.Draw(png);
		});
		Resize(ownWidth, ownHeight);
	}

	static void Resize(int width, int height)
	{
		if ((width, height) == (Screen.Width, Screen.Height))
			return;
		Screen.SetSize(width, height);
		GameProgram.Frame(0);
	}

	/// <summary>Works with the window, which a test may ask for at any time.</summary>
	public static void UseWindow(Action<Window> work)
	{
		var task = new Task(() => work(window ??= size == null ? TestDisplay.Open() : new(Screen.Width, Screen.Height)));
		painter.Value.Add(task);
		task.GetAwaiter().GetResult();
	}

	static BlockingCollection<Task> StartPainter()
	{
		BlockingCollection<Task> tasks = [];
		new Thread(() =>
		{
			foreach (var task in tasks.GetConsumingEnumerable())
				task.RunSynchronously();
		})
		{ IsBackground = true, Name = "painter" }.Start();
		return tasks;
	}
}
