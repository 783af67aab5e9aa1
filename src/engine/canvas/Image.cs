using System.Numerics;

namespace Engine;

/// <summary>Draws a sprite on the canvas. Sprites with borders are drawn as nine slices by default.</summary>
public class Image : Graphic
{
	/// <summary>
	/// Widths and heights of at least this many canvas units aren't rounded to whole pixels. Images of this size are usually backgrounds.
	/// </summary>
	const float MinBackgroundSize = 640;

	Sprite? normalSprite, maskedSprite;
	ImageType? type;
	NineSlice? nineSlice;
	Texture? mask;

	public Sprite? Sprite
	{
		get => normalSprite;
		set
		{
			if (normalSprite != value)
				(normalSprite, StateSprite) = (value, null);
		}
	}

	/// <summary>The sprite for the current state of the widget, such as pressed or disabled, or null to show <see cref="Sprite"/>.</summary>
	public Sprite? StateSprite { get; internal set; }

	Sprite? ShownSprite => StateSprite ?? normalSprite;

	public ImageType Type
	{
		get => type ?? (ShownSprite is { Border: var b } && b != Vector4.Zero ? ImageType.Sliced : ImageType.Simple);
		set => type = value;
	}

	public FillMethod Fill { get; set; }

	/// <summary>How much of a filled image, such as a progress bar, is visible, from 0 to 1.</summary>
	public float FillAmount { get; set; } = 1;

	/// <summary>Whether the sprite keeps its aspect ratio if the node's rectangle has another shape.</summary>
	public bool PreserveAspect { get; set; }

	/// <summary>Whether a plain rectangle is drawn if there is no sprite.</summary>
	public bool Solid { get; set; }

	public override void SetNativeSize()
	{
		if (ShownSprite != null)
			Node.Rect!.Size = ShownSprite.Size;
	}

	static readonly Texture white = new(1, 1, [255, 255, 255, 255]);

	public static Texture White => white;

	/// <summary>The rectangle that the sprite covers. It's smaller than the node if the aspect ratio has to be preserved.</summary>
	internal (Vector2 Min, Vector2 Max) Place =>
		PreserveAspect && ShownSprite != null ? FitInside(Node.Rect!.Min, Node.Rect.Max, ShownSprite.Size) : (Node.Rect!.Min, Node.Rect.Max);

	protected override void Draw(CanvasPainter painter)
	{
		var (min, max) = Place;
		if (ShownSprite == null)
		{
			if (Solid)
				painter.DrawRectangle(white, min, max, Colour);
			return;
		}
		var size = max - min;
		if (size.X <= 0 || size.Y <= 0)
			return;
		(hasFixedSize, lastSize) = (lastSize == default || lastSize == size, size);
		max = min + new Vector2(RoundToPixels(size.X), RoundToPixels(size.Y));
		switch (Type)
		{
			case ImageType.Sliced: DrawSliced(painter, min, max); break;
			case ImageType.Tiled: DrawTiled(painter, min, max); break;
			case ImageType.Filled: DrawFilled(painter, min, max); break;
			default: painter.DrawRectangle(RenderSprite(painter, max - min), min, max, Colour); break;
		}

		// Round the size of the image to whole pixels, so that it looks sharp. Don't round the size of backgrounds, because this would
		// leave gaps between them.
		float RoundToPixels(float length) =>
			hasFixedSize && length < MinBackgroundSize ? MathF.Max(1, MathF.Round(length * painter.Scale)) / painter.Scale : length;
	}

	static (Vector2, Vector2) FitInside(Vector2 min, Vector2 max, Vector2 imageSize)
	{
		var available = max - min;
		var size = imageSize * MathF.Min(available.X / imageSize.X, available.Y / imageSize.Y);
		var low = min + (available - size) / 2;
		return (low, low + size);
	}

	Vector2 lastSize;
	bool hasFixedSize;

	// While the size of the image is changing, round it to multiples of eight pixels, so that fewer textures have to be rendered.
	Texture RenderSprite(CanvasPainter painter, Vector2 size)
	{
		var pixels = size * painter.Scale;
		return ShownSprite!.GetTexture(RoundSize(pixels.X), RoundSize(pixels.Y));

		int RoundSize(float v) => hasFixedSize || v < 32 ? (int)(v + 0.5f) : (int)MathF.Ceiling(v / 8) * 8;
	}

	/// <summary>
	/// The edges of the nine parts of a nine-slice image, from left to right and from bottom to top. X and Y are positions on the node, and U
	/// and V are the matching texture coordinates.
	/// </summary>
	sealed class NineSlice
	{
		public readonly Vector2 Min, Max;

		public readonly Texture Texture;

		public readonly float[] X, Y, U, V;

		// Align the borders of a nine-slice image to whole pixels, so that its corners look sharp. If the image is smaller than its
		// borders, the borders shrink.
		public NineSlice(Sprite sprite, Texture texture, Vector2 min, Vector2 max, Vector2 pixelsPerUnit)
		{
			(Texture, Min, Max) = (texture, min, max);
			var (border, pixelScale) = (sprite.Border, texture.Size / sprite.Size);
			(X, U) = CutAxis(min.X, max.X, border.X * pixelScale.X, border.Y * pixelScale.X, texture.Width, pixelsPerUnit.X);
			(Y, V) = CutAxis(min.Y, max.Y, border.W * pixelScale.Y, border.Z * pixelScale.Y, texture.Height, pixelsPerUnit.Y);
			V = [1, 1 - V[1], 1 - V[2], 0];
		}

		static (float[] Places, float[] Shares) CutAxis(float from, float to, float first, float last, int pixels, float pixelsPerUnit)
		{
			first = MathF.Round(first);
			last = MathF.Min(MathF.Round(last), pixels - first);
			var unit = MathF.Min(1 / pixelsPerUnit, (to - from) / MathF.Max(1, first + last));
			return ([from, from + first * unit, to - last * unit, to], [0, first / pixels, 1 - last / pixels, 1]);
		}
	}

	// If the borders cover the full height or width of the sprite, nothing can be stretched in this direction. Scale the whole sprite
	// instead.
	Vector2 GetUnstretchedSize(Vector2 available)
	{
		var (border, size) = (ShownSprite!.Border, ShownSprite.Size);
		return size * (border.Z + border.W > size.Y - 1.5f ? available.Y / size.Y
			: border.X + border.Y > size.X - 1.5f ? available.X / size.X
			: 1);
	}

	NineSlice GetNineSlice(Texture texture, Vector2 min, Vector2 max, float scale)
	{
		if (nineSlice is { } cached && cached.Texture == texture && cached.Min == min && cached.Max == max)
			return cached;
		var spriteSize = GetUnstretchedSize(max - min);
		var exact = Vector2.DistanceSquared(texture.Size, spriteSize * scale) < 1;
		return nineSlice = new(ShownSprite!, texture, min, max, exact ? new(scale) : texture.Size / spriteSize);
	}

	/// <summary>Returns the image's shape in white, without its dark outline and shadow. Used as a mask for the shine effect.</summary>
	internal Texture GetMask(float scale)
	{
		var (min, max) = Place;
		int width = Math.Max(1, (int)((max.X - min.X) * scale)), height = Math.Max(1, (int)((max.Y - min.Y) * scale));
		if (mask is { } cached && maskedSprite == ShownSprite && (cached.Width, cached.Height) == (width, height))
			return cached;

		const int OutlineBrightness = 70;
		var slices = Type == ImageType.Sliced ? nineSlice : null;
		var source = slices?.Texture ?? ShownSprite!.GetTexture(width, height);
		var (sourcePixels, maskPixels) = (source.Pixels, new byte[width * height * 4]);
		for (var y = 0; y < height; y++)
			for (var x = 0; x < width; x++)
			{
				float u = (x + 0.5f) / width, v = (y + 0.5f) / height;
				if (slices != null)
					(u, v) = (ToTextureCoordinate(slices.X, slices.U, min.X + u * (max.X - min.X)),
						ToTextureCoordinate(slices.Y, slices.V, max.Y - v * (max.Y - min.Y)));
				var at = ((int)(v * source.Height) * source.Width + (int)(u * source.Width)) * 4;
				var brightness = Math.Max(sourcePixels[at], Math.Max(sourcePixels[at + 1], sourcePixels[at + 2]));
				var opacity = (byte)Math.Clamp(3 * (brightness - OutlineBrightness), 0, sourcePixels[at + 3]);
				maskPixels.AsSpan((y * width + x) * 4, 4).Fill(opacity);
			}
		(mask, maskedSprite) = (new(width, height, maskPixels), ShownSprite);
		return mask;

		static float ToTextureCoordinate(float[] places, float[] shares, float at)
		{
			var i = at < places[1] ? 0 : at < places[2] ? 1 : 2;
			return Math.Clamp(shares[i] + (shares[i + 1] - shares[i]) * (at - places[i]) / MathF.Max(1e-3f, places[i + 1] - places[i]), 0, 0.9999f);
		}
	}

	void DrawSliced(CanvasPainter painter, Vector2 min, Vector2 max)
	{
		var texture = RenderSprite(painter, GetUnstretchedSize(max - min));
		var slices = GetNineSlice(texture, min, max, painter.Scale);
		var (x, y, u, v) = (slices.X, slices.Y, slices.U, slices.V);
		for (var i = 0; i < 3; i++)
			for (var j = 0; j < 3; j++)
				if (x[i + 1] > x[i] + 0.01f && y[j + 1] > y[j] + 0.01f)
					painter.DrawRectangle(texture, new(x[i], y[j]), new(x[i + 1], y[j + 1]), new(u[i], v[j + 1]), new(u[i + 1], v[j]), Colour);
	}

	void DrawTiled(CanvasPainter painter, Vector2 min, Vector2 max)
	{
		var texture = RenderSprite(painter, ShownSprite!.Size);
		var size = ShownSprite.Size;
		for (var x = min.X; x < max.X; x += size.X)
			for (var y = max.Y; y > min.Y; y -= size.Y)
			{
				float right = MathF.Min(x + size.X, max.X), low = MathF.Max(y - size.Y, min.Y);
				painter.DrawRectangle(texture, new(x, low), new(right, y), Vector2.Zero, new((right - x) / size.X, (y - low) / size.Y), Colour);
			}
	}

	void DrawFilled(CanvasPainter painter, Vector2 min, Vector2 max)
	{
		var amount = Math.Clamp(FillAmount, 0, 1);
		var size = max - min;
		var texture = RenderSprite(painter, size);
		switch (Fill)
		{
			case FillMethod.Left:
				painter.DrawRectangle(texture, min, new(min.X + size.X * amount, max.Y), Vector2.Zero, new(amount, 1), Colour);
				break;
			case FillMethod.Right:
				painter.DrawRectangle(texture, new(max.X - size.X * amount, min.Y), max, new(1 - amount, 0), Vector2.One, Colour);
				break;
			case FillMethod.Bottom:
				painter.DrawRectangle(texture, min, new(max.X, min.Y + size.Y * amount), new(0, 1 - amount), Vector2.One, Colour);
				break;
			case FillMethod.Top:
				painter.DrawRectangle(texture, new(min.X, max.Y - size.Y * amount), max, Vector2.Zero, new(1, amount), Colour);
				break;
			case FillMethod.Radial:
				DrawPie(painter, texture, min, max, amount);
				break;
		}
	}

	// Draws a slice of the image, like a slice of a pie chart that starts at the top and grows clockwise. Each complete quarter is drawn as
	// one quad, and the incomplete quarter as strips that are one pixel wide.
	void DrawPie(CanvasPainter painter, Texture texture, Vector2 min, Vector2 max, float amount)
	{
		Vector2 middle = (min + max) / 2, half = (max - min) / 2, from = Vector2.UnitY;
		for (var quartersLeft = amount * 4; quartersLeft > 0; quartersLeft--)
		{
			Vector2 to = new(from.Y, -from.X);
			if (quartersLeft >= 1)
				DrawPart(middle, middle + (from + to) * half);
			else
			{
				float length = (from * half).Length(), width = (to * half).Length(), slope = MathF.Tan(quartersLeft * MathF.PI / 2);
				for (float near = 0, step = 1 / painter.Scale; near < length; near += step)
					DrawPart(middle + from * near,
						middle + from * MathF.Min(near + step, length) + to * MathF.Min((near + step / 2) * slope, width));
			}
			from = to;
		}

		void DrawPart(Vector2 corner, Vector2 opposite)
		{
			Vector2 low = Vector2.Min(corner, opposite), high = Vector2.Max(corner, opposite);
			painter.DrawRectangle(texture, low, high, ToUv(new(low.X, high.Y)), ToUv(new(high.X, low.Y)), Colour);
		}

		Vector2 ToUv(Vector2 at) => new Vector2(at.X - min.X, max.Y - at.Y) / (max - min);
	}
}
