using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Common;
using Engine;
using Raylib_cs;
using ZT4.Client;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>The window and its loop: read the hand, move the game, draw it.</summary>
sealed partial class Window : IDisposable
{
	const double FrameTime = 1 / 60.0;

	readonly Card card;
	readonly SceneView scene;
	readonly CanvasView canvas;
	readonly Blur blur;
	readonly Speaker speaker;
	readonly Hand hand;
	readonly string? pictures;
	readonly List<Camera> cameras = [];
	int picture;
	bool focused = true;

	/// <summary>Scenes drawn with fewer pixels than the window has: blurred ones, and all of them on weak machines.</summary>
	readonly RenderTexture rough = new(8, 8);

	[LibraryImport("libc")]
	private static partial int mallopt(int param, int value);

	[LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string? name);

	[LibraryImport("libX11.so.6")]
	private static partial int XCloseDisplay(nint display);

	/// <summary>Opening a window where there is no screen ends the whole program, so look first.</summary>
	public static bool HasScreen
	{
		get
		{
			if (!OperatingSystem.IsLinux())
				return true;
			var display = XOpenDisplay(null);
			if (display != 0)
				_ = XCloseDisplay(display);
			return display != 0;
		}
	}

	/// <param name="pictures">F10 leaves a picture of the window here, and a list of what is on it; null for nowhere</param>
	public Window(int width, int height, string? pictures)
	{
		this.pictures = pictures;
		// Without this the software driver gives its memory back each frame and asks for it again at every draw.
		if (OperatingSystem.IsLinux())
			_ = mallopt(-1, 1 << 30);
		if (!HasScreen)
			throw new IOException("There is no screen to open a window on: the variable DISPLAY leads to none.");
		SetTraceLogLevel(TraceLogLevel.Warning);
		SetConfigFlags(ConfigFlags.ResizableWindow);
		InitWindow(width, height, "Penalty Duel");
		if (!IsWindowReady())
			throw new IOException("No window could be opened. Is there a display?");
		SetWindowMinSize(960, 540);
		SetExitKey(KeyboardKey.Null);
		Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
		card = new();
		scene = new(card);
		canvas = new(card);
		blur = new(card);
		speaker = new();
		hand = new();
	}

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
			Draw();
		}
	}

	public void Draw()
	{
		scene.Gather();
		World.Collect(cameras);
		cameras.RemoveAll(static c => !c.Active || c.Node.Name == "UICamera");
		cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
		foreach (var camera in cameras)
			if (camera.Target != null)
				DrawPicture(camera);
		var pieces = Canvas.Main?.Paint() ?? [];
		var cover = canvas.Cover(pieces);
		BeginDrawing();
		if (cover < 0)
			ClearBackground(Color.Black);
		var first = true;
		foreach (var camera in cameras)
		{
			if (camera.Target != null || cover >= 0)
				continue;
			DrawScene(camera, clear: first);
			first = false;
		}
		hand.Read();
		canvas.Draw(pieces, Math.Max(0, cover));
		if (pictures != null && Keys.Went("F10"))
			TakePicture(pictures);
		EndDrawing();
		hand.Take();
		Card.FreeDropped();
	}

	void DrawScene(Camera camera, bool clear)
	{
		const float Blurred = 0.35f;
		var share = camera.Blur > 0 ? Blurred : Engine.Screen.Sharpness;
		if (share >= 1)
		{
			scene.Draw(camera, clear);
			return;
		}
		rough.Resize((int)(Engine.Screen.Width * share), (int)(Engine.Screen.Height * share));
		camera.Target = rough;
		DrawPicture(camera);
		camera.Target = null;
		DrawTexturePro(card.Target(rough).Texture, new(0, 0, rough.Width, -rough.Height), new(0, 0, Engine.Screen.Width, Engine.Screen.Height), Vector2.Zero, 0, Color.White);
	}

	void DrawPicture(Camera camera)
	{
		scene.Draw(camera, clear: true);
		if (camera.Blur > 0)
			blur.Soften(card.Target(camera.Target!));
	}

	void TakePicture(string folder)
	{
		Rlgl.DrawRenderBatchActive();
		var image = LoadImageFromScreen();
		Directory.CreateDirectory(folder);
		var file = Path.Combine(folder, $"{++picture:000}.png");
		ExportImage(image, file);
		UnloadImage(image);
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
		CloseWindow();
	}
}
