using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>A line of text with a caret and a marked stretch, and what keys do to them. No step ever parts a surrogate pair.</summary>
sealed class EditableLine
{
	public string Text { get; private set; } = "";

	public int Caret { get; private set; }

	/// <summary>The other end of what is marked; the caret itself when nothing is.</summary>
	int anchor;

	public int From => Math.Min(anchor, Caret);

	public int To => Math.Max(anchor, Caret);

	public string SelectedText => Text[From..To];

	/// <summary>Where the caret may stand: between signs as the player sees them, a letter with its accents being one.</summary>
	public int[] Stops => [.. StringInfo.ParseCombiningCharacters(Text), Text.Length];

	int Before => Stops.LastOrDefault(stop => stop < Caret);

	int After => Stops.FirstOrDefault(stop => stop > Caret, Text.Length);

	/// <summary>Another text. The caret keeps its place as far as it can, and stays at the end if it was there.</summary>
	public void Set(string text)
	{
		var place = Caret == Text.Length ? text.Length : Caret;
		Text = text;
		Move(Stops.Last(stop => stop <= place));
	}

	/// <param name="marking">marks what it passes</param>
	public void Move(int place, bool marking = false) => (Caret, anchor) = (place, marking ? anchor : place);

	public void SelectAll() => (anchor, Caret) = (0, Text.Length);

	/// <summary>Writes in place of what is marked.</summary>
	/// <param name="limit">UTF-16 units; 0 for none</param>
	/// <param name="validate">may change or refuse (0) each unit</param>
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
			// Backwards an accent or a Thai vowel goes by itself, as it was typed.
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
