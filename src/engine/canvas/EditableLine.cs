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

	public int SelectionStart => Math.Min(anchor, Caret);

	public int SelectionEnd => Math.Max(anchor, Caret);

	public string SelectedText => Text[SelectionStart..SelectionEnd];

	/// <summary>The valid positions of the caret. It can't be placed between a letter and its combining accents.</summary>
	public int[] CaretStops => [.. StringInfo.ParseCombiningCharacters(Text), Text.Length];

	int PreviousStop => CaretStops.LastOrDefault(stop => stop < Caret);

	int NextStop => CaretStops.FirstOrDefault(stop => stop > Caret, Text.Length);

	/// <summary>
	/// Replaces the whole text. If the caret was at the end, it moves to the new end. Otherwise, it keeps its position if possible.
	/// </summary>
	public void Set(string text)
	{
		var position = Caret == Text.Length ? text.Length : Caret;
		Text = text;
		Move(CaretStops.Last(stop => stop <= position));
	}

	/// <param name="extendSelection">Whether to extend the selection to the new position of the caret</param>
	public void Move(int position, bool extendSelection = false) => (Caret, anchor) = (position, extendSelection ? anchor : position);

	public void SelectAll() => (anchor, Caret) = (0, Text.Length);

	/// <summary>Replaces the selection with a text, or inserts the text at the caret.</summary>
	/// <param name="limit">The maximum length of the text, in UTF-16 characters, or 0 for no limit</param>
	/// <param name="validate">
	/// A function that checks each typed character. Returns the character to insert, or '\0' to reject the typed one
	/// </param>
	public void Insert(string typed, int limit, Func<string, int, char, char>? validate)
	{
		foreach (var rune in typed.Trim('\r', '\n').ReplaceLineEndings(" ").EnumerateRunes())
		{
			var units = string.Concat(rune.ToString().Select(unit => validate?.Invoke(Text, SelectionStart, unit) ?? unit));
			if (rune == Rune.ReplacementChar || units.Any(char.IsControl))
				continue;
			if (limit > 0 && Text.Length - (SelectionEnd - SelectionStart) + units.Length > limit)
				return;
			Replace(SelectionStart, SelectionEnd, units);
		}
	}

	public void HandleKey(string key)
	{
		var hasSelection = SelectionStart < SelectionEnd;
		switch (key)
		{
			case "Backspace" or "Delete" when hasSelection: Replace(SelectionStart, SelectionEnd, ""); break;
			// Backspace only deletes the last typed character, which may be a combining accent or a Thai vowel.
			case "Backspace": Replace(Math.Max(0, Caret - (Caret > 1 && char.IsSurrogatePair(Text, Caret - 2) ? 2 : 1)), Caret, ""); break;
			case "Delete": Replace(Caret, NextStop, ""); break;
			case "Left": Move(hasSelection ? SelectionStart : PreviousStop); break;
			case "Right": Move(hasSelection ? SelectionEnd : NextStop); break;
			case "Home": Move(0); break;
			case "End": Move(Text.Length); break;
			case "Shift+Left": Move(PreviousStop, extendSelection: true); break;
			case "Shift+Right": Move(NextStop, extendSelection: true); break;
			case "Shift+Home": Move(0, extendSelection: true); break;
			case "Shift+End": Move(Text.Length, extendSelection: true); break;
			case "Control+A": SelectAll(); break;
			case "Control+C" when hasSelection: Device.Shell.Clipboard = SelectedText; break;
			case "Control+X" when hasSelection:
				Device.Shell.Clipboard = SelectedText;
				Replace(SelectionStart, SelectionEnd, "");
				break;
		}
	}

	void Replace(int from, int to, string with)
	{
		Text = Text[..from] + with + Text[to..];
		Move(from + with.Length);
	}
}
