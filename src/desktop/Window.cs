using System.Runtime.InteropServices;
using Base;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The game's window. Only the thread that opened it may draw.</summary>
sealed partial class Window : IDisposable
{
	const int LeastWidth = 960, LeastHeight = 540;

	[LibraryImport("libc")]
	private static partial int mallopt(int param, int value);

	[LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string? name);

	[LibraryImport("libX11.so.6")]
	private static partial int XCloseDisplay(nint display);

	/// <param name="mayShrink">Whether the window may be smaller than requested to fit on a small screen</param>
	public Window(int width, int height, bool mayShrink = false)
	{
		TuneAllocator();
		SetTraceLogLevel(TraceLogLevel.Warning);
		// Keep running while the window is minimised, because the match and the server connection continue.
		SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
		Open(width, height);
		SetWindowMinSize(LeastWidth, LeastHeight);
		FitScreen(width, height, mayShrink);
		SetExitKey(KeyboardKey.Null);
		ShowIcon();
	}

	/// <summary>
	/// Opens the window. On Linux, first connects to the display and throws an exception if this fails, because Raylib would crash. This
	/// connection stays open until the window exists, because some X servers restart when their last client disconnects.
	/// </summary>
	static void Open(int width, int height)
	{
		nint link = 0;
		if (OperatingSystem.IsLinux() && (link = XOpenDisplay(null)) == 0)
			throw new IOException("No display found to open a window. Check the DISPLAY variable.");
		InitWindow(width, height, "Penalty Duel");
		if (link != 0)
			_ = XCloseDisplay(link);
	}

	/// <summary>
	/// Configures the memory allocator for software rendering. Freed memory is kept for the next frame instead of being returned to the
	/// system, except for blocks of more than 512 KB. All threads share two heaps, so that they can reuse each other's memory.
	/// </summary>
	static void TuneAllocator()
	{
		const int TrimThreshold = -1, MapThreshold = -3, MostHeaps = -8;
		if (!OperatingSystem.IsLinux())
			return;
		_ = mallopt(TrimThreshold, 1 << 30);
		_ = mallopt(MapThreshold, 1 << 19);
		_ = mallopt(MostHeaps, 2);
	}

	/// <summary>
	/// Adapts the window to the screen. On a high-resolution screen, the window gets more pixels, so that it doesn't look too small. On a
	/// small screen, the window shrinks to fit.
	/// </summary>
	static void FitScreen(int width, int height, bool mayShrink)
	{
		const float Room = 0.9f;
		var monitor = GetCurrentMonitor();
		// Don't scale the window on macOS, because the system already does this on high-resolution screens.
		var density = OperatingSystem.IsMacOS() ? 1 : GetWindowScaleDPI().X;
		var scale = Math.Min(density, Room * Math.Min((float)GetMonitorWidth(monitor) / width, (float)GetMonitorHeight(monitor) / height));
		if (scale == 1 || scale < 1 && !mayShrink)
			return;
		(width, height) = ((int)(width * scale), (int)(height * scale));
		SetWindowMinSize(Math.Min(LeastWidth, width), Math.Min(LeastHeight, height));
		SetWindowSize(width, height);
		SetWindowPosition((int)GetMonitorPosition(monitor).X + (GetMonitorWidth(monitor) - width) / 2,
			(int)GetMonitorPosition(monitor).Y + (GetMonitorHeight(monitor) - height) / 2);
	}

	/// <summary>Sets the window icon to one of the PNG images in the program's .ico file.</summary>
	static void ShowIcon()
	{
		const int Wanted = 4, Head = 6, Entry = 16, LengthAt = 8, PlaceAt = 12;
		using var file = typeof(Window).Assembly.GetManifestResourceStream("penalty.ico")!;
		var all = new byte[file.Length];
		file.ReadExactly(all);
		var entry = all.AsSpan(Head + Wanted * Entry);
		var icon = LoadImageFromMemory(".png", all.AsSpan(BitConverter.ToInt32(entry[PlaceAt..]), BitConverter.ToInt32(entry[LengthAt..])).ToArray());
		SetWindowIcon(icon);
		UnloadImage(icon);
	}

	/// <summary>Whether a frame has been rendered, but not shown yet.</summary>
	bool rendered;

	double? interval;
	double lastRefreshCheck;

	/// <summary>The renderer. Created on first use, because it needs the content files.</summary>
	public FrameRenderer Renderer => field ??= new();

	/// <summary>Draws the scene and shows it immediately.</summary>
	/// <param name="screenshotPath">The path for a screenshot as PNG, or null for none</param>
	public void Draw(string? screenshotPath = null)
	{
		Render(screenshotPath);
		Show();
	}

	/// <summary>Draws the scene without showing it yet, so that the graphics driver can start processing it.</summary>
	/// <param name="screenshotPath">The path for a screenshot as PNG, or null for none</param>
	public void Render(string? screenshotPath = null)
	{
		if (IsWindowMinimized())
		{
			DrawOffscreen();
			return;
		}
		Fault.Guard(static view => view.Draw(), Renderer, "Drawing");
		if (screenshotPath != null)
			Save(screenshotPath);
		Rlgl.DrawRenderBatchActive();
		Gl.Flush();
		Fences.Add();
		rendered = true;
	}

	/// <summary>Shows the last rendered frame, unless it has already been shown.</summary>
	public void Show()
	{
		// EndDrawing also reads new input. If there is no frame to show, only read the input.
		if (rendered)
			EndDrawing();
		else
			PollInputEvents();
		rendered = false;
		Fences.Add();
	}

	/// <summary>Draws and shows a frame without reading new input.</summary>
	public void DrawWithoutInput()
	{
		Fault.Guard(static view => view.Draw(), Renderer, "Drawing");
		Rlgl.DrawRenderBatchActive();
		SwapScreenBuffer();
		rendered = false;
		Fences.Add();
	}

	/// <summary>Turns VSync on or off. Software rendering never uses it.</summary>
	/// <returns>The time between two screen refreshes in seconds, or null if VSync is off</returns>
	public double? UpdateVSync(bool follow)
	{
		const double AskEvery = 1, IfUnknown = 144;
		if (!follow || !Renderer.Gpu.IsHardware)
		{
			ClearWindowState(ConfigFlags.VSyncHint);
			return interval = null;
		}
		// Check the refresh rate regularly, because the player may have moved the window to another screen.
		if (interval != null && GetTime() - lastRefreshCheck < AskEvery)
			return interval;
		SetWindowState(ConfigFlags.VSyncHint);
		lastRefreshCheck = GetTime();
		return interval = 1 / (GetMonitorRefreshRate(GetCurrentMonitor()) is > 0 and var rate ? rate : IfUnknown);
	}

	/// <summary>Renders portraits and other textures, but not the window itself. Used for frames that aren't shown.</summary>
	public void DrawOffscreen() => Fault.Guard(static view => view.DrawTextures(), Renderer, "Drawing");

	static void Save(string file)
	{
		Rlgl.DrawRenderBatchActive();
		var image = LoadImageFromScreen();
		Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
		ExportImage(image, file);
		UnloadImage(image);
	}

	public void Dispose() => CloseWindow();
}
