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

	/// <summary>
	/// The smallest size to which a long Chinese or Japanese text shrinks to avoid split words, relative to the size at which it fits.
	/// </summary>
	const float ShrinkToKeepWords = 0.9f;

	/// <summary>
	/// The cost of splitting a Chinese or Japanese word. <see cref="FindBestBreaks"/> chooses the line breaks with the lowest total cost.
	/// </summary>
	const float WordCost = 8;

	/// <summary>The cost of an additional line, normally and if there is enough space for it.</summary>
	const float LineCost = 20, ReducedLineCost = 2;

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

	float currentLineCost = LineCost;

	/// <summary>Whether the text contains colour tags.</summary>
	public bool HasColours => colours.Count > 0;

	/// <summary>The text without colour tags.</summary>
	public string PlainText => text;

	public IReadOnlyList<TextLine> Lines { get; private set; }

	public float FontSize { get; private set; }

	/// <summary>The distance between the baselines of two lines, in canvas units.</summary>
	public float LineDistance => FontSize * relativeLineHeight;

	readonly float relativeLineHeight;

	/// <summary>The size of the whole text, in canvas units.</summary>
	public Vector2 TextSize => new(Lines.Max(static l => l.Width) * FontSize, Lines.Count * LineDistance);

	/// <summary>A placeholder character in the text that reserves space for an icon.</summary>
	public const char Gap = '\uFFFC';

	readonly IReadOnlyList<float> gaps;

	/// <param name="availableSize">The available space in canvas units, where 0 means unlimited</param>
	/// <param name="gaps">
	/// The width of each gap for an icon, in canvas units at the full font size. U+FFFC characters in the text mark the gaps
	/// </param>
	public TextLayout(string taggedText, TextStyle style, Vector2 availableSize, IReadOnlyList<float>? gaps = null)
	{
		this.style = style;
		this.gaps = gaps ?? [];
		// Replace control characters, because fonts draw them as boxes. Keep
		// the length of the text, so that all character indices stay valid.
		text = (style.RichText ? ReadColours(taggedText) : taggedText).Replace('\t', ' ').Replace('\r', '\u200B');
		relativeLineHeight = style.LineSpacing
			* (IsThai || text.AsSpan().ContainsAnyInRange('\u1EA0', '\u1EF9') ? HighLineHeight : LineHeight);
		FontSize = style.Size;
		splitsWords = !style.BestFit;
		Lines = BreakLines(style.Wrap && availableSize.X > 0 ? availableSize.X / FontSize : 0);
		if (style.BestFit && availableSize.X > 0)
			ShrinkToFit(availableSize);
		if (style.Wrap && availableSize is { X: > 0, Y: > 0 } && SplitsWord(Lines))
			AvoidSplitWords(availableSize);
		// Avoid a very short last line, except in Thai text, where this could break words.
		if (availableSize.X > 0 && HasShortLastLine(Lines) && !(splitsWords && IsThai))
			LengthenLastLine(availableSize.X / FontSize);
		if (style.Ellipsis && availableSize.X > 0 && Lines is [{ } singleLine] && singleLine.Width * FontSize > availableSize.X + 0.5f)
			Lines = [Truncate(singleLine, availableSize.X / FontSize)];
	}

	bool IsThai => text.AsSpan().ContainsAnyInRange('\u0E00', '\u0E7F');

	string ReadColours(string taggedText)
	{
		var firstTag = taggedText.IndexOf("<color=", StringComparison.Ordinal);
		if (firstTag < 0)
			return taggedText;
		var plain = new System.Text.StringBuilder(taggedText, 0, firstTag, taggedText.Length);
		Stack<Colour> openTags = [];
		for (var i = firstTag; i < taggedText.Length; i++)
			if (taggedText.AsSpan(i).StartsWith("<color=") && taggedText.IndexOf('>', i) is > 0 and var tagEnd
				&& Colour.TryParse(taggedText[(i + 7)..tagEnd].Trim('"'), out var colour))
			{
				openTags.Push(colour);
				colours.Add((plain.Length, colour));
				i = tagEnd;
			}
			else if (taggedText.AsSpan(i).StartsWith("</color>") && openTags.TryPop(out _))
			{
				colours.Add((plain.Length, openTags.TryPeek(out var outer) ? outer : null));
				i += 7;
			}
			else
				plain.Append(taggedText[i]);
		return plain.ToString();
	}

	void ShrinkToFit(Vector2 availableSize)
	{
		if (!style.Wrap)
		{
			var scale = MathF.Min(1, MathF.Min(availableSize.X / MathF.Max(1, TextSize.X),
				AvailableHeight(availableSize) / MathF.Max(1, TextSize.Y)));
			if (scale >= 0.999f)
				return;
			if (scale >= ShrinkBeforeBreak || style.Ellipsis
				|| !TryBreakLines(availableSize, style.Size * MathF.Max(scale, style.MinSize / style.Size)))
				FontSize = MathF.Max(style.Size * (style.Ellipsis ? MathF.Max(scale, ShrinkBeforeBreak) : scale),
					MathF.Min(style.MinSize, style.Size));
			return;
		}
		while (FontSize > style.MinSize && (TextSize.X > availableSize.X + 0.5f || TextSize.Y > AvailableHeight(availableSize)))
		{
			FontSize = MathF.Max(style.MinSize, FontSize * 0.95f);
			splitsWords = FontSize <= MathF.Max(style.MinSize, style.Size * (IsThai ? ShrinkBeforeBreak : ShrinkBeforeSplit));
			Lines = BreakLines(availableSize.X / FontSize);
		}
	}

	// The text may slightly exceed the available height, because most characters don't fill the full height of a line.
	float AvailableHeight(Vector2 availableSize) => availableSize.Y + FontSize * (Lines.Count == 1 ? 0.35f : 0.1f);

	/// <summary>
	/// Breaks the text into several lines if this allows a larger font size than a single line. Returns whether the text was broken.
	/// </summary>
	bool TryBreakLines(Vector2 availableSize, float singleLineSize)
	{
		var singleLine = Lines;
		for (FontSize = style.Size; FontSize > singleLineSize; FontSize *= 0.95f)
		{
			splitsWords = IsThai && FontSize <= style.Size * ShrinkBeforeBreak;
			Lines = BreakLines(availableSize.X / FontSize);
			if (TextSize.X <= availableSize.X + 0.5f && TextSize.Y <= AvailableHeight(availableSize))
				return true;
		}
		(FontSize, Lines) = (style.Size, singleLine);
		return false;
	}

	/// <summary>Whether a line break splits a Chinese or Japanese word.</summary>
	bool SplitsWord(IReadOnlyList<TextLine> lines) => lines.Skip(1).Any(line => line.Length > 0 && text[line.Start - 1] != '\n'
		&& (IsWide(text[line.Start - 1]) || IsWide(text[line.Start])) && BreakCost(line.Start) >= WordCost);

	/// <summary>Tries to keep all Chinese or Japanese words together by adding lines or, in a long text, by shrinking it a little.</summary>
	void AvoidSplitWords(Vector2 availableSize)
	{
		var (size, lines) = (FontSize, Lines);
		var smallest = style.BestFit && lines.Count > 2 ? MathF.Max(size * ShrinkToKeepWords, style.MinSize) : size;
		currentLineCost = ReducedLineCost;
		for (; FontSize >= smallest; FontSize *= 0.95f)
		{
			Lines = BreakLines(availableSize.X / FontSize);
			if (!SplitsWord(Lines) && TextSize.X <= availableSize.X + 0.5f && TextSize.Y <= AvailableHeight(availableSize))
				return;
		}
		(FontSize, Lines, currentLineCost) = (size, lines, LineCost);
	}

	/// <summary>Whether the last line is much shorter than the line above.</summary>
	bool HasShortLastLine(IReadOnlyList<TextLine> lines) =>
		lines is [.., var above, var last] && last.Width < above.Width / 3 && text[last.Start - 1] != '\n';

	/// <summary>Makes the lines narrower, so that more words move to the last line.</summary>
	void LengthenLastLine(float maxWidth)
	{
		for (var narrower = maxWidth * 0.95f;
			narrower > maxWidth * 0.4f && BreakLines(narrower) is var lines && lines.Count == Lines.Count;
			narrower *= 0.95f)
			if (!HasShortLastLine(lines))
			{
				Lines = lines;
				return;
			}
	}

	/// <param name="maxWidth">The maximum line width, relative to the font size, or 0 to only use the line breaks in the text</param>
	List<TextLine> BreakLines(float maxWidth)
	{
		List<TextLine> lines = [];
		for (var start = 0; start <= text.Length;)
		{
			var end = text.IndexOf('\n', start);
			if (end < 0)
				end = text.Length;
			BreakParagraph(start, end, maxWidth, lines);
			start = end + 1;
		}
		return lines;
	}

	void BreakParagraph(int start, int end, float maxWidth, List<TextLine> lines)
	{
		var fullLine = LayOutLine(start, end);
		if (maxWidth <= 0 || fullLine.Width <= maxWidth)
		{
			lines.Add(fullLine);
			return;
		}
		if (FindBestBreaks(fullLine, end, maxWidth) is { } ends)
		{
			foreach (var lineEnd in ends)
			{
				lines.Add(LayOutLine(start, TrimEnd(start, lineEnd)));
				start = lineEnd;
			}
			return;
		}
		for (int from = start, fits = start; from < end;)
		{
			var next = NextBreak(fits, end);
			if (fits > from && LayOutLine(from, TrimEnd(from, next)).Width > maxWidth)
			{
				lines.Add(LayOutLine(from, TrimEnd(from, fits)));
				from = fits;
			}
			else if (splitsWords && fits == from && LayOutLine(from, TrimEnd(from, next)).Width > maxWidth
				&& FindWordBreak(from, TrimEnd(from, next), maxWidth) is var split && split < TrimEnd(from, next))
			{
				lines.Add(LayOutLine(from, split));
				from = fits = split;
			}
			else if (next >= end)
			{
				lines.Add(LayOutLine(from, TrimEnd(from, end)));
				return;
			}
			else
				fits = next;
		}
	}

	/// <summary>
	/// Returns the best places to end the lines of a Chinese or Japanese paragraph, or null for other languages and for paragraphs with a word
	/// that is longer than a line.
	/// </summary>
	/// <param name="fullLine">The whole paragraph in a single line</param>
	List<int>? FindBestBreaks(TextLine fullLine, int end, float maxWidth)
	{
		// An empty line has the full cost. The last line only counts if it's less than a quarter full.
		const float EmptyLineCost = 5, Tolerance = 0.001f;
		var start = fullLine.Start;
		if (!text[start..end].Any(IsWide))
			return null;

		int[] breaks = [start, .. Enumerable.Range(start + 1, end - start - 1).Where(MayBreak), end];
		var left = Array.ConvertAll(breaks, fullLine.PositionOf);
		var right = Array.ConvertAll(breaks, position => fullLine.PositionOf(TrimEnd(start, position)));
		var last = breaks.Length - 1;
		// The lowest cost of the text after each place, and where its first line ends.
		var best = new (float Cost, int Next)[breaks.Length];
		for (var from = last - 1; from >= 0; from--)
		{
			best[from].Cost = float.PositiveInfinity;
			for (var to = from + 1; to <= last && right[to] - left[from] <= maxWidth + Tolerance; to++)
			{
				var filled = (right[to] - left[from]) / maxWidth;
				var cost = best[to].Cost + currentLineCost + (to == last
					? EmptyLineCost * Math.Max(0, 1 - 4 * filled)
					: EmptyLineCost * (1 - filled) * (1 - filled) + BreakCost(breaks[to]));
				if (cost < best[from].Cost)
					best[from] = (cost, to);
			}
		}
		if (float.IsInfinity(best[0].Cost))
			return null;

		List<int> ends = [];
		for (var at = 0; at < last; ends.Add(breaks[at]))
			at = best[at].Next;
		return ends;
	}

	/// <summary>
	/// Returns the cost of a line break before a character. It's lowest between sentences and highest inside a Japanese loanword.
	/// </summary>
	float BreakCost(int i)
	{
		const float Sentence = 0, Clause = 2, Phrase = 4, Script = 6, Loanword = 40;
		const string VerbStemEndings = "きぎしちびみりけげせべめれえ";
		char last = text[i - 1], next = text[i];
		if ("。！？".Contains(last))
			return Sentence;
		if ("，、；：".Contains(last))
			return Clause;
		// Most Japanese phrases end with hiragana, and the next one begins with a different script. Exceptions are the prefixes お and ご, and
		// compound verbs such as 貼り付ける.
		if (IsHiragana(next) || last is 'お' or 'ご' || i > 1 && VerbStemEndings.Contains(last) && !IsHiragana(text[i - 2]))
			return WordCost;
		if (IsHiragana(last) || " 」』）".Contains(last) || "「『（".Contains(next))
			return Phrase;
		return IsKatakana(last) && IsKatakana(next) ? Loanword : IsKatakana(last) || IsKatakana(next) ? Script : WordCost;
	}

	static bool IsHiragana(char c) => c is >= '\u3041' and <= '\u3096';

	static bool IsKatakana(char c) => c is >= '\u30A1' and <= '\u30FA' or 'ー';

	/// <summary>
	/// Returns the index at which to break a long word: after the last character that fits or, in Thai, between two syllables.
	/// </summary>
	int FindWordBreak(int start, int end, float maxWidth)
	{
		const int LongestSyllable = 8;
		var word = LayOutLine(start, end);
		int last = 0, syllable = 0;
		for (var i = start;
			(i += StringInfo.GetNextTextElementLength(text.AsSpan(i, end - i))) < end && (last == 0 || word.PositionOf(i) <= maxWidth);)
		{
			if (LeadingVowels.Contains(text[i - 1]) || TrailingVowels.Contains(text[i]))
				continue;
			last = i;
			if (LeadingVowels.Contains(text[i]) || "ะำๆ".Contains(text[i - 1]))
				syllable = i;
		}
		return last == 0 ? end : syllable > 0 && last - syllable <= LongestSyllable ? syllable : last;
	}

	int TrimEnd(int start, int end)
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

	TextLine LayOutLine(int start, int end)
	{
		List<TextSpan> spans = [];
		var font = TextFace.Get(style.Font);
		var x = 0f;
		TextFace? face = null;
		var (from, colour) = (start, ColourAt(start));
		for (var i = start; i < end;)
		{
			var codePoint = char.IsSurrogatePair(text, i) ? char.ConvertToUtf32(text, i) : text[i];
			// Use the font of the previous character for spaces and combining marks.
			var wantedFace = face != null && codePoint is ' ' or >= 0x300 and < 0x370 or 0x200B or 0x200D or 0xFE0F
				? face
				: font.FindFor(codePoint);
			if (face != null && (wantedFace != face || ColourAt(i) != colour || codePoint == Gap || text[i - 1] == Gap))
			{
				Add(i);
				(from, colour) = (i, ColourAt(i));
			}
			face = wantedFace;
			i += codePoint > 0xFFFF ? 2 : 1;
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

	float GapAt(int index)
	{
		var number = text.AsSpan(0, index).Count(Gap);
		return number < gaps.Count ? gaps[number] : 0;
	}

	Colour? ColourAt(int index)
	{
		Colour? colour = null;
		foreach (var (start, c) in colours)
			if (start <= index)
				colour = c;
		return colour;
	}

	TextLine Truncate(TextLine line, float maxWidth)
	{
		var ellipsis = TextFace.Get(style.Font).Shape("…");
		var end = line.Start + line.Length;
		while (end > line.Start && LayOutLine(line.Start, end) is var shorter)
		{
			if (shorter.Width + ellipsis.Width <= maxWidth)
				return shorter with
				{
					Spans = [.. shorter.Spans, new(end, shorter.Width, ellipsis, ColourAt(end - 1))],
					Width = shorter.Width + ellipsis.Width
				};
			end -= end > line.Start + 1 && char.IsLowSurrogate(text[end - 1]) ? 2 : 1;
		}
		return line;
	}
}
