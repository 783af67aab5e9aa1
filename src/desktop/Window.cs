using System.Runtime.InteropServices;
using Base;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The game's window. Only the thread that opened it may draw.</summary>
sealed partial class Window : IDisposable
{
	const int MinWidth = 960, MinHeight = 540;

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
		SetWindowMinSize(MinWidth, MinHeight);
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
		nint display = 0;
		if (OperatingSystem.IsLinux() && (display = XOpenDisplay(null)) == 0)
			throw new IOException("No display found to open a window. Check the DISPLAY variable.");
		InitWindow(width, height, "Penalty Duel");
		if (display != 0)
			_ = XCloseDisplay(display);
	}

	/// <summary>
	/// Configures the memory allocator for software rendering. Freed memory is kept for the next frame instead of being returned to the
	/// system, except for blocks of more than 512 KB. All threads share two heaps, so that they can reuse each other's memory.
	/// </summary>
	static void TuneAllocator()
	{
		const int TrimThreshold = -1, MmapThreshold = -3, ArenaMax = -8;
		if (!OperatingSystem.IsLinux())
			return;
		_ = mallopt(TrimThreshold, 1 << 30);
		_ = mallopt(MmapThreshold, 1 << 19);
		_ = mallopt(ArenaMax, 2);
	}

	/// <summary>
	/// Adapts the window to the screen. On a high-resolution screen, the window gets more pixels, so that it doesn't look too small. On a
	/// small screen, the window shrinks to fit.
	/// </summary>
	static void FitScreen(int width, int height, bool mayShrink)
	{
		const float MaxScreenShare = 0.9f;
		var monitor = GetCurrentMonitor();
		// Don't scale the window on macOS, because the system already does this on high-resolution screens.
		var density = OperatingSystem.IsMacOS() ? 1 : GetWindowScaleDPI().X;
		var scale = Math.Min(density,
			MaxScreenShare * Math.Min((float)GetMonitorWidth(monitor) / width, (float)GetMonitorHeight(monitor) / height));
		if (scale == 1 || scale < 1 && !mayShrink)
			return;
		(width, height) = ((int)(width * scale), (int)(height * scale));
		SetWindowMinSize(Math.Min(MinWidth, width), Math.Min(MinHeight, height));
		SetWindowSize(width, height);
		SetWindowPosition((int)GetMonitorPosition(monitor).X + (GetMonitorWidth(monitor) - width) / 2,
			(int)GetMonitorPosition(monitor).Y + (GetMonitorHeight(monitor) - height) / 2);
	}

	/// <summary>Sets the window icon to one of the PNG images in the program's .ico file.</summary>
	static void ShowIcon()
	{
		const int ImageIndex = 4, HeaderSize = 6, EntrySize = 16, LengthOffset = 8, DataOffset = 12;
		using var file = typeof(Window).Assembly.GetManifestResourceStream("penalty.ico")!;
		var iconFile = new byte[file.Length];
		file.ReadExactly(iconFile);
		var entry = iconFile.AsSpan(HeaderSize + ImageIndex * EntrySize);
		var icon = LoadImageFromMemory(".png",
			iconFile.AsSpan(BitConverter.ToInt32(entry[DataOffset..]), BitConverter.ToInt32(entry[LengthOffset..])).ToArray());
		SetWindowIcon(icon);
		UnloadImage(icon);
	}

	/// <summary>Whether a frame has been rendered, but not shown yet.</summary>
	bool hasFrameToShow;

	double? refreshInterval;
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
		Fault.Guard(static renderer => renderer.Draw(), Renderer, "Drawing");
		if (screenshotPath != null)
			Save(screenshotPath);
		Rlgl.DrawRenderBatchActive();
		Gl.Flush();
		Fences.KeepCurrentFence();
		hasFrameToShow = true;
	}

	/// <summary>Shows the last rendered frame, unless it has already been shown.</summary>
	public void Show()
	{
		// EndDrawing also reads new input. If there is no frame to show, only read the input.
		if (hasFrameToShow)
			EndDrawing();
		else
			PollInputEvents();
		hasFrameToShow = false;
		Fences.KeepCurrentFence();
	}

	/// <summary>Draws and shows a frame without reading new input.</summary>
	public void DrawWithoutInput()
	{
		Fault.Guard(static renderer => renderer.Draw(), Renderer, "Drawing");
		Rlgl.DrawRenderBatchActive();
		SwapScreenBuffer();
		hasFrameToShow = false;
		Fences.KeepCurrentFence();
	}

	/// <summary>Turns VSync on or off. Software rendering never uses it.</summary>
	/// <returns>The time between two screen refreshes in seconds, or null if VSync is off</returns>
	public double? UpdateVSync(bool enable)
	{
		const double CheckInterval = 1, DefaultRefreshRate = 144;
		if (!enable || !Renderer.Gpu.IsHardware)
		{
			ClearWindowState(ConfigFlags.VSyncHint);
			return refreshInterval = null;
		}
		// Check the refresh rate regularly, because the player may have moved the window to another screen.
		if (refreshInterval != null && GetTime() - lastRefreshCheck < CheckInterval)
			return refreshInterval;
		SetWindowState(ConfigFlags.VSyncHint);
		lastRefreshCheck = GetTime();
		return refreshInterval = 1 / (GetMonitorRefreshRate(GetCurrentMonitor()) is > 0 and var rate ? rate : DefaultRefreshRate);
	}

	/// <summary>Renders portraits and other textures, but not the window itself. Used for frames that aren't shown.</summary>
	public void DrawOffscreen() => Fault.Guard(static renderer => renderer.DrawTextures(), Renderer, "Drawing");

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
