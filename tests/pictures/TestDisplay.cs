using System.Runtime.InteropServices;
using Desktop;
using Engine;

namespace Tests;

/// <summary>A virtual screen for a window in the test process. It's closed automatically when the process ends.</summary>
static partial class TestDisplay
{
	static VirtualScreen? virtualScreen;

	public static Window OpenWindow()
	{
		virtualScreen = new("-screen", "0", "1920x1080x24");
		Assert.True(setenv("DISPLAY", virtualScreen.Name, 1) == 0, "Can't set DISPLAY");
		return new(Screen.Width, Screen.Height);
	}

	[LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
	private static partial int setenv(string name, string value, int overwrite);
}
