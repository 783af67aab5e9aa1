using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tests;

/// <summary>
/// An X server without a physical display, including mouse and keyboard. There is no window manager, so tests must move, focus and close
/// windows themselves.
/// </summary>
sealed unsafe partial class VirtualScreen : IDisposable
{
	const string X11 = "libX11.so.6";

	readonly ChildProcess server;

	/// <param name="options">Additional options for the X server</param>
	public VirtualScreen(params string[] options)
	{
		// The server selects a free display number and prints it when it's ready.
		server = new([], ["Xvfb", "-displayfd", "1", "-screen", "0", "1400x800x24", "-noreset", "-nolisten", "tcp", .. options]);
		Name = ":" + server.ReadLine();
	}

	public string Name { get; }

	/// <summary>Runs xdotool with a list of commands and returns its output.</summary>
	public string RunCommands(string commands)
	{
		using var tool = Process.Start(new ProcessStartInfo("xdotool", commands)
		{
			Environment = { ["DISPLAY"] = Name },
			RedirectStandardOutput = true
		})!;
		var output = tool.StandardOutput.ReadToEnd();
		tool.WaitForExit();
		return output.Trim();
	}

	/// <summary>Returns the ids of all visible windows with this title.</summary>
	public nuint[] Windows(string title) =>
		[.. RunCommands($"search --onlyvisible --name \"^{title}$\"")
			.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(nuint.Parse)];

	/// <summary>Closes a window like a click on its close button.</summary>
	public void Close(nuint window)
	{
		const int ClientMessage = 33;
		var display = XOpenDisplay(Name);
		// An XEvent consists of 24 longs: type, serial, sent, display, window, message type, bits per value, and the values.
		var message = stackalloc nint[24];
		(message[0], message[4], message[6]) = (ClientMessage, (nint)window, 32);
		(message[5], message[7]) = (XInternAtom(display, "WM_PROTOCOLS", 0), XInternAtom(display, "WM_DELETE_WINDOW", 0));
		_ = XSendEvent(display, window, 0, 0, message);
		_ = XCloseDisplay(display);
	}

	/// <summary>Covers a square of the screen with another window while an action runs.</summary>
	public void Cover(int x, int y, uint size, Action action)
	{
		var display = XOpenDisplay(Name);
		try
		{
			_ = XMapRaised(display, XCreateSimpleWindow(display, XDefaultRootWindow(display), x, y, size, size, 0, 0, 0));
			_ = XSync(display, 0);
			action();
		}
		finally
		{
			_ = XCloseDisplay(display);
		}
	}

	public void Dispose() => server.Dispose();

	[LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string name);

	[LibraryImport(X11)]
	private static partial int XCloseDisplay(nint display);

	[LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XInternAtom(nint display, string name, int onlyIfThere);

	[LibraryImport(X11)]
	private static partial int XSendEvent(nint display, nuint window, int propagate, nint mask, nint* message);

	[LibraryImport(X11)]
	private static partial nuint XDefaultRootWindow(nint display);

	[LibraryImport(X11)]
	private static partial nuint XCreateSimpleWindow(nint display, nuint parent, int x, int y, uint width, uint height, uint border,
		nuint borderColour, nuint colour);

	[LibraryImport(X11)]
	private static partial int XMapRaised(nint display, nuint window);

	[LibraryImport(X11)]
	private static partial int XSync(nint display, int discard);
}
