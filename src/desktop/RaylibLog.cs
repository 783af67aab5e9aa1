using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Base;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Forwards log messages from Raylib to the game's log.</summary>
static unsafe partial class RaylibLog
{
	/// <summary>
	/// Matches log messages about errors that prevent the window from opening: a missing display or a graphics driver failure.
	/// </summary>
	[GeneratedRegex(@"^GLFW: (Failed to initialize |Error: \d+ Description: (GLX|WGL|EGL|NSGL):)")]
	private static partial Regex FatalError();

	[ThreadStatic]
	static List<string>? captured;

	public static void Listen() => Raylib.SetTraceLogCallback(&Write);

	/// <summary>Runs an action and returns everything that Raylib logs during it, instead of writing it to the log.</summary>
	public static List<string> Capture(Action action)
	{
		var lines = captured = [];
		Listen();
		Raylib.SetTraceLogLevel(TraceLogLevel.Info);
		action();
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
			// Exit now, because Raylib would continue without a window and crash.
			// Throwing an exception isn't possible in a callback from native code.
			var reason = $"Can't open a window. The game needs a display and a graphics driver with OpenGL 3.3. ({text})";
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

	/// <summary>Shows a desktop notification on Linux, for players who started the game from an icon and don't see the log.</summary>
	static void ShowNotification(string reason)
	{
		try
		{
			if (OperatingSystem.IsLinux())
				Process.Start("notify-send", [Device.ProductName, reason]).Dispose();
		}
		catch (Win32Exception)
		{
			// Without notify-send, the error can't be shown on the desktop. It has already been written to the log.
		}
	}
}
