namespace ZT4.Client;

/// <summary>Searches a set of appearances. A set has one element for each part of the body, which can be null.</summary>
public static class AppearanceHelper
{
	public static int FindIndex(Appearance?[] set, Func<Appearance, bool> predicate) => Array.FindIndex(set, a => a != null && predicate(a));

	public static bool IsAllNull(Appearance?[]? set) => set == null || Array.TrueForAll(set, a => a == null);
}
