using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>The machine's way out for sound.</summary>
static unsafe partial class SoundDevice
{
	[LibraryImport("libasound.so.2")]
	private static partial int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

	/// <summary>False when there is none.</summary>
	public static bool Open()
	{
		// A missing device is worth one line, not the system's forty.
		if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out _))
			_ = snd_lib_error_set_handler(&Ignore);

		// Where the library finds no device it makes one up, and only its log tells.
		if (DriverLog.Capture(InitAudioDevice).Exists(static line => line.Contains("Backend") && line.EndsWith("Null")))
			CloseAudioDevice();
		return IsAudioDeviceReady();
	}

	[UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
	static void Ignore(byte* file, int line, byte* function, int error, byte* text) { }
}
