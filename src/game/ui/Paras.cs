using Base;

namespace ZT4.Client;

/// <summary>
/// Reads the parameters with which a view or window was opened. Returns the default value if a parameter is missing or has the wrong type.
/// </summary>
public static class Paras
{
	public static T? Get<T>(this object?[] paras, int place)
	{
		if (paras.Length <= place)
			return default;
		if (paras[place] is T value)
			return value;
		// Report a callback of the wrong type. This usually happens when the compiler creates a Func instead of an Action for a lambda.
		if (paras[place] is Delegate other && typeof(T).IsSubclassOf(typeof(Delegate)))
			Log.Error($"A screen expected a {typeof(T)} but was opened with a {other.GetType()}");
		return default;
	}

	/// <summary>
	/// Returns one of the parameters with which a view or window was opened, as text in the player's language. Returns an empty string if the
	/// parameter is missing.
	/// </summary>
	public static string GetText(this object?[] paras, int place) => paras.Length > place ? TextOf(paras[place]) : "";

	internal static string TextOf(object? value) => value switch
	{
		null => "",
		string text => text,
		MtfText text => text,
		_ => value.ToString() ?? "",
	};
}
