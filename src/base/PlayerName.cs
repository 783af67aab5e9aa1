using System.Text.RegularExpressions;

namespace Base;

/// <summary>Defines which player names are valid.</summary>
public static partial class PlayerName
{
	/// <summary>
	/// The maximum length of a player's name. Text fields and suggested names count Chinese, Japanese and Korean characters as two letters.
	/// </summary>
	public const int MaxWidth = 16;

	public static bool IsWide(char character) => character >= '\u2E80';

	/// <summary>Returns the length of a player's name, in which wide characters count as two letters.</summary>
	public static int Width(string name) => name.Length + name.Count(IsWide);

	/// <summary>
	/// Whether a name is short enough and contains only letters and digits of the game's languages. Other characters might be invisible or
	/// missing in the fonts.
	/// </summary>
	public static bool IsValid(string name) => name.Length <= MaxWidth && Pattern().IsMatch(name);

	// Allows Latin, Cyrillic, Thai, Japanese, Chinese and Korean letters. A name can't start with a combining accent.
	[GeneratedRegex(@"^(?!\p{M})(?:(?=[\p{L}\p{M}\p{Nd}])[0-9A-Za-zÀ-ſƠơƯưȘ-țḀ-ỿЀ-ӿก-๙々ぁ-ゖァ-ヺー一-龥가-힣])+\z")]
	private static partial Regex Pattern();
}
