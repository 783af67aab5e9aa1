using System.Numerics;

namespace Desktop;

/// <summary>Blurs an image, first horizontally and then vertically.</summary>
sealed class Blur(MeshPainter painter)
{
	/// <summary>The maximum blur radius of the fast blur shader, in pixels. For a larger radius, a slower shader is used.</summary>
	public const int MaxFastRadius = 2;

	/// <summary>The maximum blur radius of the slower blur shader, in pixels.</summary>
	public const int MaxRadius = 6;

	readonly Surface across = new(Surface.Format.ColourOnly);

	/// <summary>Blurs an area of a surface.</summary>
	/// <param name="to">The surface that receives the blurred image, which can be the source itself</param>
	/// <param name="reach">The blur radius in pixels, but no more than <see cref="MaxRadius"/></param>
	/// <param name="area">The area of the image to blur</param>
	public void Apply(Surface from, Surface to, float reach, PixelRect area)
	{
		var (shader, step) = reach > MaxFastRadius ? (painter.Shaders.WideBlur, reach / MaxRadius) : (painter.Shaders.Blur, reach / MaxFastRadius);
		across.ResizeLike(from).Begin();
		painter.Set(shader, "way", new Vector2(step / from.FullArea.Width, 0));
		painter.Blit(from, shader, area.Inflate(MaxRadius).Intersect(from.FullArea).ShareOf(from.FullArea));
		to.ResizeLike(from).Begin();
		painter.Set(shader, "way", new Vector2(0, step / from.FullArea.Height));
		painter.Blit(across, shader, area.ShareOf(from.FullArea));
	}
}
