using System.Numerics;

namespace Engine;

/// <summary>A sprite on the canvas. One with borders is pulled without them unless told otherwise.</summary>
public class Image : Graphic
{
	Sprite? sprite;
	ImageType? type;

	public Sprite? Sprite
	{
		get => sprite;
		set => sprite = value;
	}

	public ImageType Type
	{
		get => type ?? (sprite is { Border: var b } && b != Vector4.Zero ? ImageType.Sliced : ImageType.Simple);
		set => type = value;
	}

	public FillMethod Fill { get; set; }

	/// <summary>0 to 1.</summary>
	public float FillAmount { get; set; } = 1;

	/// <summary>Keeps the picture's shape inside the rectangle.</summary>
	public bool PreserveAspect { get; set; }

	/// <summary>Shows its plain colour while it has no sprite.</summary>
	public bool Solid { get; set; }

	public override void SetNativeSize()
	{
		if (sprite != null)
			Node.Rect!.Size = sprite.Size;
	}

	static readonly Texture white = new(1, 1, [255, 255, 255, 255]);

	public static Texture White => white;

	protected override void Draw(CanvasPainter painter)
	{
		Vector2 min = Node.Rect!.Min, max = Node.Rect.Max;
		if (sprite == null)
		{
			if (Solid)
				painter.Quad(white, min, max, Colour);
			return;
		}
		if (PreserveAspect)
			(min, max) = Inside(min, max, sprite.Size);
		switch (Type)
		{
			case ImageType.Sliced: Slice(painter, min, max); break;
			case ImageType.Tiled: Tile(painter, min, max); break;
			case ImageType.Filled: DrawFilled(painter, min, max); break;
			default: painter.Quad(Raster(painter, max - min), min, max, Colour); break;
		}
	}

	static (Vector2, Vector2) Inside(Vector2 min, Vector2 max, Vector2 picture)
	{
		var room = max - min;
		var size = picture * MathF.Min(room.X / picture.X, room.Y / picture.Y);
		var low = min + (room - size) / 2;
		return (low, low + size);
	}

	Vector2 painted;

	// One that changes its size each frame is painted in steps of eight pixels meanwhile.
	Texture Raster(CanvasPainter painter, Vector2 size)
	{
		var pixels = size * painter.Scale;
		var steady = painted == default || painted == pixels;
		painted = pixels;
		return sprite!.At(Step(pixels.X), Step(pixels.Y));

		int Step(float v) => steady || v < 32 ? (int)(v + 0.5f) : (int)MathF.Ceiling(v / 8) * 8;
	}

	// Where the borders take the whole height, as on all that leans, another height makes the whole picture larger or smaller.
	void Slice(CanvasPainter painter, Vector2 min, Vector2 max)
	{
		Vector4 border = sprite!.Border;
		Vector2 room = max - min, size = sprite.Size;
		var grow = border.Z + border.W > size.Y - 1.5f ? room.Y / size.Y : border.X + border.Y > size.X - 1.5f ? room.X / size.X : 1;
		var texture = Raster(painter, size * grow);
		// Too small for its borders: they shrink together.
		var shrinkX = MathF.Min(grow, room.X / MathF.Max(1, border.X + border.Y));
		var shrinkY = MathF.Min(grow, room.Y / MathF.Max(1, border.Z + border.W));
		Span<float> x = [min.X, min.X + border.X * shrinkX, max.X - border.Y * shrinkX, max.X];
		Span<float> y = [min.Y, min.Y + border.W * shrinkY, max.Y - border.Z * shrinkY, max.Y];
		Span<float> u = [0, border.X / size.X, 1 - border.Y / size.X, 1];
		Span<float> v = [1, 1 - border.W / size.Y, border.Z / size.Y, 0];
		for (var i = 0; i < 3; i++)
			for (var j = 0; j < 3; j++)
				if (x[i + 1] > x[i] && y[j + 1] > y[j])
					painter.Quad(texture, new(x[i], y[j]), new(x[i + 1], y[j + 1]), new(u[i], v[j + 1]), new(u[i + 1], v[j]), Colour);
	}

	void Tile(CanvasPainter painter, Vector2 min, Vector2 max)
	{
		var texture = Raster(painter, sprite!.Size);
		var size = sprite.Size;
		for (var x = min.X; x < max.X; x += size.X)
			for (var y = max.Y; y > min.Y; y -= size.Y)
			{
				float right = MathF.Min(x + size.X, max.X), low = MathF.Max(y - size.Y, min.Y);
				painter.Quad(texture, new(x, low), new(right, y), Vector2.Zero, new((right - x) / size.X, (y - low) / size.Y), Colour);
			}
	}

	void DrawFilled(CanvasPainter painter, Vector2 min, Vector2 max)
	{
		var amount = Math.Clamp(FillAmount, 0, 1);
		var texture = Raster(painter, max - min);
		var room = max - min;
		switch (Fill)
		{
			case FillMethod.Left: painter.Quad(texture, min, new(min.X + room.X * amount, max.Y), Vector2.Zero, new(amount, 1), Colour); break;
			case FillMethod.Right: painter.Quad(texture, new(max.X - room.X * amount, min.Y), max, new(1 - amount, 0), Vector2.One, Colour); break;
			case FillMethod.Bottom: painter.Quad(texture, min, new(max.X, min.Y + room.Y * amount), new(0, 1 - amount), Vector2.One, Colour); break;
			case FillMethod.Top: painter.Quad(texture, new(min.X, max.Y - room.Y * amount), max, Vector2.Zero, new(1, amount), Colour); break;
			case FillMethod.Radial: painter.Quad(Pie(texture, amount), min, max, Colour); break;
		}
	}

	Texture? pie;
	(Texture, int) pieOf;

	// The pie is cut out of the pixels, in 120 steps for the whole turn.
	Texture Pie(Texture whole, float amount)
	{
		var step = (int)MathF.Round(amount * 120);
		if (step >= 120)
			return whole;
		if (pie != null && pieOf == (whole, step))
			return pie;
		var source = whole.Pixels;
		var pixels = new byte[source.Length];
		for (var y = 0; y < whole.Height; y++)
			for (var x = 0; x < whole.Width; x++)
			{
				var angle = MathF.Atan2(x + 0.5f - whole.Width / 2f, whole.Height / 2f - y - 0.5f) / MathF.Tau;
				if ((angle < 0 ? angle + 1 : angle) * 120 <= step)
					Array.Copy(source, (y * whole.Width + x) * 4, pixels, (y * whole.Width + x) * 4, 4);
			}
		pieOf = (whole, step);
		if (pie is { } old && (old.Width, old.Height) == (whole.Width, whole.Height))
			old.SetPixels(pixels, whole.Width, whole.Height);
		else
			pie = new(whole.Width, whole.Height, pixels);
		return pie;
	}
}
