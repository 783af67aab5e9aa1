namespace ZT4.Client;

/// <summary>Reads the ordered values that opening a screen hands to it. A missing or other value gives the default.</summary>
public static class Paras
{
	public static T? Get<T>(this object?[] paras, int place) => paras.Length > place && paras[place] is T value ? value : default;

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
