namespace ZT4.Client;

/// <summary>What a state is told when it is entered.</summary>
public sealed class StateMachieParas
{
	readonly Dictionary<string, object?> paras = [];

	public StateMachieParas Set(string key, object? para)
	{
		paras[key] = para;
		return this;
	}

	/// <summary>T's default when there is none or it is no T.</summary>
	public T? Get<T>(string key) => paras.TryGetValue(key, out var value) && value is T found ? found : default;
}
