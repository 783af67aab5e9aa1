using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>Calls functions of the Windows API for error messages, console output and window focus.</summary>
static partial class Win32
{
	const uint MbIconError = 0x10;
	const int AttachParentProcess = -1;

	[LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
	private static partial int MessageBoxW(nint owner, string text, string title, uint type);

	[LibraryImport("kernel32")]
	private static partial int AttachConsole(int process);

	[LibraryImport("user32")]
	private static partial int AllowSetForegroundWindow(int process);

	/// <summary>
	/// Lets the first instance of the game bring its window to the front after the player has started a second one. The second instance must
	/// call this, because Windows only accepts it from the program that the player used last.
	/// </summary>
	public static void LetOthersTakeFocus()
	{
		const int AsfwAny = -1;
		if (OperatingSystem.IsWindows())
			_ = AllowSetForegroundWindow(AsfwAny);
	}

	public static void ShowError(string text)
	{
		if (OperatingSystem.IsWindows())
			_ = MessageBoxW(0, text, Device.ProductName, MbIconError);
	}

	/// <summary>Writes the game's output to the console from which it was started.</summary>
	public static void AttachToConsole()
	{
		if (OperatingSystem.IsWindows())
			_ = AttachConsole(AttachParentProcess);
	}
}
