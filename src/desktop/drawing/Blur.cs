using System.Numerics;

namespace Desktop;

/// <summary>Blurs an image, first horizontally and then vertically.</summary>
sealed class Blur(MeshPainter painter)
{
	/// <summary>The radius of the two blur shaders, in pixels.</summary>
	public const int Narrow = 2, Wide = 6;

	readonly Surface across = new(Surface.Format.ColourOnly);

	/// <summary>Blurs part of a surface.</summary>
	/// <param name="to">The target, which can be the same surface</param>
	/// <param name="reach">The blur radius in pixels, up to <see cref="Wide"/></param>
	/// <param name="area">The part to update</param>
	public void Apply(Surface from, Surface to, float reach, PixelRect area)
	{
		var (shader, step) = reach > Narrow ? (painter.Shaders.WideBlur, reach / Wide) : (painter.Shaders.Blur, reach / Narrow);
		across.ResizeLike(from).Begin();
		painter.Set(shader, "way", new Vector2(step / from.FullArea.Width, 0));
		painter.Blit(from, shader, area.Inflate(Wide).Intersect(from.FullArea).ShareOf(from.FullArea));
		to.ResizeLike(from).Begin();
		painter.Set(shader, "way", new Vector2(0, step / from.FullArea.Height));
		painter.Blit(across, shader, area.ShareOf(from.FullArea));
	}
}
