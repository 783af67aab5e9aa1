namespace ZT4.Client;

/// <summary>Searches the list of a player's hair, clothes and other visible parts.</summary>
public static class AppearanceHelper
{
	public static int FindIndex(Appearance?[] set, Func<Appearance, bool> predicate) => Array.FindIndex(set, a => a != null && predicate(a));

	public static bool IsAllNull(Appearance?[]? set) => set == null || Array.TrueForAll(set, a => a == null);
}
