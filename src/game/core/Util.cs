using System.Globalization;
using System.Net.NetworkInformation;
using Engine;

namespace ZT4.Client;

/// <summary>Versions, folders, numbers and small helpers for nodes.</summary>
public static class Util
{
	/// <summary>1.2.3 is 10203; 0 when a part is no number.</summary>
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

	/// <summary>The game's own version as a number; 0 with fewer than three parts.</summary>
	public static int GetVersionCode() => Application.baseVersion is var version && version.Split('.').Length > 2 ? (int)VersionStrToNum(version) : 0;

	/// <summary>What the server is told about the machine.</summary>
	public static string GetRuntimePlatform() => OperatingSystem.IsAndroid() ? "Android" : OperatingSystem.IsIOS() ? "iOS" : "Unknown";

	/// <summary>The folder of files that the game unpacks for itself; always a folder of its own.</summary>
	public static string DataPath => Constants.AppName.Length > 0
		? $"{Stored.Folder}/{Constants.AppName.ToLowerInvariant()}/"
		: throw new InvalidOperationException("The product name is missing, so this would be the user's entire data folder.");

	public static string AppContentPath() => Assets.Root + "/";

	public static bool NetAvailable => NetworkInterface.GetIsNetworkAvailable();
}
