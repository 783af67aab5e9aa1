using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Base;

namespace Engine;

/// <summary>Describes the computer and the installed game. Tests can change these values.</summary>
public static partial class Device
{
	/// <summary>The game's title. The folder for unpacked files has the same name, so the title can't be empty.</summary>
	public static string ProductName { get; set; } = "Penalty Duel";

	/// <summary>The version of the game, as "major.minor.patch".</summary>
	public static string Version { get; set; } = "1.2.0";

	/// <summary>
	/// The player's language and usually their country, as reported by the operating system, such as "en-US", "pt-BR" or "zh-TW".
	/// </summary>
	public static string Language { get; set; } = FindLanguage();

	public static int MemoryMegabytes { get; set; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

	public static int ProcessorMegahertz { get; set; } = FindProcessorSpeed();

	public static int Processors { get; set; } = Environment.ProcessorCount;

	/// <summary>
	/// Gives access to the clipboard, the browser and the window. The default object only simulates them for tests, so the game replaces it at
	/// startup.
	/// </summary>
	public static Shell Shell { get; set; } = new();

	public static string Clipboard
	{
		get => Shell.Clipboard;
		set => Shell.Clipboard = value;
	}

	/// <summary>Opens a web page or an email draft. Other URL schemes are blocked, because they could start programs.</summary>
	public static void OpenUrl(string address)
	{
		if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" or "mailto")
			Shell.Open(uri);
		else
			Log.Warn($"This URL can't be opened: {address}");
	}

	[LibraryImport("kernel32")]
	private static partial ushort GetUserDefaultUILanguage();

	[LibraryImport("kernel32")]
	private static unsafe partial int LCIDToLocaleName(uint language, char* name, int length, uint flags);

	// The game runs without .NET's culture data, so read the language from environment variables or ask the operating system.
	static string FindLanguage()
	{
		foreach (var name in new[] { "LC_ALL", "LC_MESSAGES", "LANG" })
			if (Environment.GetEnvironmentVariable(name) is { Length: > 1 } value)
				return NormalizeLocale(value);
		return OperatingSystem.IsWindows() ? ReadWindowsLocale() : OperatingSystem.IsMacOS() ? ReadMacLocale() : "en";
	}

	// Reads the language from the system settings of macOS. Environment variables aren't
	// enough, because macOS only sets them if the game was started from a terminal.
	static string ReadMacLocale()
	{
		try
		{
			using var process = Process.Start(
				new ProcessStartInfo("defaults", ["read", "-g", "AppleLocale"]) { RedirectStandardOutput = true, RedirectStandardError = true });
			return process?.StandardOutput.ReadLine() is { Length: > 1 } locale ? NormalizeLocale(locale) : "en";
		}
		catch (Win32Exception)
		{
			return "en";
		}
	}

	/// <summary>Converts a locale such as "pt_BR.UTF-8" or "pt_BR@currency=EUR" to "pt-BR".</summary>
	static string NormalizeLocale(string locale) => locale.Split('.', '@')[0].Replace('_', '-');

	static unsafe string ReadWindowsLocale()
	{
		const int MaxLength = 85;
		var name = stackalloc char[MaxLength];
		return LCIDToLocaleName(GetUserDefaultUILanguage(), name, MaxLength, 0) > 0 ? new(name) : "en";
	}

	// Returns the processor's maximum speed in megahertz, which is used to rate the computer's performance. The current speed isn't suitable,
	// because it drops when the processor is idle. If the maximum is unknown, assumes a fast processor.
	static int FindProcessorSpeed()
	{
		const int DefaultSpeed = 2400;
		try
		{
			const string MaxFrequencyFile = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";
			return File.Exists(MaxFrequencyFile)
				&& int.TryParse(File.ReadAllText(MaxFrequencyFile), CultureInfo.InvariantCulture, out var kilohertz)
				? kilohertz / 1000
				: DefaultSpeed;
		}
		catch (IOException)
		{
			return DefaultSpeed;
		}
	}
}
