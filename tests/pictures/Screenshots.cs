using System.Collections.Concurrent;
using System.Runtime.Loader;
using Desktop;
using Engine;
using Raylib_cs;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Saves screenshots for tests. Normally, only the canvas is drawn, which needs no window. With "./test pictures", the game's real window
/// draws everything.
/// </summary>
static class Screenshots
{
	/// <summary>
	/// The size of the screenshots, or null if only the canvas is drawn. If a test loads the game several times, only the first copy uses the
	/// window.
	/// </summary>
	static readonly int[]? screenshotSize = AssemblyLoadContext.GetLoadContext(typeof(Screenshots).Assembly) == AssemblyLoadContext.Default
		? Environment.GetEnvironmentVariable("PICTURES")?.Split('x').Select(int.Parse).ToArray()
		: null;

	// Tests run on many threads, but only one thread can draw in a window.
	static readonly Lazy<BlockingCollection<Task>> windowTasks = new(StartWindowThread);
	static Window? window;

	/// <summary>Whether screenshots are drawn by a real window.</summary>
	public static bool HasWindow => screenshotSize != null;

	public static string Folder => Path.GetFullPath(Path.Combine(ServerUnderTest.ContentFolder, "..", "out", "pictures"));

	/// <summary>Draws portraits and other textures after each frame, because later screenshots may need them.</summary>
	public static void DrawTextures()
	{
		if (screenshotSize != null)
			UseWindow(w => w.Renderer.DrawTextures());
	}

	public static void Save(string path)
	{
		if (screenshotSize is [var width, var height])
			SaveWindow(path, width, height);
		else if (Canvas.Main is { } canvas)
			CanvasScreenshot.Save(canvas, path);
	}

	// Restore the size afterwards, because the tests swipe at fixed pixel positions.
	public static void SaveWindow(string path, int width, int height)
	{
		var (previousWidth, previousHeight) = (Screen.Width, Screen.Height);
		Resize(width, height);
		UseWindow(w =>
		{
			Raylib.SetWindowSize(width, height);
			// A new window size and the cached stadium need several frames to be complete.
			for (var i = 0; i < 3 || (Raylib.GetScreenWidth(), Raylib.GetScreenHeight()) != (width, height); i++)
				w.Draw();
			w.Draw(path);
		});
		Resize(previousWidth, previousHeight);
	}

	static void Resize(int width, int height)
	{
		if ((width, height) == (Screen.Width, Screen.Height))
			return;
		Screen.SetSize(width, height);
		GameProgram.Frame(0);
	}

	/// <summary>Runs an action on the window's thread. Opens the window if necessary.</summary>
	public static void UseWindow(Action<Window> work)
	{
		var task = new Task(() => work(window ??= screenshotSize == null ? TestDisplay.OpenWindow() : new(Screen.Width, Screen.Height)));
		windowTasks.Value.Add(task);
		task.GetAwaiter().GetResult();
	}

	static BlockingCollection<Task> StartWindowThread()
	{
		BlockingCollection<Task> tasks = [];
		new Thread(() =>
		{
			foreach (var task in tasks.GetConsumingEnumerable())
				task.RunSynchronously();
		})
		{ IsBackground = true, Name = "window" }.Start();
		return tasks;
	}
}
