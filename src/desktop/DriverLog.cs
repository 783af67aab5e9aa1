using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Base;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>What the library that draws and sounds has to say goes into the game's log.</summary>
static unsafe partial class DriverLog
{
	/// <summary>What precedes a crash while the window opens: no link to the screen, or a word of those parts that speak to the graphics driver.</summary>
	[GeneratedRegex(@"^GLFW: (Failed to initialize |Error: \d+ Description: (GLX|WGL|EGL|NSGL):)")]
	private static partial Regex FatalError();

	[ThreadStatic]
	static List<string>? captured;

	public static void Listen() => Raylib.SetTraceLogCallback(&Write);

	/// <summary>All that the library says during some work, its chatter too, in place of the log.</summary>
	public static List<string> Capture(Action work)
	{
		var lines = captured = [];
		Listen();
		Raylib.SetTraceLogLevel(TraceLogLevel.Info);
		work();
		Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
		captured = null;
		return lines;
	}

	[UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
	static void Write(int level, sbyte* format, sbyte* values)
	{
		var text = Logging.GetLogMessage((nint)format, (nint)values);
		if (!Raylib.IsWindowReady() && FatalError().IsMatch(text))
		{
			// The library would go on without a window and crash, and no exception can pass through it.
			var reason = $"No window can be opened here: the game needs a screen and a graphics driver with OpenGL 3.3. ({text})";
			Log.Error(reason);
			Win32.ShowError(reason);
			ShowNotification(reason);
			Environment.Exit(1);
		}
		if (captured != null)
			captured.Add(text);
		else if (level >= (int)TraceLogLevel.Warning)
			Log.Warn(text);
	}

	/// <summary>Who clicked an icon on Linux sees no log, but most desktops show him a message.</summary>
	static void ShowNotification(string reason)
	{
		try
		{
			if (OperatingSystem.IsLinux())
				Process.Start("notify-send", [Device.ProductName, reason]).Dispose();
		}
		catch (Win32Exception)
		{
			// Where there is no such program only the log has it.
		}
	}
}
