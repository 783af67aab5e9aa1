using System.Numerics;

namespace Desktop;

/// <summary>Makes a picture soft: first from side to side, then up and down.</summary>
sealed class Blur(Pen pen)
{
	/// <summary>Pixels that the narrow and the wide blur reach to each side.</summary>
	public const int Narrow = 2, Wide = 6;

	readonly Surface across = new(Surface.Sort.Flat);

	/// <param name="to">may be the same surface</param>
	/// <param name="reach">pixels to each side, up to <see cref="Wide"/></param>
	/// <param name="area">what is made anew</param>
	public void Soften(Surface from, Surface to, float reach, Area area)
	{
		var (shader, step) = reach > Narrow ? (pen.Shaders.WideBlur, reach / Wide) : (pen.Shaders.Blur, reach / Narrow);
		across.SizedAs(from).Begin();
		pen.Set(shader, "way", new Vector2(step / from.Whole.Width, 0));
		pen.Lay(from, shader, area.Grown(Wide).Within(from.Whole).ShareOf(from.Whole));
		to.SizedAs(from).Begin();
		pen.Set(shader, "way", new Vector2(0, step / from.Whole.Height));
		pen.Lay(across, shader, area.ShareOf(from.Whole));
	}
}
