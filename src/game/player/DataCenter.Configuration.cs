namespace ZT4.Client;

// Settings that come from outside, each a JSON text.
partial class DataCenter
{
	/// <summary>What holds while nothing was fetched; every key must stand here.</summary>
	public static readonly Dictionary<string, string> Defaults = [];

	public static readonly Dictionary<string, string> RemoteConfigs = [];
}
