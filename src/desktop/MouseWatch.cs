using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>
/// Records every mouse event of the window, by intercepting the messages from X11 or Windows. Raylib only reports the latest position and
/// button state, so a short click or parts of a swipe could be lost at a low frame rate.
/// </summary>
static unsafe partial class MouseWatch
{
	const int KeyPress = 2, ButtonPress = 4, ButtonRelease = 5, MotionNotify = 6;
	const uint LeftButton = 1;

	/// <summary>An X11 event for a key, a mouse button or a mouse movement.</summary>
	[StructLayout(LayoutKind.Sequential)]
	struct XEvent
	{
		public int Type;
		public nuint Serial;
		public int Sent;
		public nint Display;
		public nuint Window, Root, Child, Milliseconds;
		public int X, Y, RootX, RootY;
		public uint State, Button;
	}

	/// <summary>
	/// The event handlers of the X11 library that this class has replaced, by event type. Each event is still passed to its original handler.
	/// </summary>
	static readonly nint[] originalHandlers = new nint[MotionNotify + 1];

	/// <summary>The recorded mouse events. Positions are in pixels from the upper left corner.</summary>
	static readonly List<PointerSample> recorded = [];

	static int countBeforeKeys;
	static bool isDown;

	[LibraryImport("libGL.so.1")]
	private static partial nint glXGetCurrentDisplay();

	[LibraryImport("libX11.so.6")]
	private static partial nint XESetWireToEvent(nint display, int type, delegate* unmanaged[Cdecl]<nint, XEvent*, byte*, int> handler);

	/// <summary>
	/// Starts recording mouse events. Call this after the window was opened, on the same thread. Returns false if the window uses neither X11
	/// nor Windows.
	/// </summary>
	public static bool Start()
	{
		if (OperatingSystem.IsWindows())
			return StartOnWindows();
		if (!OperatingSystem.IsLinux() || glXGetCurrentDisplay() is not (not 0 and var display))
			return false;
		foreach (var type in (ReadOnlySpan<int>)[KeyPress, ButtonPress, ButtonRelease, MotionNotify])
			originalHandlers[type] = XESetWireToEvent(display, type, &HandleEvent);
		return true;
	}

	[UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
	static int HandleEvent(nint display, XEvent* xEvent, byte* message)
	{
		// Ignore the highest bit of the event type, which marks events sent by another program.
		var type = *message & 0x7F;
		var result = ((delegate* unmanaged[Cdecl]<nint, XEvent*, byte*, int>)originalHandlers[type])(display, xEvent, message);
		if (type == KeyPress)
			countBeforeKeys = recorded.Count;
		else if (type == MotionNotify || xEvent->Button == LeftButton)
		{
			// The mouse button may have been released over another window, so also check its state when the mouse moves.
			isDown = type == MotionNotify ? isDown && (xEvent->State & LeftButton << 8) != 0 : type == ButtonPress;
			recorded.Add(new(new(xEvent->X, xEvent->Y), isDown, xEvent->Milliseconds / 1000.0));
		}
		return result;
	}

	/// <summary>
	/// Sends the engine all mouse events that occurred before the last key press. Call this before sending the pressed keys, so that the
	/// engine receives clicks and keys in the right order.
	/// </summary>
	public static void ForwardBeforeKeys() => Forward(countBeforeKeys);

	public static void ForwardRemaining() => Forward(recorded.Count);

	static void Forward(int count)
	{
		foreach (var sample in CollectionsMarshal.AsSpan(recorded)[..count])
			Pointer.Push(sample with { Position = new(sample.Position.X, Screen.Height - sample.Position.Y) });
		recorded.RemoveRange(0, count);
		countBeforeKeys = 0;
	}
}
