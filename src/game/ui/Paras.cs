using Base;

namespace ZT4.Client;

/// <summary>Reads the ordered values that opening a screen hands to it. A missing or other value gives the default.</summary>
public static class Paras
{
	public static T? Get<T>(this object?[] paras, int place)
	{
		if (paras.Length <= place)
			return default;
		if (paras[place] is T value)
			return value;
		// A lambda that ends in an assignment returns its value, and then is no Action.
		if (paras[place] is Delegate other && typeof(T).IsSubclassOf(typeof(Delegate)))
			Log.Error($"A screen expected a {typeof(T)} but was opened with a {other.GetType()}");
		return default;
	}

	/// <summary>A string, or a looked-up text in the form that players read.</summary>
	public static string GetText(this object?[] paras, int place) => paras.Length > place ? TextOf(paras[place]) : "";

	internal static string TextOf(object? value) => value switch
	{
		null => "",
		string text => text,
		MtfText text => text,
		_ => value.ToString() ?? "",
	};
}
