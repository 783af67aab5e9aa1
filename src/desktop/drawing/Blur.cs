using System.Numerics;

namespace Desktop;

/// <summary>Makes a picture soft: first from side to side, then up and down.</summary>
sealed class Blur(MeshPainter painter)
{
	/// <summary>Pixels that the narrow and the wide blur reach to each side.</summary>
	public const int Narrow = 2, Wide = 6;

	readonly Surface across = new(Surface.Format.ColourOnly);

	/// <param name="to">may be the same surface</param>
	/// <param name="reach">pixels to each side, up to <see cref="Wide"/></param>
	/// <param name="area">what is made anew</param>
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
