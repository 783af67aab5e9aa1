using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tests;

/// <summary>An X server in memory with its mouse and keyboard. It has no window manager, so this does the little that one would.</summary>
sealed unsafe partial class VirtualScreen : IDisposable
{
	const string X11 = "libX11.so.6";

	readonly ChildProcess server;

	/// <param name="options">further ones for the X server</param>
	public VirtualScreen(params string[] options)
	{
		// It takes a free number and says it as soon as it answers calls.
		server = new([], ["Xvfb", "-displayfd", "1", "-screen", "0", "1400x800x24", "-noreset", "-nolisten", "tcp", .. options]);
		Name = ":" + server.ReadLine();
	}

	public string Name { get; }

	/// <summary>Runs a chain of xdotool's commands, and returns what they print.</summary>
	public string Do(string actions)
	{
		using var tool = Process.Start(new ProcessStartInfo("xdotool", actions) { Environment = { ["DISPLAY"] = Name }, RedirectStandardOutput = true })!;
		var printed = tool.StandardOutput.ReadToEnd();
		tool.WaitForExit();
		return printed.Trim();
	}

	/// <summary>The numbers of the windows that show under this title.</summary>
	public nuint[] Windows(string title) => [.. Do($"search --onlyvisible --name \"^{title}$\"").Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(nuint.Parse)];

	/// <summary>As a click on the window's cross.</summary>
	public void Close(nuint window)
	{
		const int ClientMessage = 33;
		var display = XOpenDisplay(Name);
		// An XEvent as 24 longs: type, serial, sent, display, window, kind of message, bits a value, values.
		var message = stackalloc nint[24];
		(message[0], message[4], message[6]) = (ClientMessage, (nint)window, 32);
		(message[5], message[7]) = (XInternAtom(display, "WM_PROTOCOLS", 0), XInternAtom(display, "WM_DELETE_WINDOW", 0));
		_ = XSendEvent(display, window, 0, 0, message);
		_ = XCloseDisplay(display);
	}

	/// <summary>Lays another program's window over a square of the screen while something is done.</summary>
	public void Cover(int x, int y, uint size, Action meanwhile)
	{
		var display = XOpenDisplay(Name);
		try
		{
			_ = XMapRaised(display, XCreateSimpleWindow(display, XDefaultRootWindow(display), x, y, size, size, 0, 0, 0));
			_ = XSync(display, 0);
			meanwhile();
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
	private static partial nuint XCreateSimpleWindow(nint display, nuint parent, int x, int y, uint width, uint height, uint border, nuint borderColour, nuint colour);

	[LibraryImport(X11)]
	private static partial int XMapRaised(nint display, nuint window);

	[LibraryImport(X11)]
	private static partial int XSync(nint display, int discard);
}
