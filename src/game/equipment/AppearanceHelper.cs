namespace ZT4.Client;

/// <summary>Looks through a set of appearances, one slot for each part of the body, empty ones included.</summary>
public static class AppearanceHelper
{
	public static int FindIndex(Appearance?[] set, Func<Appearance, bool> predicate) => Array.FindIndex(set, a => a != null && predicate(a));

	public static Appearance? Find(Appearance?[] set, Func<Appearance, bool> predicate) => Array.Find(set, a => a != null && predicate(a));

	public static void Delete(Appearance?[] set, Func<Appearance, bool> predicate)
	{
		var index = FindIndex(set, predicate);
		if (index >= 0)
			set[index] = null;
	}

	public static bool IsAllNull(Appearance?[]? set) => set == null || Array.TrueForAll(set, a => a == null);
}
