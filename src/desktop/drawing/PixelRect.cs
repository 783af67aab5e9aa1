using System.Numerics;

namespace Desktop;

/// <summary>A rectangle in whole pixels, measured from the lower left corner of the image.</summary>
readonly record struct PixelRect(int Left, int Bottom, int Right, int Top)
{
	public int Width => Right - Left;

	public int Height => Top - Bottom;

	public int Pixels => Width * Height;

	public bool Empty => Right <= Left || Top <= Bottom;

	public bool Overlaps(PixelRect other) => !Intersect(other).Empty;

	public PixelRect Intersect(PixelRect other) =>
		new(Math.Max(Left, other.Left), Math.Max(Bottom, other.Bottom), Math.Min(Right, other.Right), Math.Min(Top, other.Top));

	public PixelRect Union(PixelRect other) => Empty ? other : other.Empty ? this
		: new(Math.Min(Left, other.Left), Math.Min(Bottom, other.Bottom), Math.Max(Right, other.Right), Math.Max(Top, other.Top));

	public PixelRect Inflate(int margin) => new(Left - margin, Bottom - margin, Right + margin, Top + margin);

	/// <summary>Returns a rectangle of the same size at another position.</summary>
	public PixelRect MoveTo((int Left, int Bottom) corner) => new(corner.Left, corner.Bottom, corner.Left + Width, corner.Bottom + Height);

	/// <summary>Returns the edges of this rectangle as fractions of the complete image, from 0 to 1.</summary>
	public Vector4 RelativeTo(PixelRect whole) =>
		new Vector4(Left, Bottom, Right, Top) / new Vector4(whole.Right, whole.Top, whole.Right, whole.Top);
}
