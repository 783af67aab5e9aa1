using System.Globalization;
using System.Net.NetworkInformation;
using Engine;

namespace ZT4.Client;

/// <summary>Helpers for version numbers, folders and the network.</summary>
public static class Util
{
	/// <summary>Converts a version to a number, for example "1.2.3" to 10203.</summary>
	public static uint VersionStrToNum(string vstr)
	{
		uint sum = 0, weight = 10000;
		foreach (var part in vstr.Split('.'))
		{
			if (!uint.TryParse(part, CultureInfo.InvariantCulture, out var number))
				return 0;
			sum += number * weight;
			weight /= 100;
		}
		return sum;
	}

	/// <summary>Returns the game's version as a number, such as 10203 for version 1.2.3.</summary>
	public static int GetVersionCode() => Application.baseVersion is var version && version.Split('.').Length > 2 ? (int)VersionStrToNum(version) : 0;

	/// <summary>
	/// Returns the name of the mobile operating system on which the game runs, or "Unknown" on a desktop computer. The client sends this name
	/// to the server when the player logs in.
	/// </summary>
	public static string GetRuntimePlatform() => OperatingSystem.IsAndroid() ? "Android" : OperatingSystem.IsIOS() ? "iOS" : "Unknown";

	/// <summary>
	/// The folder for files that the game unpacks. Don't save player data here, because the game deletes the folder before it unpacks files.
	/// </summary>
	public static string DataPath => Constants.AppName.Length > 0
		? $"{SavedSettings.Folder}/{Constants.AppName.ToLowerInvariant()}/"
		: throw new InvalidOperationException("The product name is missing, so this would be the user's entire data folder.");

	public static string AppContentPath() => Assets.Root + "/";

	public static bool NetAvailable => NetworkInterface.GetIsNetworkAvailable();
}
