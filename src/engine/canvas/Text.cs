using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Written words. They are shaped and painted once, and again only when something about them changes.</summary>
public class Text : Graphic, ILayout
{
	string value = "";
	TextLayout? layout, painted;
	TextPicture? picture;
	TextGlyph[][]? glyphs;
	TextStyle laidOut;
	Vector2 room;
	float scale;
	(Colour Words, Colour Outline) ink;
	string shown = "";
	(string Text, TextStyle Style, float Width, Vector2 Box) natural;

	public string Value
	{
		get => value;
		set
		{
			value ??= "";
			if (this.value == value)
				return;
			this.value = value;
			Resized();
		}
	}

	void Resized()
	{
		Node?.Rect?.ContentChanged();
		Node?.Parent?.Rect?.ContentChanged();
	}

	/// <summary>A text id: shows that text in the player's language until a value is set.</summary>
	public string? Id { get; set; }

	/// <summary>How the game turns ids into words.</summary>
	public static Func<string, string>? Translate { get; set; }

	/// <summary>"SC", "TC", "JP" or "KR": in whose manner signs are drawn that Chinese, Japanese and Korean share.</summary>
	public static void PreferSigns(string manner) => TextFace.Prefer(manner);

	/// <summary>"Bold", "Black" or "BlackItalic".</summary>
	public string Font { get; set; } = "Bold";

	/// <summary>Height in canvas units.</summary>
	public float FontSize
	{
		get;
		set
		{
			if (field == value)
				return;
			field = value;
			Resized();
		}
	} = 26;

	public TextAlign Align { get; set; } = TextAlign.Center;

	public Colour Outline { get; set; } = Colour.Clear;

	/// <summary>In canvas units; 0 fits the size.</summary>
	public float OutlineWidth { get; set; }

	/// <summary>A darker copy this far below.</summary>
	public float Shadow { get; set; }

	/// <summary>Large words over the scene: GOAL!, titles, prizes.</summary>
	public TextFinish Finish { get; set; }

	/// <summary>Shrinks until everything fits, down to <see cref="MinSize"/>.</summary>
	public bool BestFit { get; set; } = true;

	public float MinSize { get; set; } = 14;

	/// <summary>Breaks lines at the rectangle's width.</summary>
	public bool Wrap { get; set; }

	public float LineSpacing { get; set; } = 1;

	/// <summary>Ends in "…" where it is too long, as players' names do.</summary>
	public bool Ellipsis { get; set; }

	/// <summary>Reads &lt;color=#…&gt; and &lt;/color&gt; as marks. Off for what players write.</summary>
	public bool RichText { get; set; } = true;

	/// <summary>Room that stays free inside the rectangle: left, right, top, bottom.</summary>
	public Vector4 Margin { get; set; }

	public string Shown => value.Length == 0 && Id != null ? Translate?.Invoke(Id) ?? Id : value;

	/// <summary>What is left to write when a derived text has taken its own marks out. U+FFFC leaves a gap.</summary>
	protected virtual string Written => Shown;

	/// <summary>How wide each gap is, in canvas units.</summary>
	protected virtual IReadOnlyList<float> Gaps => [];

	TextStyle Style => new(Font, FontSize, Align, Outline, OutlineWidth, Shadow, Finish, BestFit, MinSize, Wrap, LineSpacing, Ellipsis, RichText);

	internal Vector2 Room => Node.Rect!.Size - new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);

	TextLayout Layout
	{
		get
		{
			var (text, style, size) = (Shown, Style, Room);
			if (layout == null || text != shown || style != laidOut || size != room)
				(layout, shown, laidOut, room) = (new(Written, style, size, Gaps), text, style, size);
			return layout;
		}
	}

	/// <summary>The size of all lines at full size, unwrapped unless <see cref="Wrap"/> says otherwise.</summary>
	public Vector2 NaturalSize
	{
		get
		{
			var (text, style, width) = (Shown, Style with { BestFit = false, Ellipsis = false }, Wrap ? Room.X : 0);
			if ((text, style, width) != (natural.Text, natural.Style, natural.Width))
				natural = (text, style, width, new TextLayout(Written, style, new(width, 0), Gaps).Box);
			return natural.Box + new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);
		}
	}

	/// <summary>Whether the game's own fonts have a sign. Others depend on what the machine has.</summary>
	public static bool Ships(int sign, string font) => TextFace.Named(font).Shipped(sign) != null;

	/// <summary>Other words as they would stand here, in one line at full size.</summary>
	internal TextLine Measure(string words) => new TextLayout(words, Style with { BestFit = false, Ellipsis = false, Wrap = false }, default).Lines[0];

	public override void SetNativeSize() => Node.Rect!.Size = NaturalSize;

	void ILayout.Arrange(UIRect own) { }

	Vector2 ILayout.Preferred(UIRect own) => NaturalSize;

	/// <summary>Where a stretch of the written text stands, one rectangle a line, in the node's own space.</summary>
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

	/// <summary>The same within one line; without width for the place between two signs.</summary>
	internal (Vector2 Min, Vector2 Max) AreaOf(int row, int from, int to)
	{
		var (now, share) = (Layout, TextPicture.Share(Align));
		var (line, corner) = (now.Lines[row], Node.Rect!.Min + new Vector2(Margin.X, Margin.W));
		var left = corner.X + share.X * (room.X - line.Width * now.Size);
		var top = corner.Y + share.Y * (room.Y - now.Box.Y) + now.Box.Y - row * now.Pitch;
		return (new(left + line.PlaceOf(from) * now.Size, top - now.Pitch), new(left + line.PlaceOf(to) * now.Size, top));
	}

	/// <summary>Every sign painted by itself, line by line, for a text that places them one by one. Made anew when the words or the scale change.</summary>
	protected IReadOnlyList<TextGlyph[]> Glyphs(float pixelsPerUnit)
	{
		var now = Layout;
		if (glyphs != null && painted == now && scale == pixelsPerUnit)
			return glyphs;
		(painted, scale, picture) = (now, pixelsPerUnit, null);
		var alone = laidOut with { Size = now.Size, Align = TextAlign.Center, BestFit = false, Ellipsis = false };
		return glyphs = [.. now.Lines.Select((line, row) => Signs(line, row).ToArray())];

		IEnumerable<TextGlyph> Signs(TextLine line, int row)
		{
			for (int i = line.Start, end = i + line.Length, length; i < end; i += length)
			{
				length = Sign(i);
				// What the font draws as one with its neighbour has no room of its own.
				while (i + length < end && line.PlaceOf(i + length) == line.PlaceOf(i + length + Sign(i + length)))
					length += Sign(i + length);
				var (min, max) = AreaOf(row, i, i + length);
				yield return new(TextPicture.Paint(new(now.Plain.Substring(i, length), alone, default), alone, default, scale, Colour.White), min, max);

				int Sign(int at) => StringInfo.GetNextTextElementLength(now.Plain.AsSpan(at, end - at));
			}
		}
	}

	protected internal override void OnDestroyed() => LetGo();

	/// <summary>The drawing side would keep old words until the next collection of garbage, and a match goes without one.</summary>
	void LetGo() => picture?.Texture.Uploaded = null;

	protected override void Draw(CanvasPainter painter)
	{
		if (Shown.Length == 0)
			return;
		var (now, colour) = (Layout, StateColour ?? Colour);
		// White words are tinted, which costs nothing when the colour changes. But that would stain coloured parts and a bright outline.
		var tinted = !now.Coloured && IsDark(Outline);
		// A dark outline only smudges words that have turned dark, as on a chosen tab.
		var wanted = (Words: tinted ? Colour.White : colour.Fade(1), Outline: IsDark(colour) && IsDark(Outline) ? Colour.Clear : Outline);
		if (picture == null || painted != now || scale != painter.Scale || ink != wanted)
		{
			LetGo();
			(picture, painted, scale, ink, glyphs) = (TextPicture.Paint(now, laidOut with { Outline = wanted.Outline }, room, painter.Scale, wanted.Words), now, painter.Scale, wanted, null);
		}
		var low = Node.Rect!.Min + new Vector2(Margin.X, Margin.W) + picture.Offset;
		painter.Quad(picture.Texture, low, low + picture.Size, tinted ? colour : Colour.White.Fade(colour.A));

		static bool IsDark(Colour c) => MathF.Max(c.R, MathF.Max(c.G, c.B)) < 0.3f;
	}
}
