namespace ZT4.Client;

/// <summary>Named values of a career level.</summary>
public sealed class PveData
{
	public readonly Dictionary<string, object> datas = [];

	/// <summary>T's default when there is none.</summary>
	public T? Get<T>(string key) => datas.TryGetValue(key, out var value) ? (T)value : default;

	public void Set<T>(string key, T value) where T : notnull => datas[key] = value;

	public bool HasKey(string key) => datas.ContainsKey(key);
}
