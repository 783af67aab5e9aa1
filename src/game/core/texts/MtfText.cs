namespace ZT4.Client;

/// <summary>A text in the player's language, which can have several parts, for example the pages of a message.</summary>
public sealed record MtfText(string ID, List<string> Text, int LengthLimit, TextType TextType)
{
	static readonly List<string> noParts = ["", "", "", ""];

	/// <summary>
	/// Returns one part of the text, for example a page of a message. Line breaks in this part are still written as "\n", as in the text
	/// table.
	/// </summary>
	public string this[int part] => Text.Count == 0 ? "" : Text[part];

	/// <summary>Returns the first part of the text.</summary>
	public static implicit operator string(MtfText text) => text[0].Replace("\\n", "\n");

	/// <summary>Returns all parts of the text.</summary>
	public static implicit operator List<string>(MtfText text) => text.Text.Count == 0 ? noParts : text.Text;

	public override string ToString() => this[0];
}
