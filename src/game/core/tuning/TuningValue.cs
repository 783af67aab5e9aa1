using System.Globalization;

namespace ZT4.Client;

/// <summary>Converts tuning values between strings, bools and numbers. The format doesn't depend on the computer's language.</summary>
static class TuningValue
{
	static readonly CultureInfo culture = CultureInfo.InvariantCulture;

	/// <summary>Converts a tuning value to another type, or returns the default value if that isn't possible.</summary>
	public static T? To<T>(object? value)
	{
		if (value is T typedValue)
			return typedValue;
		if (typeof(T) == typeof(float))
			return (T)(object)(float)(ToNumber(value) ?? 0);
		if (typeof(T) == typeof(double))
			return (T)(object)(ToNumber(value) ?? 0);
		if (typeof(T) == typeof(int))
			return (T)(object)(int)ToInteger(value, int.MinValue, int.MaxValue);
		if (typeof(T) == typeof(uint))
			return (T)(object)(uint)ToInteger(value, uint.MinValue, uint.MaxValue);
		if (typeof(T) == typeof(bool))
			return (T)(object)(value is string text ? bool.TryParse(text, out var flag) && flag : ToNumber(value) is { } n && n != 0);
		if (typeof(T) == typeof(string) && value is IConvertible convertible)
			return (T)(object)convertible.ToString(culture);
		return default;
	}

	static double? ToNumber(object? value) => value switch
	{
		null => null,
		double or float or long or int or uint => ((IConvertible)value).ToDouble(culture),
		bool flag => flag ? 1 : 0,
		string text => double.TryParse(text, NumberStyles.Float, culture, out var number) ? number : null,
		IConvertible other => other.ToDouble(culture),
		_ => null,
	};

	static double ToInteger(object? value, double min, double max)
	{
		if (value is string text && !long.TryParse(text, NumberStyles.Integer, culture, out _))
			return 0;
		return ToNumber(value) is { } number && Math.Round(number) is var integer && integer >= min && integer <= max ? integer : 0;
	}

	/// <summary>Returns whether two tuning values differ by more than a rounding error.</summary>
	public static bool HasChanged(object oldValue, object newValue) =>
		oldValue is not (bool or string) && newValue is not bool
			&& ToNumber(oldValue) is { } oldNumber && ToNumber(newValue) is { } newNumber
			? Math.Abs(oldNumber - newNumber) > 0.00001
			: !Equals(oldValue, newValue);

	/// <summary>Formats a tuning value for a Lua script.</summary>
	public static string? ToScript(object value) => value switch
	{
		string text => $"\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\r", "\\r").Replace("\n", "\\n")}\"",
		bool flag => flag ? "true" : "false",
		float small => small.ToString("G7", culture),
		double => ((IConvertible)value).ToDouble(culture).ToString("G15", culture),
		IConvertible number => number.ToString(culture),
		_ => null,
	};

	/// <summary>Converts typed text to a tuning value, or returns null if the text is invalid.</summary>
	public static object? Parse(object oldValue, string input) => oldValue switch
	{
		string => input,
		bool => bool.TryParse(input, out var flag) ? flag : null,
		_ when long.TryParse(input, NumberStyles.AllowLeadingSign, culture, out var integer) => integer,
		_ => double.TryParse(input, NumberStyles.Float, culture, out var number) && double.IsFinite(number) ? number : null,
	};
}
