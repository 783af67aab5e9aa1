using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

// On Windows the same messages pass through the window's own procedure.
static unsafe partial class MouseWatch
{
	const int WindowProcedure = -4;
	const uint WmKeyDown = 0x100, WmSysKeyDown = 0x104, WmMouseMove = 0x200, WmLeftDown = 0x201, WmLeftUp = 0x202;

	static nint wanted;

	[LibraryImport("user32")]
	private static partial nint SetWindowLongPtrW(nint window, int index, nint value);

	[LibraryImport("user32")]
	private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nuint keys, nint place);

	static bool StartOnWindows()
	{
		delegate* unmanaged<nint, uint, nuint, nint, nint> procedure = &Hear;
		return (wanted = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), WindowProcedure, (nint)procedure)) != 0;
	}

	[UnmanagedCallersOnly]
	static nint Hear(nint window, uint message, nuint keys, nint place)
	{
		if (message is WmKeyDown or WmSysKeyDown)
			beforeKeys = seen.Count;
		else if (message is WmMouseMove or WmLeftDown or WmLeftUp)
		{
			down = message == WmMouseMove ? down && (keys & LeftButton) != 0 : message == WmLeftDown;
			// Two signed halves. The messages' own times stand still for up to 16 ms.
			seen.Add(new(new((short)place, (short)(place >> 16)), down, Raylib.GetTime()));
		}
		return CallWindowProcW(wanted, window, message, keys, place);
	}
}
