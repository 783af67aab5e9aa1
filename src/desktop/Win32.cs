using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>What a program without a console needs on Windows to be heard all the same.</summary>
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

	/// <summary>Only the program that the player has just used may bring a window to the front, or allow others to.</summary>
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

	/// <summary>Writes to the console that the program was started from, if any.</summary>
	public static void ShareConsole()
	{
		if (OperatingSystem.IsWindows())
			_ = AttachConsole(Parent);
	}
}
