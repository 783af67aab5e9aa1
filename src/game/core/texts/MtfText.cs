namespace ZT4.Client;

/// <summary>One text in the player's language. It can have several parts: pages of a prompt, or other wordings.</summary>
public sealed record MtfText(string ID, List<string> Text, int LengthLimit, TextType TextType)
{
	static readonly List<string> noParts = ["", "", "", ""];

	/// <summary>A part as it stands in the table, line breaks still written as \n.</summary>
	public string this[int part] => Text.Count == 0 ? "" : Text[part];

	/// <summary>The first part as the player reads it.</summary>
	public static implicit operator string(MtfText text) => text[0].Replace("\\n", "\n");

	/// <summary>All parts.</summary>
	public static implicit operator List<string>(MtfText text) => text.Text.Count == 0 ? noParts : text.Text;

	public override string ToString() => this[0];
}
