using System.Numerics;

namespace Engine;

/// <summary>Written words. They are shaped and painted once, and again only when something about them changes.</summary>
public class Text : Graphic, ILayout
{
	string value = "";
	TextLayout? layout, painted;
	TextPicture? picture;
	TextStyle laidOut;
	Vector2 room;
	float scale;
	string written = "";

	public string Value
	{
		get => value;
		set
		{
			value ??= "";
			if (this.value == value)
				return;
			this.value = value;
			Node?.Rect?.ContentChanged();
			Node?.Parent?.Rect?.ContentChanged();
		}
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
	public float FontSize { get; set; } = 26;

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

	/// <summary>Room that stays free inside the rectangle: left, right, top, bottom.</summary>
	public Vector4 Margin { get; set; }

	public string Shown => value.Length == 0 && Id != null ? Translate?.Invoke(Id) ?? Id : value;

	/// <summary>What is left to write when a derived text has taken its own marks out. U+FFFC leaves a gap.</summary>
	protected virtual string Written => Shown;

	/// <summary>How wide each gap is, in canvas units.</summary>
	protected virtual IReadOnlyList<float> Gaps => [];

	TextStyle Style => new(Font, FontSize, Align, Outline, OutlineWidth, Shadow, Finish, BestFit, MinSize, Wrap, LineSpacing, Ellipsis);

	Vector2 Room => Node.Rect!.Size - new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);

	TextLayout Layout
	{
		get
		{
			var (text, style, size) = (Written, Style, Room);
			if (layout == null || text != written || style != laidOut || size != room)
				(layout, written, laidOut, room) = (new(text, style, size, Gaps), text, style, size);
			return layout;
		}
	}

	/// <summary>The size of all lines at full size, unwrapped unless <see cref="Wrap"/> says otherwise.</summary>
	public Vector2 NaturalSize => new TextLayout(Written, Style with { BestFit = false, Ellipsis = false }, new(Wrap ? Room.X : 0, 0), Gaps).Box + new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);

	public override void SetNativeSize() => Node.Rect!.Size = NaturalSize;

	void ILayout.Arrange(UIRect own) { }

	Vector2 ILayout.Preferred(UIRect own) => NaturalSize;

	/// <summary>Where a stretch of the written text stands, one rectangle a line, in the node's own space.</summary>
	public List<(Vector2 Min, Vector2 Max)> AreasOf(int start, int length)
	{
		List<(Vector2, Vector2)> areas = [];
		var (box, share) = (Layout.Box, TextPicture.Share(Align));
		var corner = Node.Rect!.Min + new Vector2(Margin.X, Margin.W);
		for (var i = 0; i < Layout.Lines.Count; i++)
		{
			var line = Layout.Lines[i];
			var (from, to) = (Math.Max(start, line.Start), Math.Min(start + length, line.Start + line.Length));
			if (from >= to)
				continue;
			var left = corner.X + share.X * (room.X - line.Width * Layout.Size);
			var top = corner.Y + share.Y * (room.Y - box.Y) + box.Y - i * Layout.Pitch;
			areas.Add((new(left + line.PlaceOf(from) * Layout.Size, top - Layout.Pitch), new(left + line.PlaceOf(to) * Layout.Size, top)));
		}
		return areas;
	}

	protected override void Draw(CanvasPainter painter)
	{
		if (Shown.Length == 0)
			return;
		var now = Layout;
		if (picture == null || painted != now || scale != painter.Scale)
			(picture, painted, scale) = (TextPicture.Paint(now, laidOut, room, painter.Scale), now, painter.Scale);
		var low = Node.Rect!.Min + new Vector2(Margin.X, Margin.W) + picture.Offset;
		painter.Quad(picture.Texture, low, low + picture.Size, Colour);
	}
}
