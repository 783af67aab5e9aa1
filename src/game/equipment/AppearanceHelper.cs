namespace ZT4.Client;

/// <summary>Looks through a set of appearances, one slot for each part of the body, empty ones included.</summary>
public static class AppearanceHelper
{
	public static int FindIndex(Appearance?[] set, Func<Appearance, bool> predicate) => Array.FindIndex(set, a => a != null && predicate(a));

	public static bool IsAllNull(Appearance?[]? set) => set == null || Array.TrueForAll(set, a => a == null);
}
