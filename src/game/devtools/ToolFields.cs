using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Connects the text fields of developer tools to the values that they edit.</summary>
static class ToolFields
{
	static readonly Colour invalidColour = Colour.Parse("#F0443E");

	/// <summary>Connects a text field to the value that it edits.</summary>
	/// <param name="trySet">A function that applies the text to the edited value, or returns false if the text is invalid</param>
	public static void Bind(this InputField field, Func<string> getText, Func<string, bool> trySet)
	{
		field.Value = getText();
		field.Changed += text =>
		{
			// Only apply what the developer types. Ignore changes that the game makes to the text field itself, for example to show the current
			// value.
			if (field.IsFocused)
				ShowValidity(field, trySet(text));
		};
		field.Ended += _ =>
		{
			field.Value = getText();
			ShowValidity(field, true);
		};
	}

	static void ShowValidity(InputField field, bool valid)
	{
		if (field.Get<Image>() is { } frame)
			frame.Colour = valid ? Colour.White : invalidColour;
	}

	public static void BindNumber(this Node root, string name, Func<float> get, Action<float> set) =>
		root.Get<InputField>(name)?.Bind(() => get().ToString("0.######", CultureInfo.InvariantCulture),
			text => ParseNumber(text) is { } number && Apply(set, number));

	public static void BindInteger(this Node root, string name, Func<int> get, Action<int> set, int min = 0) =>
		root.Get<InputField>(name)?.Bind(() => get().ToString(CultureInfo.InvariantCulture),
			text => int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
				&& number >= min && Apply(set, number));

	public static float? ParseNumber(string text) =>
		float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : null;

	static bool Apply<T>(Action<T> set, T value)
	{
		set(value);
		return true;
	}
}
