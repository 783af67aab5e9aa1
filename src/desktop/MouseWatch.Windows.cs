using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

// On Windows, mouse messages are read in a custom window procedure.
static unsafe partial class MouseWatch
{
	const int GwlpWndProc = -4;
	const uint WmKeyDown = 0x100, WmSysKeyDown = 0x104, WmTimer = 0x113, WmMouseMove = 0x200, WmLButtonDown = 0x201, WmLButtonUp = 0x202,
		WmEnterMenuLoop = 0x211, WmExitMenuLoop = 0x212, WmEnterSizeMove = 0x231, WmExitSizeMove = 0x232;

	/// <summary>The id of the Windows timer that keeps the game running while the player moves or resizes the window.</summary>
	const int BlockedTimerId = 1;

	/// <summary>The interval between two frames while the player moves or resizes the window, in milliseconds.</summary>
	const int BlockedTimerInterval = 16;

	static nint originalProcedure;

	/// <summary>
	/// Updates and draws the game while the player moves or resizes the window or has its menu open. Windows blocks the main loop during that
	/// time.
	/// </summary>
	public static Action? FrameWhileBlocked { get; set; }

	[LibraryImport("user32")]
	private static partial nint SetTimer(nint window, nint timer, uint milliseconds, nint procedure);

	[LibraryImport("user32")]
	private static partial int KillTimer(nint window, nint timer);

	[LibraryImport("user32")]
	private static partial nint SetWindowLongPtrW(nint window, int index, nint value);

	[LibraryImport("user32")]
	private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nuint wParam, nint lParam);

	static bool StartOnWindows()
	{
		delegate* unmanaged<nint, uint, nuint, nint, nint> procedure = &HandleMessage;
		return (originalProcedure = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), GwlpWndProc, (nint)procedure)) != 0;
	}

	[UnmanagedCallersOnly]
	static nint HandleMessage(nint window, uint message, nuint wParam, nint lParam)
	{
		if (message == WmTimer && wParam == BlockedTimerId)
		{
			FrameWhileBlocked?.Invoke();
			return 0;
		}
		if (message is WmEnterSizeMove or WmEnterMenuLoop)
			_ = SetTimer(window, BlockedTimerId, BlockedTimerInterval, 0);
		else if (message is WmExitSizeMove or WmExitMenuLoop)
			_ = KillTimer(window, BlockedTimerId);
		else if (message is WmKeyDown or WmSysKeyDown)
			countBeforeKeys = recorded.Count;
		else if (message is WmMouseMove or WmLButtonDown or WmLButtonUp)
		{
			isDown = message == WmMouseMove ? isDown && (wParam & LeftButton) != 0 : message == WmLButtonDown;
			// The message contains the mouse position as two signed 16-bit values. It also
			// contains a time, but this is only accurate to 16 ms, so use the current time.
			recorded.Add(new(new((short)lParam, (short)(lParam >> 16)), isDown, Raylib.GetTime()));
		}
		return CallWindowProcW(originalProcedure, window, message, wParam, lParam);
	}
}
