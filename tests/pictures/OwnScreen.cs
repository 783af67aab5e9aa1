using System.Diagnostics;
using System.Runtime.InteropServices;
using Desktop;
using Engine;

namespace Tests;

/// <summary>A screen in memory for a window of the tests' own process. It ends with the process, however that ends.</summary>
static partial class OwnScreen
{
	public static Window Open()
	{
		// It takes a free number, says it, and goes when the last who has called it is gone.
		var server = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1920x1080x24 -terminate -nolisten tcp") { RedirectStandardOutput = true, RedirectStandardError = true })!;
		server.BeginErrorReadLine();
		var name = ":" + server.StandardOutput.ReadLine();
		Assert.True(XOpenDisplay(name) != 0 && setenv("DISPLAY", name, 1) == 0, "no screen in memory could be made");
		return new(Screen.Width, Screen.Height);
	}

	[LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string name);

	[LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
	private static partial int setenv(string name, string value, int overwrite);
}
