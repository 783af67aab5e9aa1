using System.Numerics;
using Engine;

namespace Tests;

/// <summary>
/// A screenshot of the game's window. Its coordinates start at the lower left corner, like those of <see cref="Camera.WorldToScreen"/>.
/// </summary>
sealed class Screenshot(string file)
{
	readonly Texture texture = Bitmaps.Decode(System.IO.File.ReadAllBytes(file))!;

	public string File => file;

	public IEnumerable<Vector2> Pixels =>
		Enumerable.Range(0, texture.Width * texture.Height).Select(i => new Vector2(i % texture.Width + 0.5f, i / texture.Width + 0.5f));

	/// <summary>Returns the red, green and blue values of a pixel, from 0 to 255.</summary>
	public Vector3 this[Vector2 pixel] => ((texture.Height - 1 - (int)pixel.Y) * texture.Width + (int)pixel.X) * 4 is var i
		? new(texture.Pixels[i], texture.Pixels[i + 1], texture.Pixels[i + 2])
		: default;

	public bool Differs(Screenshot other, Vector2 pixel, float tolerance = 12) => Vector3.Distance(this[pixel], other[pixel]) > tolerance;

	public List<Vector2> FindChanges(Screenshot other, float tolerance = 12) =>
		[.. Pixels.Where(pixel => Differs(other, pixel, tolerance))];
}
