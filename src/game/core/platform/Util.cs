using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Versions, folders and small helpers for nodes.</summary>
public static partial class Util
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

	public static DateTime GetUTCDateTimeByTimeStamp(uint timeStamp) => DateTime.UnixEpoch.AddSeconds(timeStamp);

	public static bool NetAvailable => System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable();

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

	/// <summary>A copy below a parent, unmoved, unturned, at full size and with the template's own name.</summary>
	public static Node InstantiateWithParent(Node go, Node parent)
	{
		var copy = go.Copy(parent);
		copy.Name = go.Name;
		copy.LocalPosition = default;
		copy.LocalRotation = System.Numerics.Quaternion.Identity;
		copy.LocalScale = System.Numerics.Vector3.One;
		return copy;
	}
}
