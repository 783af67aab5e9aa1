using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>A line of text with a caret and a selection, which can be edited with the keyboard.</summary>
sealed class EditableLine
{
	public string Text { get; private set; } = "";

	public int Caret { get; private set; }

	/// <summary>
	/// The end of the selection that doesn't move with the caret. If nothing is selected, this is the position of the caret.
	/// </summary>
	int anchor;

	public int From => Math.Min(anchor, Caret);

	public int To => Math.Max(anchor, Caret);

	public string SelectedText => Text[From..To];

	/// <summary>The valid positions of the caret. It can't be placed between a letter and its combining accents.</summary>
	public int[] Stops => [.. StringInfo.ParseCombiningCharacters(Text), Text.Length];

	int Before => Stops.LastOrDefault(stop => stop < Caret);

	int After => Stops.FirstOrDefault(stop => stop > Caret, Text.Length);

	/// <summary>
	/// Replaces the whole text. If the caret was at the end, it moves to the new end. Otherwise, it keeps its position if possible.
	/// </summary>
	public void Set(string text)
	{
		var place = Caret == Text.Length ? text.Length : Caret;
		Text = text;
		Move(Stops.Last(stop => stop <= place));
	}

	/// <param name="marking">Whether to extend the selection to the new position of the caret</param>
	public void Move(int place, bool marking = false) => (Caret, anchor) = (place, marking ? anchor : place);

	public void SelectAll() => (anchor, Caret) = (0, Text.Length);

	/// <summary>Replaces the selection with a text, or inserts the text at the caret.</summary>
	/// <param name="limit">The maximum length of the text, in UTF-16 characters, or 0 for no limit</param>
	/// <param name="validate">
	/// A function that checks each typed character. Returns the character to insert, or '\0' to reject the typed one
	/// </param>
	public void Write(string typed, int limit, Func<string, int, char, char>? validate)
	{
		foreach (var sign in typed.Trim('\r', '\n').ReplaceLineEndings(" ").EnumerateRunes())
		{
			var units = string.Concat(sign.ToString().Select(unit => validate?.Invoke(Text, From, unit) ?? unit));
			if (sign == Rune.ReplacementChar || units.Any(char.IsControl))
				continue;
			if (limit > 0 && Text.Length - (To - From) + units.Length > limit)
				return;
			Replace(From, To, units);
		}
	}

	public void HandleKey(string key)
	{
		var marked = From < To;
		switch (key)
		{
			case "Backspace" or "Delete" when marked: Replace(From, To, ""); break;
			// Backspace only deletes the last typed character, which may be a combining accent or a Thai vowel.
			case "Backspace": Replace(Math.Max(0, Caret - (Caret > 1 && char.IsSurrogatePair(Text, Caret - 2) ? 2 : 1)), Caret, ""); break;
			case "Delete": Replace(Caret, After, ""); break;
			case "Left": Move(marked ? From : Before); break;
			case "Right": Move(marked ? To : After); break;
			case "Home": Move(0); break;
			case "End": Move(Text.Length); break;
			case "Shift+Left": Move(Before, marking: true); break;
			case "Shift+Right": Move(After, marking: true); break;
			case "Shift+Home": Move(0, marking: true); break;
			case "Shift+End": Move(Text.Length, marking: true); break;
			case "Control+A": SelectAll(); break;
			case "Control+C" when marked: Device.Shell.Clipboard = SelectedText; break;
			case "Control+X" when marked:
				Device.Shell.Clipboard = SelectedText;
				Replace(From, To, "");
				break;
		}
	}

	void Replace(int from, int to, string with)
	{
		Text = Text[..from] + with + Text[to..];
		Move(from + with.Length);
	}
}
