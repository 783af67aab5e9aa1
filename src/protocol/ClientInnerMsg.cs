using System.Globalization;
using Base;

namespace Zt4Proto;

/// <summary>An event inside the client, with a code and named values. It's never sent over the network.</summary>
partial class ClientInnerMsg
{
	Dictionary<string, object?>? values;

	public ClientInnerMsg(OPCODE_GAME gameCode) => Opcode = gameCode;

	public ClientInnerMsg Put(string key, object? value)
	{
		Check();
		values![key] = value;
		return this;
	}

	public void Check() => values ??= [];

	static readonly System.Collections.Concurrent.ConcurrentDictionary<(OPCODE_GAME, string), bool> reportedKeys = [];

	/// <summary>
	/// Logs that an event lacks a value, once per event and key. The sender or the receiver has probably misspelled the key.
	/// </summary>
	void ReportMissing(string key)
	{
		if (reportedKeys.TryAdd((Opcode, key), true))
			Log.Warn($"{Opcode} has no \"{key}\"");
	}

	public bool Has(string key) => values?.ContainsKey(key) == true;

	/// <summary>
	/// Returns a value of the event, converted to the requested type if possible. If the value is missing or can't be converted, returns the
	/// type's default.
	/// </summary>
	public T? Get<T>(string key)
	{
		if (values == null || !values.TryGetValue(key, out var value))
		{
			ReportMissing(key);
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
