using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>
/// Overhears what the X server, or Windows, tells the window about the mouse. The window itself keeps only the latest place and button: on a
/// slow machine a short click would be over between two looks, and a flick would have lost its points and their times.
/// </summary>
static unsafe partial class MouseWatch
{
	const int KeyPress = 2, ButtonPress = 4, ButtonRelease = 5, MotionNotify = 6;
	const uint LeftButton = 1;

	/// <summary>What the X library makes of a message about a key, a button or a move.</summary>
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

	/// <summary>The X library's own readers, by the type of message.</summary>
	static readonly nint[] readers = new nint[MotionNotify + 1];

	/// <summary>Places count from the upper left here.</summary>
	static readonly List<PointerSample> recorded = [];

	static int beforeKeys;
	static bool down;

	[LibraryImport("libGL.so.1")]
	private static partial nint glXGetCurrentDisplay();

	[LibraryImport("libX11.so.6")]
	private static partial nint XESetWireToEvent(nint display, int type, delegate* unmanaged[Cdecl]<nint, XEvent*, byte*, int> reader);

	/// <summary>Once the window is open, on its thread. False where nothing can be overheard.</summary>
	public static bool Start()
	{
		if (OperatingSystem.IsWindows())
			return StartOnWindows();
		if (!OperatingSystem.IsLinux() || glXGetCurrentDisplay() is not (not 0 and var display))
			return false;
		foreach (var type in (ReadOnlySpan<int>)[KeyPress, ButtonPress, ButtonRelease, MotionNotify])
			readers[type] = XESetWireToEvent(display, type, &Read);
		return true;
	}

	[UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
	static int Read(nint display, XEvent* made, byte* message)
	{
		// The highest bit says that another program has sent it.
		var type = *message & 0x7F;
		var wanted = ((delegate* unmanaged[Cdecl]<nint, XEvent*, byte*, int>)readers[type])(display, made, message);
		if (type == KeyPress)
			beforeKeys = recorded.Count;
		else if (type == MotionNotify || made->Button == LeftButton)
		{
			// A move without the button also ends a press whose release went to someone else.
			down = type == MotionNotify ? down && (made->State & LeftButton << 8) != 0 : type == ButtonPress;
			recorded.Add(new(new(made->X, made->Y), down, made->Milliseconds / 1000.0));
		}
		return wanted;
	}

	/// <summary>Hands over what the mouse did before the last key went down.</summary>
	public static void TakeBeforeKeys() => Take(beforeKeys);

	public static void TakeRest() => Take(recorded.Count);

	static void Take(int count)
	{
		foreach (var sample in CollectionsMarshal.AsSpan(recorded)[..count])
			Pointer.Push(sample with { Position = new(sample.Position.X, Screen.Height - sample.Position.Y) });
		recorded.RemoveRange(0, count);
		beforeKeys = 0;
	}
}
