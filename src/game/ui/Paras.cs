using Base;

namespace ZT4.Client;

/// <summary>
/// Reads the parameters that a screen was opened with. If a parameter is missing or has the wrong type, the default value is returned.
/// </summary>
public static class Paras
{
	public static T? Get<T>(this object?[] paras, int place)
	{
		if (paras.Length <= place)
			return default;
		if (paras[place] is T value)
			return value;
		// A lambda that ends with an assignment returns a value, so the compiler may have created a Func instead of an Action.
		if (paras[place] is Delegate other && typeof(T).IsSubclassOf(typeof(Delegate)))
			Log.Error($"A screen expected a {typeof(T)} but was opened with a {other.GetType()}");
		return default;
	}

	/// <summary>Returns a parameter as a string. Localised texts are converted for display.</summary>
	public static string GetText(this object?[] paras, int place) => paras.Length > place ? TextOf(paras[place]) : "";

	internal static string TextOf(object? value) => value switch
	{
		null => "",
		string text => text,
		MtfText text => text,
		_ => value.ToString() ?? "",
	};
}
