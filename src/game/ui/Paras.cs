using Base;

namespace ZT4.Client;

/// <summary>
/// Reads the parameters with which a view or window was opened. Returns the default value if a parameter is missing or has the wrong type.
/// </summary>
public static class Paras
{
	public static T? Get<T>(this object?[] paras, int index)
	{
		if (paras.Length <= index)
			return default;
		if (paras[index] is T value)
			return value;
		// Report a callback of the wrong type. This usually happens when the compiler creates a Func instead of an Action for a lambda.
		if (paras[index] is Delegate callback && typeof(T).IsSubclassOf(typeof(Delegate)))
			Log.Error($"A screen expected a {typeof(T)} but was opened with a {callback.GetType()}");
		return default;
	}

	/// <summary>
	/// Returns one of the parameters with which a view or window was opened, as text in the player's language. Returns an empty string if the
	/// parameter is missing.
	/// </summary>
	public static string GetText(this object?[] paras, int index) => paras.Length > index ? ToText(paras[index]) : "";

	internal static string ToText(object? value) => value switch
	{
		null => "",
		string text => text,
		MtfText text => text,
		_ => value.ToString() ?? "",
	};
}
