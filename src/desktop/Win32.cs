using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>Shows errors and console output on Windows, where the game has no console of its own.</summary>
static partial class Win32
{
	const uint ErrorSign = 0x10;
	const int Parent = -1;

	[LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
	private static partial int MessageBoxW(nint owner, string text, string title, uint kind);

	[LibraryImport("kernel32")]
	private static partial int AttachConsole(int process);

	[LibraryImport("user32")]
	private static partial int AllowSetForegroundWindow(int process);

	/// <summary>
	/// Allows the running game to bring its window to the front. Windows only accepts this from the program that the player has just used.
	/// </summary>
	public static void LetOthersComeForward()
	{
		const int Anyone = -1;
		if (OperatingSystem.IsWindows())
			_ = AllowSetForegroundWindow(Anyone);
	}

	public static void ShowError(string text)
	{
		if (OperatingSystem.IsWindows())
			_ = MessageBoxW(0, text, Device.ProductName, ErrorSign);
	}

	/// <summary>Connects the program to the console that it was started from.</summary>
	public static void ShareConsole()
	{
		if (OperatingSystem.IsWindows())
			_ = AttachConsole(Parent);
	}
}
