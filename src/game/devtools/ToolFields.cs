using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Fields for values. What cannot be read turns the field red and leaves the value as it is.</summary>
static class ToolFields
{
	static readonly Colour wrong = Colour.Parse("#F0443E");

	/// <param name="now">the value as it stands there</param>
	/// <param name="take">false for what cannot be a value</param>
	public static void Bind(this InputField field, Func<string> now, Func<string, bool> take)
	{
		field.Value = now();
		field.Changed += text =>
		{
			// What the program writes there is no wish.
			if (field.IsFocused)
				Mark(field, take(text));
		};
		field.Ended += _ =>
		{
			field.Value = now();
			Mark(field, true);
		};
	}

	static void Mark(InputField field, bool right)
	{
		if (field.Get<Image>() is { } frame)
			frame.Colour = right ? Colour.White : wrong;
	}

	public static void BindNumber(this Node root, string name, Func<float> now, Action<float> set) =>
		root.Get<InputField>(name)?.Bind(() => now().ToString("0.######", CultureInfo.InvariantCulture), text => Read(text) is { } number && Done(set, number));

	public static void BindWhole(this Node root, string name, Func<int> now, Action<int> set, int least = 0) =>
		root.Get<InputField>(name)?.Bind(() => now().ToString(CultureInfo.InvariantCulture),
			text => int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) && number >= least && Done(set, number));

	public static float? Read(string text) =>
		float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : null;

	static bool Done<T>(Action<T> set, T value)
	{
		set(value);
		return true;
	}
}
