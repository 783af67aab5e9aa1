using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Draws text on the canvas. The text is only laid out and rendered again when it changes.</summary>
public class Text : Graphic, ILayout
{
	string value = "";
	TextLayout? layout, renderedLayout;
	RenderedText? rendered;
	TextGlyph[][]? glyphs;
	TextStyle layoutStyle;
	Vector2 layoutSize;
	float scale;
	(Colour Text, Colour Outline) renderedColours;
	string layoutText = "";
	(string Text, TextStyle Style, float Width, Vector2 Size) naturalSizeCache;

	public string Value
	{
		get => value;
		set
		{
			value ??= "";
			if (this.value == value)
				return;
			this.value = value;
			InvalidateLayout();
		}
	}

	void InvalidateLayout()
	{
		Node?.Rect?.ContentChanged();
		Node?.Parent?.Rect?.ContentChanged();
	}

	/// <summary>The id of the translated text to show until <see cref="Value"/> is set.</summary>
	public string? Id { get; set; }

	/// <summary>The function that returns the translated text for an id. Set by the game.</summary>
	public static Func<string, string>? Translate { get; set; }

	/// <summary>
	/// Selects the regional font for Chinese, Japanese and Korean characters: "SC", "TC", "JP" or "KR". Some characters look different in each
	/// region.
	/// </summary>
	public static void SetCjkRegion(string region) => TextFace.SetCjkRegion(region);

	/// <summary>The font style: "Bold", "Black" or "BlackItalic".</summary>
	public string Font { get; set; } = "Bold";

	/// <summary>The font size, in canvas units.</summary>
	public float FontSize
	{
		get;
		set
		{
			if (field == value)
				return;
			field = value;
			InvalidateLayout();
		}
	} = 26;

	public TextAlign Align { get; set; } = TextAlign.Center;

	public Colour Outline { get; set; } = Colour.Clear;

	/// <summary>The width of the outline, in canvas units. 0 selects a width that matches the font size.</summary>
	public float OutlineWidth { get; set; }

	/// <summary>The vertical offset of the drop shadow, in canvas units. 0 draws no shadow.</summary>
	public float Shadow { get; set; }

	/// <summary>The decorative style for large text, such as titles and "GOAL!".</summary>
	public TextFinish Finish { get; set; }

	/// <summary>Whether the text shrinks until it fits. It never becomes smaller than <see cref="MinSize"/>.</summary>
	public bool BestFit { get; set; } = true;

	public float MinSize { get; set; } = 14;

	/// <summary>
	/// Whether long lines are wrapped before the text shrinks. If false, <see cref="BestFit"/> shrinks the text first, and only wraps lines if
	/// this isn't enough.
	/// </summary>
	public bool Wrap { get; set; }

	public float LineSpacing { get; set; } = 1;

	/// <summary>Whether text that is too long is cut off with "…".</summary>
	public bool Ellipsis { get; set; }

	/// <summary>Whether &lt;color=#…&gt; tags are interpreted. Turn this off for text that players have written.</summary>
	public bool RichText { get; set; } = true;

	/// <summary>The padding: left, right, top, bottom.</summary>
	public Vector4 Margin { get; set; }

	public string DisplayedText => value.Length == 0 && Id != null ? Translate?.Invoke(Id) ?? Id : value;

	/// <summary>The text to lay out. A derived class can replace its own tags with U+FFFC, which leaves a gap for an icon.</summary>
	protected virtual string LayoutText => DisplayedText;

	/// <summary>The width of each gap for an icon in the text, in canvas units. U+FFFC characters mark the gaps.</summary>
	protected virtual IReadOnlyList<float> Gaps => [];

	TextStyle Style => new(Font, FontSize, Align, Outline, OutlineWidth, Shadow, Finish, BestFit, MinSize, Wrap, LineSpacing, Ellipsis, RichText);

	internal Vector2 AvailableSize => Node.Rect!.Size - new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);

	TextLayout Layout
	{
		get
		{
			var (text, style, size) = (DisplayedText, Style, AvailableSize);
			if (layout == null || text != layoutText || style != layoutStyle || size != layoutSize)
				(layout, layoutText, layoutStyle, layoutSize) = (new(LayoutText, style, size, Gaps), text, style, size);
			return layout;
		}
	}

	/// <summary>The size that the text needs at its full font size.</summary>
	public Vector2 NaturalSize
	{
		get
		{
			var (text, style, width) = (DisplayedText, Style with { BestFit = false, Ellipsis = false }, Wrap ? AvailableSize.X : 0);
			if ((text, style, width) != (naturalSizeCache.Text, naturalSizeCache.Style, naturalSizeCache.Width))
				naturalSizeCache = (text, style, width, new TextLayout(LayoutText, style, new(width, 0), Gaps).TextSize);
			return naturalSizeCache.Size + new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);
		}
	}

	/// <summary>Whether the game's own fonts contain a character. Other characters depend on the fonts of the operating system.</summary>
	public static bool HasCharacter(int codePoint, string font) => TextFace.Get(font).FindShipped(codePoint) != null;

	/// <summary>
	/// Lays out a string as a single line in the font and size of this text, to find the positions of the string's characters.
	/// </summary>
	internal TextLine Measure(string words) =>
		new TextLayout(words, Style with { BestFit = false, Ellipsis = false, Wrap = false }, default).Lines[0];

	public override void SetNativeSize() => Node.Rect!.Size = NaturalSize;

	void ILayout.Arrange(UIRect container) { }

	Vector2 ILayout.Preferred(UIRect container) => NaturalSize;

	/// <summary>Returns the rectangles that a range of characters covers, one per line, in the node's coordinates.</summary>
	public List<(Vector2 Min, Vector2 Max)> AreasOf(int start, int length)
	{
		List<(Vector2, Vector2)> areas = [];
		for (var i = 0; i < Layout.Lines.Count; i++)
		{
			var line = Layout.Lines[i];
			var (from, to) = (Math.Max(start, line.Start), Math.Min(start + length, line.Start + line.Length));
			if (from < to)
				areas.Add(AreaOf(i, from, to));
		}
		return areas;
	}

	/// <summary>
	/// Returns the rectangle that a range of characters covers in one line. If the range is empty, the rectangle has no width and marks the
	/// position between two characters.
	/// </summary>
	internal (Vector2 Min, Vector2 Max) AreaOf(int row, int from, int to)
	{
		var (current, alignment) = (Layout, RenderedText.AlignmentOf(Align));
		var (line, corner) = (current.Lines[row], Node.Rect!.Min + new Vector2(Margin.X, Margin.W));
		var left = corner.X + alignment.X * (layoutSize.X - line.Width * current.FontSize);
		var top = corner.Y + alignment.Y * (layoutSize.Y - current.TextSize.Y) + current.TextSize.Y - row * current.LineDistance;
		return (new(left + line.PositionOf(from) * current.FontSize, top - current.LineDistance),
			new(left + line.PositionOf(to) * current.FontSize, top));
	}

	/// <summary>
	/// Renders each character to a separate texture, so that a derived class can animate the characters. The textures are cached until the
	/// text or the scale changes.
	/// </summary>
	protected IReadOnlyList<TextGlyph[]> Glyphs(float pixelsPerUnit)
	{
		var current = Layout;
		if (glyphs != null && renderedLayout == current && scale == pixelsPerUnit)
			return glyphs;
		(renderedLayout, scale, rendered) = (current, pixelsPerUnit, null);
		var glyphStyle = layoutStyle with { Size = current.FontSize, Align = TextAlign.Center, BestFit = false, Ellipsis = false };
		return glyphs = [.. current.Lines.Select((line, row) => RenderLine(line, row).ToArray())];

		IEnumerable<TextGlyph> RenderLine(TextLine line, int row)
		{
			for (int i = line.Start, end = i + line.Length, length; i < end; i += length)
			{
				length = CharacterLength(i);
				// Render the characters of a ligature together, because they share one glyph.
				while (i + length < end && line.PositionOf(i + length) == line.PositionOf(i + length + CharacterLength(i + length)))
					length += CharacterLength(i + length);
				var (min, max) = AreaOf(row, i, i + length);
				TextLayout glyphLayout = new(current.PlainText.Substring(i, length), glyphStyle, default);
				yield return new(RenderedText.Paint(glyphLayout, glyphStyle, default, scale, Colour.White), min, max);

				int CharacterLength(int at) => StringInfo.GetNextTextElementLength(current.PlainText.AsSpan(at, end - at));
			}
		}
	}

	protected internal override void OnDestroyed() => ReleaseTexture();

	/// <summary>
	/// Lets the renderer free the texture of the text. Otherwise, the texture would stay in memory until the next garbage collection.
	/// </summary>
	void ReleaseTexture() => rendered?.Texture.Uploaded = null;

	protected override void Draw(CanvasPainter painter)
	{
		if (DisplayedText.Length == 0)
			return;
		var (current, colour) = (Layout, StateColour ?? Colour);
		// If possible, render the text in white and tint it when drawing. Its colour can then be changed without rendering the text again.
		var tinted = !current.HasColours && IsDark(Outline);
		// Omit the dark outline if the text itself is dark, for example on a selected tab. Otherwise, the letters would be hard to read.
		var colours = (Text: tinted ? Colour.White : colour.WithAlpha(1),
			Outline: IsDark(colour) && IsDark(Outline) ? Colour.Clear : Outline);
		if (rendered == null || renderedLayout != current || scale != painter.Scale || renderedColours != colours)
		{
			ReleaseTexture();
			rendered = RenderedText.Paint(current, layoutStyle with { Outline = colours.Outline }, layoutSize, painter.Scale,
				colours.Text);
			(renderedLayout, scale, renderedColours, glyphs) = (current, painter.Scale, colours, null);
		}
		var low = Node.Rect!.Min + new Vector2(Margin.X, Margin.W) + rendered.Offset;
		painter.DrawRectangle(rendered.Texture, low, low + rendered.Size, tinted ? colour : Colour.White.WithAlpha(colour.A));

		static bool IsDark(Colour c) => MathF.Max(c.R, MathF.Max(c.G, c.B)) < 0.3f;
	}
}
