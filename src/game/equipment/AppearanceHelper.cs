namespace ZT4.Client;

/// <summary>Searches the list of everything that a player looks like: one appearance for each part of the body.</summary>
public static class AppearanceHelper
{
	public static int FindIndex(Appearance?[] set, Func<Appearance, bool> predicate) => Array.FindIndex(set, a => a != null && predicate(a));

	public static bool IsAllNull(Appearance?[]? set) => set == null || Array.TrueForAll(set, a => a == null);
}
