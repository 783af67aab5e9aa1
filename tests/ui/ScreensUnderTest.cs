/*
 * Sets up the UI with the game's content and a temporary folder, then drives it frame by frame
 * with simulated input. Tests queue input through Tap or Press, which run the frames that process
 * it, and use Wait to let animations finish. The canvas, views and input are static, so only one
 * instance may be in use at a time and Dispose must run before the next.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Runs the UI without a match, a server or a window. Uses the game's content and simulated input.</summary>
sealed class ScreensUnderTest : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-ui-").FullName;

	public List<string> Log { get; } = [];

	public static ViewManager Views => ViewManager.Instance;

	/// <param name="templates">Additional templates for the test, as pairs of path and XML</param>
	public ScreensUnderTest(params (string Path, string Xml)[] templates)
	{
		// Subscribed first, so messages written during the setup are logged too.
		Base.Log.Written += AddToLog;
		Screen.SetSize(1280, 720);
		Assets.Open(ServerUnderTest.ContentFolder);
		SavedSettings.Open(Path.Combine(folder, "data"));
		Template.Register(typeof(ViewManager).Assembly);
		// Makes the probe components of the tests available in XML as well.
		Template.Register(typeof(ScreensUnderTest).Assembly);
		foreach (var (path, xml) in templates)
		{
			var file = Path.Combine(folder, "content", path + ".xml");
			Directory.CreateDirectory(Path.GetDirectoryName(file)!);
			File.WriteAllText(file, xml);
		}
		// The folder exists only if a template was written.
		if (templates.Length > 0)
			Assets.AddDownloaded(Path.Combine(folder, "content"));
		TextManager.Instance.Initial();
		Canvas.Create();
		ObjectPool.Instance.Initial();
		Views.Initial();
	}

	void AddToLog(string kind, string text) => Log.Add($"{kind}: {text}");

	/// <summary>Runs rendered frames like the real game.</summary>
	public void RunFrames(int count = 1, float seconds = 1 / 30f)
	{
		for (; count > 0; count--)
		{
			// Input queued before the frame is taken in first, so the UI reacts to it before the
			// world and the views advance.
			Pointer.BeginFrame();
			Keys.BeginFrame();
			UIPointer.Frame();
			World.Frame(seconds);
			Views.OnRenderUpdate();
		}
	}

	/// <summary>
	/// Rounds up to whole frames: 0.25 seconds becomes 8 frames.
	/// </summary>
	public void Wait(float seconds) => RunFrames((int)MathF.Ceiling(seconds * 30));

	public void Press(string key)
	{
		Keys.Push(key);
		RunFrames();
	}

	/// <summary>Clicks on the centre of a UI element.</summary>
	public void Tap(string name)
	{
		// Takes the last active match in the tree and fails with the element's name if there is
		// none. Find, in contrast, also returns inactive nodes.
		var node = Canvas.Main!.Node.Tree().LastOrDefault(n => n.Name == name && n.ActiveInTree)
			?? throw new Xunit.Sdk.XunitException($"\"{name}\" isn't visible");
		Tap(Canvas.Main.WorldToScreen(node.ToWorld(new((node.Rect!.Min + node.Rect.Max) / 2, 0))));
	}

	public void Tap(Vector2 pixel)
	{
		// Press and release get a frame each, so the UI sees the button held down in between.
		foreach (var isPressed in new[] { true, false })
		{
			Pointer.Push(new(pixel, isPressed, Clock.RealNow));
			RunFrames();
		}
	}

	public static Node? Find(string name) => Canvas.Main!.Node.TryFind(name);

	/// <summary>
	/// A missing element and an empty label both give "".
	/// </summary>
	public static string TextOf(string name) => Find(name)?.GetBelow<Text>()?.DisplayedText ?? "";

	public void Dispose()
	{
		GameProgram.Stop();
		Pointer.Reset();
		UIPointer.Reset();
		// The event is static and would otherwise keep this instance alive and logging during
		// later tests.
		Base.Log.Written -= AddToLog;
		Directory.Delete(folder, recursive: true);
	}
}
