using System.Numerics;

namespace Engine;

/// <summary>Written words. They are shaped and painted once, and again only when something about them changes.</summary>
public sealed class Text : Graphic, ILayout
{
	string value = "";
	TextPicture? picture;
	TextStyle painted;
	Vector2 room;
	float scale;
	string shown = "";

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

	TextStyle Style => new(Font, FontSize, Align, Outline, OutlineWidth, Shadow, Finish, BestFit, MinSize, Wrap, LineSpacing, Ellipsis);

	/// <summary>The size of all lines at full size, unwrapped unless <see cref="Wrap"/> says otherwise.</summary>
	public Vector2 NaturalSize => TextPicture.Measure(Shown, Style, Wrap ? Node.Rect!.Width : 0);

	public override void SetNativeSize() => Node.Rect!.Size = NaturalSize;

	void ILayout.Arrange(UIRect own) { }

	Vector2 ILayout.Preferred(UIRect own) => NaturalSize;

	protected override void Draw(CanvasPainter painter)
	{
		var text = Shown;
		if (text.Length == 0)
			return;
		var size = Node.Rect!.Size - new Vector2(Margin.X + Margin.Y, Margin.Z + Margin.W);
		if (picture == null || text != shown || painted != Style || room != size || scale != painter.Scale)
		{
			(shown, painted, room, scale) = (text, Style, size, painter.Scale);
			picture = TextPicture.Paint(new(text, painted, size), painted, size, scale);
		}
		var low = Node.Rect.Min + new Vector2(Margin.X, Margin.W) + picture.Offset;
		painter.Quad(picture.Texture, low, low + picture.Size, Colour);
	}
}
