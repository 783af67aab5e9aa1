namespace ZT4.Client;

/// <summary>The parameters that are passed to a player state when it starts.</summary>
public sealed class StateMachieParas
{
	readonly Dictionary<string, object?> paras = [];

	public StateMachieParas Set(string key, object? para)
	{
		paras[key] = para;
		return this;
	}

	/// <summary>Returns a parameter, or the default value of its type if it is missing or has a different type.</summary>
	public T? Get<T>(string key) => paras.TryGetValue(key, out var value) && value is T found ? found : default;
}
