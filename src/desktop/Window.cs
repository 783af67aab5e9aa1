using System.Runtime.InteropServices;
using Base;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The native window. Only the thread that opened it may draw.</summary>
sealed partial class Window : IDisposable
{
	const int LeastWidth = 960, LeastHeight = 540;

	[LibraryImport("libc")]
	private static partial int mallopt(int param, int value);

	[LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string? name);

	[LibraryImport("libX11.so.6")]
	private static partial int XCloseDisplay(nint display);

	/// <param name="mayShrink">on a small screen; else it has the size that was asked for, come what may</param>
	public Window(int width, int height, bool mayShrink = false)
	{
		TuneAllocator();
		SetTraceLogLevel(TraceLogLevel.Warning);
		// A match goes on while the window is minimised, and so must the link.
		SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
		Open(width, height);
		SetWindowMinSize(LeastWidth, LeastHeight);
		FitScreen(width, height, mayShrink);
		SetExitKey(KeyboardKey.Null);
		ShowIcon();
	}

	/// <summary>
	/// Opening a window where there is no screen ends the whole program, so look first. An X server that its last guest has left may
	/// begin anew, and lets nobody in meanwhile: so this link stays until the window has its own.
	/// </summary>
	static void Open(int width, int height)
	{
		nint link = 0;
		if (OperatingSystem.IsLinux() && (link = XOpenDisplay(null)) == 0)
			throw new IOException("There is no screen to open a window on: the variable DISPLAY leads to none.");
		InitWindow(width, height, "Penalty Duel");
		if (link != 0)
			_ = XCloseDisplay(link);
	}

	/// <summary>
	/// Else the software driver gives its memory back each frame and asks for it again at every draw, and all that takes more than
	/// 128 KB begins on fresh pages, which the system clears one by one. Large pictures may: kept, they would leave gaps of 80 MB.
	/// Nor does each thread get a heap of its own, where others cannot use what it has freed.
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
	/// On a screen of fine pixels it takes more of them, and is as large to the eye as on any other. On a small one it shrinks, so
	/// that its title and its edges can be reached.
	/// </summary>
	static void FitScreen(int width, int height, bool mayShrink)
	{
		const float Room = 0.9f;
		var monitor = GetCurrentMonitor();
		// Where the system counts windows in points, it has made them fine itself.
		var density = OperatingSystem.IsMacOS() ? 1 : GetWindowScaleDPI().X;
		var scale = Math.Min(density, Room * Math.Min((float)GetMonitorWidth(monitor) / width, (float)GetMonitorHeight(monitor) / height));
		if (scale == 1 || scale < 1 && !mayShrink)
			return;
		(width, height) = ((int)(width * scale), (int)(height * scale));
		SetWindowMinSize(Math.Min(LeastWidth, width), Math.Min(LeastHeight, height));
		SetWindowSize(width, height);
		SetWindowPosition((int)GetMonitorPosition(monitor).X + (GetMonitorWidth(monitor) - width) / 2, (int)GetMonitorPosition(monitor).Y + (GetMonitorHeight(monitor) - height) / 2);
	}

	/// <summary>Title bar and taskbar show what the program's file shows: one of the pictures in its icon, which are whole PNG files.</summary>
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

	/// <summary>A picture waits to be shown.</summary>
	bool rendered;

	double? interval;
	double asked;

	/// <summary>Made for the first picture: it reads the content.</summary>
	public FrameView View => field ??= new();

	/// <summary>Draws the world as it stands and shows it.</summary>
	/// <param name="picture">a PNG file that gets the frame too</param>
	public void Draw(string? picture = null)
	{
		Render(picture);
		Show();
	}

	/// <summary>The same without showing it yet. The driver works on it meanwhile.</summary>
	public void Render(string? picture = null)
	{
		if (IsWindowMinimized())
		{
			DrawOffscreen();
			return;
		}
		Fault.Guard(static view => view.Draw(), View, "Drawing");
		if (picture != null)
			Save(picture);
		Rlgl.DrawRenderBatchActive();
		Gl.Flush();
		Fences.Add();
		rendered = true;
	}

	/// <summary>Shows what was made, unless another picture has come between.</summary>
	public void Show()
	{
		// Both read the mouse and the window's cross.
		if (rendered)
			EndDrawing();
		else
			PollInputEvents();
		rendered = false;
		Fences.Add();
	}

	/// <summary>Makes a picture and shows it without a look at mouse and keys.</summary>
	public void DrawWithoutInput()
	{
		Fault.Guard(static view => view.Draw(), View, "Drawing");
		Rlgl.DrawRenderBatchActive();
		SwapScreenBuffer();
		rendered = false;
		Fences.Add();
	}

	/// <summary>Lets the graphics card's driver show each picture with the screen's next beat, or at once.</summary>
	/// <returns>seconds from beat to beat; null where nothing keeps to them</returns>
	public double? UpdateVSync(bool follow)
	{
		const double AskEvery = 1, IfUnknown = 144;
		if (!follow || !View.Gpu.IsHardware)
		{
			ClearWindowState(ConfigFlags.VSyncHint);
			return interval = null;
		}
		// It may have been moved to another screen.
		if (interval != null && GetTime() - asked < AskEvery)
			return interval;
		SetWindowState(ConfigFlags.VSyncHint);
		asked = GetTime();
		return interval = 1 / (GetMonitorRefreshRate(GetCurrentMonitor()) is > 0 and var rate ? rate : IfUnknown);
	}

	/// <summary>For a frame that is not shown: portraits and the like are drawn all the same.</summary>
	public void DrawOffscreen() => Fault.Guard(static view => view.DrawTextures(), View, "Drawing");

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
