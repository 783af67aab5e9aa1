namespace ZT4.Client;

/// <summary>The parameters of a career task, or of one of its special conditions, as read from the table of career tasks.</summary>
public sealed class PveData
{
	public readonly Dictionary<string, object> datas = [];

	/// <summary>
	/// Returns a parameter of the career task by its name, for example "speed". If the task doesn't have this parameter, returns the type's
	/// default value.
	/// </summary>
	public T? Get<T>(string key) => datas.TryGetValue(key, out var value) ? (T)value : default;

	public void Set<T>(string key, T value) where T : notnull => datas[key] = value;

	public bool HasKey(string key) => datas.ContainsKey(key);
}
