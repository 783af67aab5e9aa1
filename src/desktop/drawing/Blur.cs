using System.Numerics;

namespace Desktop;

/// <summary>Blurs an image, first horizontally and then vertically.</summary>
sealed class Blur(MeshPainter painter)
{
	/// <summary>The maximum blur radius of the fast blur shader, in pixels. For a larger radius, a slower shader is used.</summary>
	public const int MaxFastRadius = 2;

	/// <summary>The maximum blur radius of the slower blur shader, in pixels.</summary>
	public const int MaxRadius = 6;

	readonly Surface halfBlurred = new(Surface.Format.ColourOnly);

	/// <summary>Blurs an area of a surface.</summary>
	/// <param name="to">The surface that receives the blurred image, which can be the source itself</param>
	/// <param name="radius">The blur radius in pixels, but no more than <see cref="MaxRadius"/></param>
	/// <param name="area">The area of the image to blur</param>
	public void Apply(Surface from, Surface to, float radius, PixelRect area)
	{
		var (shader, strength) = radius > MaxFastRadius
			? (painter.Shaders.WideBlur, radius / MaxRadius)
			: (painter.Shaders.Blur, radius / MaxFastRadius);
		halfBlurred.ResizeLike(from).Begin();
		painter.Set(shader, "pixelStep", new Vector2(strength / from.FullArea.Width, 0));
		painter.Blit(from, shader, area.Inflate(MaxRadius).Intersect(from.FullArea).RelativeTo(from.FullArea));
		to.ResizeLike(from).Begin();
		painter.Set(shader, "pixelStep", new Vector2(0, strength / from.FullArea.Height));
		painter.Blit(halfBlurred, shader, area.RelativeTo(from.FullArea));
	}
}
