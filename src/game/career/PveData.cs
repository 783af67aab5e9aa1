namespace ZT4.Client;

/// <summary>The named values of a career task, as read from the table of career tasks.</summary>
public sealed class PveData
{
	public readonly Dictionary<string, object> datas = [];

	/// <summary>Returns a value of the career task, or the type's default if the task doesn't have it.</summary>
	public T? Get<T>(string key) => datas.TryGetValue(key, out var value) ? (T)value : default;

	public void Set<T>(string key, T value) where T : notnull => datas[key] = value;

	public bool HasKey(string key) => datas.ContainsKey(key);
}
