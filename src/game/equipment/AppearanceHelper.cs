namespace ZT4.Client;

/// <summary>Helper methods for arrays of a player's visible parts, such as hair and clothes. Missing parts are null.</summary>
public static class AppearanceHelper
{
	public static int FindIndex(Appearance?[] appearances, Func<Appearance, bool> predicate) =>
		Array.FindIndex(appearances, a => a != null && predicate(a));

	public static bool IsAllNull(Appearance?[]? appearances) => appearances == null || Array.TrueForAll(appearances, a => a == null);
}
