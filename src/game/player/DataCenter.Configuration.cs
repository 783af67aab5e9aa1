using System.Text.Json;
using Base;

namespace ZT4.Client;

// Settings that come from outside, each a JSON text.
partial class DataCenter
{
	static readonly JsonSerializerOptions json = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

	/// <summary>What holds while nothing was fetched; every key must stand here.</summary>
	public static readonly Dictionary<string, string> Defaults = [];

	public static readonly Dictionary<string, string> RemoteConfigs = [];

	public T SerializeStringValueFromPrefs<T>(string key)
	{
		try
		{
			return JsonSerializer.Deserialize<T>(RemoteConfigs.GetValueOrDefault(key) ?? Defaults[key], json)!;
		}
		catch (JsonException e)
		{
			Log.Error("解析配置错误:" + e.Message);
			return JsonSerializer.Deserialize<T>(Defaults[key], json)!;
		}
	}
}
