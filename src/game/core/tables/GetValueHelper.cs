using System.Globalization;

namespace ZT4.Client;

/// <summary>Shortens large numbers: 1500000 becomes 1.5M.</summary>
public sealed class GetValueHelper
{
	public static GetValueHelper Instance { get; } = new();

	/// <summary>Shortens millions only.</summary>
	public string GetValue(int value) => value < 1_000_000 ? Format(value) : Shorten(value, 1_000_000, "M");

	/// <summary>Shortens thousands and millions.</summary>
	public string GetValueByK(int value) =>
		value < 10_000 ? Format(value) : value < 1_000_000 ? Shorten(value, 1000, "K") : Shorten(value, 1_000_000, "M");

	static string Format(int value) => value.ToString(CultureInfo.InvariantCulture);

	// Convert the result of the division to decimal before rounding it. This removes floating-point errors, so that 10.15 is rounded up to
	// 10.2.
	static string Shorten(int value, int unit, string suffix) =>
		((decimal)((float)value / unit)).ToString(value % unit == 0 ? "0" : "0.0", TextManager.Instance.Numbers) + suffix;
}
