using System.Globalization;
using System.Net.NetworkInformation;
using System.Numerics;
using System.Security.Cryptography;
using Base;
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

	public static int Int(object o) => Convert.ToInt32(o, CultureInfo.InvariantCulture);

	public static long Long(object o) => Convert.ToInt64(o, CultureInfo.InvariantCulture);

	/// <summary>Two places behind the point.</summary>
	public static float Float(object o) => (float)Math.Round(Convert.ToSingle(o, CultureInfo.InvariantCulture), 2);

	/// <param name="max">never reached</param>
	public static int Random(int min, int max) => Chance.Look.Next(min, max);

	public static float Random(float min, float max) => min + Chance.Look.NextSingle() * (max - min);

	/// <summary>What stands behind the last underscore.</summary>
	public static string Uid(string uid) => uid[(uid.LastIndexOf('_') + 1)..];

	public static long GetUtcMilliSeconds() => Clock.Utc.ToUnixTimeMilliseconds();

	public static DateTime GetUTCDateTimeByTimeStamp(uint timeStamp) => DateTime.UnixEpoch.AddSeconds(timeStamp);

	public static string md5(string source) => MD5Manager.Instance.GetMD5Hash(source);

	/// <summary>Null when the file cannot be read.</summary>
	public static string? md5file(string file)
	{
		try
		{
			using var content = File.OpenRead(file);
			return Convert.ToHexStringLower(MD5.HashData(content));
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Error($"[Util] fail to calc MD5. error: {e.Message}");
			return null;
		}
	}

	/// <summary>The folder of files that the game unpacks for itself; always a folder of its own.</summary>
	public static string DataPath => Constants.AppName.Length > 0
		? $"{Stored.Folder}/{Constants.AppName.ToLowerInvariant()}/"
		: throw new InvalidOperationException("Without a product name this would be the player's whole folder.");

	public static string GetRelativePath() => "file://" + DataPath;

	public static string AppContentPath() => Assets.Root + "/";

	public static string GetFileText(string path) => File.ReadAllText(path);

	public static bool NetAvailable => NetworkInterface.GetIsNetworkAvailable();

	/// <summary>A desktop's network is never a metered one.</summary>
	public static bool IsWifi => NetAvailable;

	/// <summary>By a path below a node.</summary>
	public static Node? Child(Node go, string subnode) => go.Find(subnode);

	/// <summary>By a path below a node's parent.</summary>
	public static Node? Peer(Node go, string subnode) => go.Parent?.Find(subnode);

	public static T? Get<T>(Node? go, string subnode) where T : class => go?.Find(subnode)?.Get<T>();

	/// <summary>A fresh component in place of all of its kind.</summary>
	public static T? Add<T>(Node? go) where T : Component, new()
	{
		if (go == null)
			return null;
		foreach (var old in go.Components.OfType<T>().ToArray())
			old.Destroy();
		return go.Add<T>();
	}

	public static void ClearChild(Node? go) => go?.DestroyChildren();

	public static void ClearMemory() => ResourceManager.Instance.UnloadUnusedAssets();

	public static void LogWarning(string str) => Log.Warn(str);

	public static void LogError(string str) => Log.Error(str);

	/// <summary>A copy below a parent, unmoved, unturned, at full size and with the template's own name.</summary>
	public static Node InstantiateWithParent(Node go, Node parent)
	{
		var copy = go.Copy(parent);
		copy.Name = go.Name;
		copy.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
		return copy;
	}
}
