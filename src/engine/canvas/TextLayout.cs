using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>
/// Breaks a text into lines and finds the font size at which it fits. Parts of the text can be coloured with &lt;color=#…&gt; and
/// &lt;/color&gt;.
/// </summary>
sealed class TextLayout
{
	/// <summary>
	/// The smallest size to which a single-line text shrinks before it's broken into several lines, relative to the full font size.
	/// </summary>
	const float ShrinkBeforeBreak = 0.75f;

	/// <summary>The smallest size to which a text shrinks before long words are broken, relative to the full font size.</summary>
	const float ShrinkBeforeSplit = 0.6f;

	/// <summary>The shortest lines that can end early together with a clause or a phrase, relative to the maximum line width.</summary>
	const float ShortestClause = 0.35f, ShortestPhrase = 0.6f;

	const float LineHeight = 1.2f, HighLineHeight = 1.4f;

	/// <summary>Thai vowels that are written before their consonant and must stay on the same line as this consonant.</summary>
	const string LeadingVowels = "เแโใไ";

	/// <summary>Thai characters that must stay on the same line as the consonant before them.</summary>
	const string TrailingVowels = "ะาำๅๆฯ";

	readonly TextStyle style;
	readonly string text;
	readonly List<(int Start, Colour? Colour)> colours = [];

	/// <summary>Whether words can be broken if they are longer than a line.</summary>
	bool splitsWords;

	/// <summary>Whether the text contains colour tags.</summary>
	public bool Coloured => colours.Count > 0;

	/// <summary>The text without colour tags.</summary>
	public string Plain => text;

	public IReadOnlyList<TextLine> Lines { get; private set; }

	public float Size { get; private set; }

	/// <summary>The distance between the baselines of two lines, in canvas units.</summary>
	public float Pitch => Size * pitch;

	readonly float pitch;

	/// <summary>The size of the whole text, in canvas units.</summary>
	public Vector2 Box => new(Lines.Max(static l => l.Width) * Size, Lines.Count * Pitch);

	/// <summary>A placeholder character in the text that reserves space for an icon.</summary>
	public const char Gap = '\uFFFC';

	readonly IReadOnlyList<float> gaps;

	/// <param name="room">The available space in canvas units, where 0 means unlimited</param>
	/// <param name="gaps">
	/// The width of each gap for an icon, in canvas units at the full font size. U+FFFC characters in the text mark the gaps
	/// </param>
	public TextLayout(string marked, TextStyle style, Vector2 room, IReadOnlyList<float>? gaps = null)
	{
		this.style = style;
		this.gaps = gaps ?? [];
		// Replace control characters, because fonts draw them as boxes. Keep
		// the length of the text, so that all character indices stay valid.
		text = (style.RichText ? ReadColours(marked) : marked).Replace('\t', ' ').Replace('\r', '\u200B');
		pitch = style.LineSpacing * (IsThai || text.AsSpan().ContainsAnyInRange('\u1EA0', '\u1EF9') ? HighLineHeight : LineHeight);
		Size = style.Size;
		splitsWords = !style.BestFit;
		Lines = Break(style.Wrap && room.X > 0 ? room.X / Size : 0);
		if (style.BestFit && room.X > 0)
			Fit(room);
		// Avoid a very short last line, except in Thai text, where this could break words.
		if (room.X > 0 && HasShortLastLine(Lines) && !(splitsWords && IsThai))
			LengthenLastLine(room.X / Size);
		if (style.Ellipsis && room.X > 0 && Lines is [{ } only] && only.Width * Size > room.X + 0.5f)
			Lines = [Cut(only, room.X / Size)];
	}

	bool IsThai => text.AsSpan().ContainsAnyInRange('\u0E00', '\u0E7F');

	string ReadColours(string marked)
	{
		var at = marked.IndexOf("<color=", StringComparison.Ordinal);
		if (at < 0)
			return marked;
		var plain = new System.Text.StringBuilder(marked, 0, at, marked.Length);
		Stack<Colour> open = [];
		for (var i = at; i < marked.Length; i++)
			if (marked.AsSpan(i).StartsWith("<color=") && marked.IndexOf('>', i) is > 0 and var end
				&& Colour.TryParse(marked[(i + 7)..end].Trim('"'), out var colour))
			{
				open.Push(colour);
				colours.Add((plain.Length, colour));
				i = end;
			}
			else if (marked.AsSpan(i).StartsWith("</color>") && open.TryPop(out _))
			{
				colours.Add((plain.Length, open.TryPeek(out var outer) ? outer : null));
				i += 7;
			}
			else
				plain.Append(marked[i]);
		return plain.ToString();
	}

	void Fit(Vector2 room)
	{
		if (!style.Wrap)
		{
			var share = MathF.Min(1, MathF.Min(room.X / MathF.Max(1, Box.X), Height(room) / MathF.Max(1, Box.Y)));
			if (share >= 0.999f)
				return;
			if (share >= ShrinkBeforeBreak || style.Ellipsis || !TryBroken(room, style.Size * MathF.Max(share, style.MinSize / style.Size)))
				Size = MathF.Max(style.Size * (style.Ellipsis ? MathF.Max(share, ShrinkBeforeBreak) : share), MathF.Min(style.MinSize, style.Size));
			return;
		}
		while (Size > style.MinSize && (Box.X > room.X + 0.5f || Box.Y > Height(room)))
		{
			Size = MathF.Max(style.MinSize, Size * 0.95f);
			splitsWords = Size <= MathF.Max(style.MinSize, style.Size * (IsThai ? ShrinkBeforeBreak : ShrinkBeforeSplit));
			Lines = Break(room.X / Size);
		}
	}

	// The text may slightly exceed the available height, because most characters don't fill the full height of a line.
	float Height(Vector2 room) => room.Y + Size * (Lines.Count == 1 ? 0.35f : 0.1f);

	/// <summary>
	/// Breaks the text into several lines if this allows a larger font size than a single line. Returns whether the text was broken.
	/// </summary>
	bool TryBroken(Vector2 room, float sizeInOne)
	{
		var one = Lines;
		for (Size = style.Size; Size > sizeInOne; Size *= 0.95f)
		{
			splitsWords = IsThai && Size <= style.Size * ShrinkBeforeBreak;
			Lines = Break(room.X / Size);
			if (Box.X <= room.X + 0.5f && Box.Y <= Height(room))
				return true;
		}
		(Size, Lines) = (style.Size, one);
		return false;
	}

	/// <summary>Whether the last line is much shorter than the line above.</summary>
	bool HasShortLastLine(IReadOnlyList<TextLine> lines) =>
		lines is [.., var above, var last] && last.Width < above.Width / 3 && text[last.Start - 1] != '\n';

	/// <summary>Makes the lines narrower, so that more words move to the last line.</summary>
	void LengthenLastLine(float room)
	{
		for (var narrower = room * 0.95f; narrower > room * 0.4f && Break(narrower) is var lines && lines.Count == Lines.Count; narrower *= 0.95f)
			if (!HasShortLastLine(lines))
			{
				Lines = lines;
				return;
			}
	}

	/// <param name="room">The maximum line width, relative to the font size. If it's 0, lines only end at the line breaks in the text</param>
	List<TextLine> Break(float room)
	{
		List<TextLine> lines = [];
		for (var start = 0; start <= text.Length;)
		{
			var end = text.IndexOf('\n', start);
			if (end < 0)
				end = text.Length;
			BreakParagraph(start, end, room, lines);
			start = end + 1;
		}
		return lines;
	}

	void BreakParagraph(int start, int end, float room, List<TextLine> lines)
	{
		var whole = Line(start, end);
		if (room <= 0 || whole.Width <= room)
		{
			lines.Add(whole);
			return;
		}
		for (int from = start, fits = start; from < end;)
		{
			var next = NextBreak(fits, end);
			if (fits > from && Line(from, Trim(from, next)).Width > room)
			{
				fits = FindNaturalBreak(from, fits, end, room) ?? KeepLoanword(from, fits, room);
				lines.Add(Line(from, Trim(from, fits)));
				from = fits;
			}
			else if (splitsWords && fits == from && Line(from, Trim(from, next)).Width > room
				&& Split(from, Trim(from, next), room) is var split && split < Trim(from, next))
			{
				lines.Add(Line(from, split));
				from = fits = split;
			}
			else if (next >= end)
			{
				lines.Add(Line(from, Trim(from, end)));
				return;
			}
			else
				fits = next;
		}
	}

	/// <summary>
	/// Returns where a Chinese or Japanese line can end together with a sentence, a clause or at least a phrase. The rest of the paragraph
	/// must fit into the next line, and the line mustn't get too short.
	/// </summary>
	int? FindNaturalBreak(int start, int end, int paragraphEnd, float room)
	{
		if (!IsWide(text[end - 1]) && !IsWide(text[end]))
			return null;
		return Find(i => "。！？".Contains(text[i - 1]), ShortestClause) ?? Find(i => "，、；：".Contains(text[i - 1]), ShortestClause)
			// Most Japanese phrases end with hiragana, and the next one begins with a different script.
			?? Find(i => IsHiragana(text[i - 1]) && IsWide(text[i]) && !IsHiragana(text[i]), ShortestPhrase);

		int? Find(Func<int, bool> isNatural, float shortest)
		{
			var i = end;
			while (i > start && !(MayBreak(i) && isNatural(i)))
				i--;
			return i > start && Line(start, i).Width >= room * shortest && Line(i, Trim(i, paragraphEnd)).Width <= room ? i : null;
		}
	}

	static bool IsHiragana(char c) => c is >= '\u3041' and <= '\u3096';

	/// <summary>
	/// If a line break would split a Japanese loanword, moves the break before that word, unless the line would then be more than half empty.
	/// </summary>
	int KeepLoanword(int start, int end, float room)
	{
		var word = end;
		while (word > start && (!MayBreak(word) || IsKatakana(text[word]) && IsKatakana(text[word - 1])))
			word--;
		return word > start && Line(start, Trim(start, word)).Width >= room / 2 ? word : end;
	}

	static bool IsKatakana(char c) => c is >= '\u30A1' and <= '\u30FA' or 'ー';

	/// <summary>
	/// Returns the index at which to break a long word: after the last character that fits or, in Thai, between two syllables.
	/// </summary>
	int Split(int start, int end, float room)
	{
		const int LongestSyllable = 8;
		var word = Line(start, end);
		int last = 0, syllable = 0;
		for (var i = start; (i += StringInfo.GetNextTextElementLength(text.AsSpan(i, end - i))) < end && (last == 0 || word.PlaceOf(i) <= room);)
		{
			if (LeadingVowels.Contains(text[i - 1]) || TrailingVowels.Contains(text[i]))
				continue;
			last = i;
			if (LeadingVowels.Contains(text[i]) || "ะำๆ".Contains(text[i - 1]))
				syllable = i;
		}
		return last == 0 ? end : syllable > 0 && last - syllable <= LongestSyllable ? syllable : last;
	}

	int Trim(int start, int end)
	{
		while (end > start && text[end - 1] is ' ' or '\u200B')
			end--;
		return end;
	}

	int NextBreak(int at, int end)
	{
		for (var i = at + 1; i < end; i++)
			if (MayBreak(i))
				return i;
		return end;
	}

	// Lines can break after spaces and hyphens, and between Chinese or Japanese characters. They can't break after a minus sign, before closing
	// punctuation or after opening punctuation.
	bool MayBreak(int i)
	{
		const string NeverFirst = "。，、．！？；：）」』】》〉…ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ!?,.;:)%", NeverLast = "（「『【《〈(";
		char last = text[i - 1], next = text[i];
		return next is not (' ' or '\u200B')
			&& (last is ' ' or '\u200B' || last == '-' && !char.IsDigit(next) || IsWide(next) || IsWide(last))
			&& !NeverFirst.Contains(next) && !NeverLast.Contains(last) && !char.IsLowSurrogate(next);
	}

	// Whether lines can break before and after a character, as in Chinese and Japanese. Lines of Korean text can only break at spaces.
	static bool IsWide(char c) => c is >= '\u2E80' and < '\uAC00' or >= '\uF900' and < '\uFB00' or >= '\uFF00' and < '\uFFF0';

	TextLine Line(int start, int end)
	{
		List<TextSpan> spans = [];
		var own = TextFace.Named(style.Font);
		var x = 0f;
		TextFace? face = null;
		var (from, colour) = (start, ColourAt(start));
		for (var i = start; i < end;)
		{
			var sign = char.IsSurrogatePair(text, i) ? char.ConvertToUtf32(text, i) : text[i];
			// Use the font of the previous character for spaces and combining marks.
			var wanted = face != null && sign is ' ' or >= 0x300 and < 0x370 or 0x200B or 0x200D or 0xFE0F ? face : own.For(sign);
			if (face != null && (wanted != face || ColourAt(i) != colour || sign == Gap || text[i - 1] == Gap))
			{
				Add(i);
				(from, colour) = (i, ColourAt(i));
			}
			face = wanted;
			i += sign > 0xFFFF ? 2 : 1;
		}
		if (face != null)
			Add(end);
		return new(start, end - start, [.. spans], x);

		void Add(int to)
		{
			var run = text[from] == Gap ? TextRun.Empty(face!, GapAt(from) / style.Size) : face!.Shape(text[from..to]);
			spans.Add(new(from, x, run, colour));
			x += run.Width;
		}
	}

	float GapAt(int sign)
	{
		var number = text.AsSpan(0, sign).Count(Gap);
		return number < gaps.Count ? gaps[number] : 0;
	}

	Colour? ColourAt(int sign)
	{
		Colour? colour = null;
		foreach (var (start, c) in colours)
			if (start <= sign)
				colour = c;
		return colour;
	}

	TextLine Cut(TextLine line, float room)
	{
		var dots = TextFace.Named(style.Font).Shape("…");
		var end = line.Start + line.Length;
		while (end > line.Start && Line(line.Start, end) is var shorter)
		{
			if (shorter.Width + dots.Width <= room)
				return shorter with
				{
					Spans = [.. shorter.Spans, new(end, shorter.Width, dots, ColourAt(end - 1))],
					Width = shorter.Width + dots.Width
				};
			end -= end > line.Start + 1 && char.IsLowSurrogate(text[end - 1]) ? 2 : 1;
		}
		return line;
	}
}
