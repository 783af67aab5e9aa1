/*
 * Builds the tab image path for a number's rarity, which must be 1 to 6.
 */
namespace ZT4.Client;

public static class JerseyNumberPartHelper
{
	public const int COUNT = 6;

	static readonly string[] colours = ["green", "blue", "Violet", "orange", "Red", "black"];

	public static string GetTexPath(int rarity, bool selected) => $"UI/Number/{(selected ? "tabSelection" : "tab")}_number_{colours[rarity - 1]}";
}
