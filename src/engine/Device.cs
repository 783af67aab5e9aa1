using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Base;

namespace Engine;

/// <summary>The machine and the program as the game may know them. Tests set other values.</summary>
public static partial class Device
{
	/// <summary>Names the folder of downloaded files; never empty.</summary>
	public static string ProductName { get; set; } = "Penalty Duel";

	/// <summary>Major, minor and patch, parted by dots.</summary>
	public static string Version { get; set; } = "1.2.0";

	/// <summary>The player's language as the system says it: "en", "pt", "zh-TW" …</summary>
	public static string Language { get; set; } = FindLanguage();

	public static int MemoryMegabytes { get; set; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

	public static int ProcessorMegahertz { get; set; } = FindSpeed();

	public static int Processors { get; set; } = Environment.ProcessorCount;

	/// <summary>What the system does for the program. Without a window it only remembers.</summary>
	public static Shell Shell { get; set; } = new();

	public static string Clipboard
	{
		get => Shell.Clipboard;
		set => Shell.Clipboard = value;
	}

	/// <summary>Shows a page or begins a letter. Other kinds of addresses could start programs, so they stay closed.</summary>
	public static void OpenUrl(string address)
	{
		if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" or "mailto")
			Shell.Open(uri);
		else
			Log.Warn($"Not an address to open: {address}");
	}

	[LibraryImport("kernel32")]
	private static partial ushort GetUserDefaultUILanguage();

	[LibraryImport("kernel32")]
	private static unsafe partial int LCIDToLocaleName(uint language, char* name, int length, uint flags);

	// The cultures of .NET are switched off, so the variables of the system speak, or Windows itself.
	static string FindLanguage()
	{
		foreach (var name in new[] { "LC_ALL", "LC_MESSAGES", "LANG" })
			if (Environment.GetEnvironmentVariable(name) is { Length: > 1 } value)
				return Plain(value);
		return OperatingSystem.IsWindows() ? AskWindows() : OperatingSystem.IsMacOS() ? AskMac() : "en";
	}

	// Only a terminal has the variables there.
	static string AskMac()
	{
		try
		{
			using var asking = Process.Start(new ProcessStartInfo("defaults", ["read", "-g", "AppleLocale"]) { RedirectStandardOutput = true, RedirectStandardError = true });
			return asking?.StandardOutput.ReadLine() is { Length: > 1 } locale ? Plain(locale) : "en";
		}
		catch (Win32Exception)
		{
			return "en";
		}
	}

	/// <summary>"pt-BR" of "pt_BR.UTF-8" or "pt_BR@currency=EUR".</summary>
	static string Plain(string locale) => locale.Split('.', '@')[0].Replace('_', '-');

	static unsafe string AskWindows()
	{
		const int Longest = 85;
		var name = stackalloc char[Longest];
		return LCIDToLocaleName(GetUserDefaultUILanguage(), name, Longest, 0) > 0 ? new(name) : "en";
	}

	// A resting processor runs slower than it can, so only its limit counts. Where none is told it is taken for a fast one.
	static int FindSpeed()
	{
		const int Fast = 2400;
		try
		{
			const string Limit = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";
			return File.Exists(Limit) && int.TryParse(File.ReadAllText(Limit), CultureInfo.InvariantCulture, out var kilohertz) ? kilohertz / 1000 : Fast;
		}
		catch (IOException)
		{
			return Fast;
		}
	}
}
