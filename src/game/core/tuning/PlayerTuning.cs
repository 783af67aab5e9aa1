namespace ZT4.Client;

/// <summary>The tuning values of one player in a match. Attributes and skills can change these values.</summary>
sealed class PlayerTuning
{
	public Dictionary<string, object> Current { get; private set; } = [];

	public Dictionary<string, object> Base { get; private set; } = [];

	public event Action<string, object>? Changed;

	public void Reset(Dictionary<string, object> values)
	{
		Base = new(values);
		RevertToBase();
	}

	public void RevertToBase() => Current = new(Base);

	public void Replace(Dictionary<string, object> values) => Current = new(values);

	/// <summary>
	/// Changes one of the player's tuning values. Throws an exception if there is no tuning value with this name. Listeners are only notified
	/// when a number or bool changes.
	/// </summary>
	public void Set(string key, object value)
	{
		if (!Current.TryGetValue(key, out var oldValue))
			throw new KeyNotFoundException($"No tuning value \"{key}\"");
		Current[key] = value;
		if (oldValue is IConvertible and not string && TuningValue.HasChanged(oldValue, value))
			Changed?.Invoke(key, value);
	}

	public void SetBase(string key, object value)
	{
		Base[key] = value;
		Set(key, value);
	}

	public void SetOrAdd(string key, object value)
	{
		if (Current.TryAdd(key, value))
			Changed?.Invoke(key, value);
		else
			Set(key, value);
	}
}
