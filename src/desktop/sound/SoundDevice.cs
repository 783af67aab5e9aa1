using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Opens the system's default sound device.</summary>
static unsafe partial class SoundDevice
{
	[LibraryImport("libasound.so.2")]
	private static partial int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

	/// <summary>Returns false if there is no sound device.</summary>
	public static bool Open()
	{
		// Turn off the messages of the ALSA library. It prints about forty lines if there is no sound device.
		if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out _))
			_ = snd_lib_error_set_handler(&Ignore);

		// If Raylib finds no sound device, it uses a dummy device instead. This can only be detected in its log messages.
		if (RaylibLog.Capture(InitAudioDevice).Exists(static line => line.Contains("Backend") && line.EndsWith("Null")))
			CloseAudioDevice();
		return IsAudioDeviceReady();
	}

	[UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
	static void Ignore(byte* file, int line, byte* function, int error, byte* text) { }
}
