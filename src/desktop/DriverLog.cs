using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Base;
using Raylib_cs;

namespace Desktop;

/// <summary>What the library that draws and sounds has to say goes into the game's log.</summary>
static unsafe class DriverLog
{
	/// <summary>How the window's making reports that there is no OpenGL, none of the version asked for, or no fitting kind of pixels.</summary>
	static readonly string[] hopeless = ["GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545 Description: GLX"];

	[ThreadStatic]
	static List<string>? overheard;

	public static void Listen() => Raylib.SetTraceLogCallback(&Write);

	/// <summary>All that the library says during some work, its chatter too, in place of the log.</summary>
	public static List<string> Overhear(Action work)
	{
		var lines = overheard = [];
		Listen();
		Raylib.SetTraceLogLevel(TraceLogLevel.Info);
		work();
		Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
		overheard = null;
		return lines;
	}

	[UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
	static void Write(int level, sbyte* format, sbyte* values)
	{
		var text = Logging.GetLogMessage((nint)format, (nint)values);
		if (hopeless.Any(text.StartsWith))
		{
			// The library would go on without a window and crash, and no exception can pass through it.
			var reason = $"Nothing can be drawn here: the game needs a graphics driver with OpenGL 3.3. ({text})";
			Log.Error(reason);
			Win32.ShowError(reason);
			Environment.Exit(1);
		}
		if (overheard != null)
			overheard.Add(text);
		else if (level >= (int)TraceLogLevel.Warning)
			Log.Warn(text);
	}
}
