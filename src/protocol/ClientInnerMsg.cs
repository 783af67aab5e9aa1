using System.Globalization;
using Base;

namespace Zt4Proto;

/// <summary>An event inside the client, with a code and any number of values. It's never sent over the network.</summary>
partial class ClientInnerMsg
{
	Dictionary<string, object?>? values;

	public ClientInnerMsg(OPCODE_GAME gameCode) => Opcode = gameCode;

	/// <summary>Adds a value.</summary>
	/// <returns>This event, so that calls can be chained</returns>
	public ClientInnerMsg Put(string key, object? value)
	{
		Check();
		values![key] = value;
		return this;
	}

	public void Check() => values ??= [];

	static readonly System.Collections.Concurrent.ConcurrentDictionary<(OPCODE_GAME, string), bool> lacking = [];

	/// <summary>Logs a missing value once per event and key. The sender or the receiver has probably misspelled the key.</summary>
	void Lack(string key)
	{
		if (lacking.TryAdd((Opcode, key), true))
			Log.Warn($"{Opcode} has no \"{key}\"");
	}

	public bool Has(string key) => values?.ContainsKey(key) == true;

	/// <summary>
	/// Returns a value, converted to the requested type if possible. If it's missing or can't be converted, returns the default.
	/// </summary>
	public T? Get<T>(string key)
	{
		if (values == null || !values.TryGetValue(key, out var value))
		{
			Lack(key);
			return default;
		}

		try
		{
			if (value is T exact)
				return exact;
			if (value is Enum && typeof(T) != typeof(string))
				value = Convert.ChangeType(value, Enum.GetUnderlyingType(value.GetType()), CultureInfo.InvariantCulture);
			if (value is IConvertible)
				return (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture);
			throw new InvalidCastException($"{key} holds {value?.GetType().Name ?? "nothing"}, not {typeof(T).Name}");
		}
		catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException)
		{
			Log.Error($"类型不匹配：{e.GetType().Name}: {e.Message}");
			return default;
		}
	}
}
