using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Looks at the mouse from a thread of its own. The window hears of it only between two steps of drawing: on a slow machine
/// a short click would be over by then, and a flick would have lost its points and their times.
/// </summary>
sealed partial class MouseWatch : IDisposable
{
	const uint LeftButton = 1 << 8;

	readonly nint display;
	readonly nuint root;
	readonly Lock access = new();
	readonly List<PointerSample> seen = [];
	readonly Thread thread;
	volatile bool ended, isOver;
	Vector2 origin;
	int height;

	[LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string? name);

	[LibraryImport("libX11.so.6")]
	private static partial int XCloseDisplay(nint display);

	[LibraryImport("libX11.so.6")]
	private static partial nuint XDefaultRootWindow(nint display);

	[LibraryImport("libX11.so.6")]
	private static partial int XQueryPointer(nint display, nuint window, out nuint root, out nuint child, out int rootX, out int rootY, out int x, out int y, out uint buttons);

	/// <summary>Null where there is no X server to ask.</summary>
	public static MouseWatch? Start() => OperatingSystem.IsLinux() && XOpenDisplay(null) is not 0 and var display ? new(display) : null;

	MouseWatch(nint display)
	{
		this.display = display;
		root = XDefaultRootWindow(display);
		thread = new(Look) { IsBackground = true, Name = "mouse", Priority = ThreadPriority.AboveNormal };
		thread.Start();
	}

	void Look()
	{
		var (last, wasDown) = (new Vector2(-1), false);
		while (!ended)
		{
			Thread.Sleep(2);
			if (XQueryPointer(display, root, out _, out _, out var x, out var y, out _, out _, out var buttons) == 0)
				continue;
			lock (access)
			{
				var at = new Vector2(x - origin.X, height - (y - origin.Y));
				// What is pressed beside the window is no business of the game.
				var down = (buttons & LeftButton) != 0 && (wasDown || isOver);
				if (at != last || down != wasDown)
					seen.Add(new(at, down, GetTime()));
				(last, wasDown) = (at, down);
			}
		}
	}

	/// <summary>Hands over what was seen since the last time, and says where the window is now.</summary>
	public void Take()
	{
		isOver = IsCursorOnScreen();
		lock (access)
		{
			(origin, height) = (GetWindowPosition(), Engine.Screen.Height);
			foreach (var sample in seen)
				Pointer.Push(sample);
			seen.Clear();
		}
	}

	public void Dispose()
	{
		ended = true;
		thread.Join();
		_ = XCloseDisplay(display);
	}
}
