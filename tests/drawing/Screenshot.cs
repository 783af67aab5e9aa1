using System.Numerics;
using Engine;

namespace Tests;

/// <summary>
/// A screenshot of the game's window. Its coordinates start at the lower left corner, like those of <see cref="Camera.WorldToScreen"/>.
/// </summary>
sealed class Screenshot(string file)
{
	readonly Texture picture = Bitmaps.Decode(System.IO.File.ReadAllBytes(file))!;

	public string File => file;

	public IEnumerable<Vector2> Places =>
		Enumerable.Range(0, picture.Width * picture.Height).Select(i => new Vector2(i % picture.Width + 0.5f, i / picture.Width + 0.5f));

	/// <summary>Returns the red, green and blue values of a pixel, from 0 to 255.</summary>
	public Vector3 this[Vector2 at] => ((picture.Height - 1 - (int)at.Y) * picture.Width + (int)at.X) * 4 is var i
		? new(picture.Pixels[i], picture.Pixels[i + 1], picture.Pixels[i + 2])
		: default;

	public bool Differs(Screenshot other, Vector2 at, float by = 12) => Vector3.Distance(this[at], other[at]) > by;

	public List<Vector2> Changes(Screenshot other, float by = 12) => [.. Places.Where(at => Differs(other, at, by))];
}
