using System.Runtime.InteropServices;
using Desktop;
using Engine;

namespace Tests;

/// <summary>A screen in memory for a window of the tests' own process. It ends with the process, however that ends.</summary>
static partial class OwnScreen
{
	static VirtualScreen? screen;

	public static Window Open()
	{
		// It goes when the last who has called it is gone, and this call is never hung up.
		screen = new("-screen", "0", "1920x1080x24", "-terminate");
		Assert.True(XOpenDisplay(screen.Name) != 0 && setenv("DISPLAY", screen.Name, 1) == 0, "no screen in memory could be made");
		return new(Screen.Width, Screen.Height);
	}

	[LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
	private static partial nint XOpenDisplay(string name);

	[LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
	private static partial int setenv(string name, string value, int overwrite);
}
