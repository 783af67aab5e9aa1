using System.Text.RegularExpressions;

namespace Base;

/// <summary>What a player's name may be made of.</summary>
public static partial class PlayerName
{
	/// <summary>In letters. Chinese, Japanese and Korean signs take the room of two.</summary>
	public const int MaxWidth = 16;

	public static bool IsWide(char sign) => sign >= '\u2E80';

	/// <summary>The room that a name takes, in letters.</summary>
	public static int Width(string name) => name.Length + name.Count(IsWide);

	/// <summary>Letters and digits of any language that the game is written in. Signs that others would see as a box, or not at all, are out.</summary>
	public static bool IsValid(string name) => name.Length <= MaxWidth && Pattern().IsMatch(name);

	// Latin, Cyrillic, Thai, Japanese, Chinese, Korean. Accents only as part of their letter, or two names could look the same.
	[GeneratedRegex(@"^(?!\p{M})(?:(?=[\p{L}\p{M}\p{Nd}])[0-9A-Za-zÀ-ſƠơƯưȘ-țḀ-ỿЀ-ӿก-๙々ぁ-ゖァ-ヺー一-龥가-힣])+\z")]
	private static partial Regex Pattern();
}
