/*
 * Draws a canvas with Skia by painting its quads in order, each as two textured triangles. Save
 * prepares the surface and writes the PNG, and Draw handles one quad with its clip, tint and grey
 * share. The engine's y axis points up and Skia's points down, so all positions are flipped at the
 * screen's height.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace Tests;

/// <summary>Draws the canvas to an image without opening a window.</summary>
static class CanvasScreenshot
{
	/// <summary>
	/// Use a fast compression, because a test saves many screenshots. The files are slightly larger, but are written in a third of the time.
	/// </summary>
	static readonly SKPngEncoderOptions fastCompression = new(SKPngEncoderFilterFlags.Sub, 3);

	public static void Save(Canvas canvas, string path)
	{
		using var surface = SKSurface.Create(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
		surface.Canvas.Clear(new(0x0B, 0x1C, 0x30));
		foreach (var quad in canvas.Paint())
			Draw(surface.Canvas, quad);

		// The full path is needed because a bare file name has no directory part, and
		// CreateDirectory rejects an empty one.
		Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
		using var pixels = surface.PeekPixels();
		using var data = pixels.Encode(fastCompression)!;
		File.WriteAllBytes(path, data.ToArray());
	}

	static void Draw(SKCanvas canvas, UIQuad quad)
	{
		var texture = quad.Texture;
		var info = new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
		using var image = SKImage.FromPixelCopy(info, texture.Pixels);
		using var shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
		using var filter = quad.Colour == Colour.White && quad.Gray == 0 ? null
			: SKColorFilter.CreateColorMatrix(CreateTintMatrix(quad.Colour, quad.Gray));
		using var paint = new SKPaint { Shader = shader, ColorFilter = filter };
		SKPoint[] corners = [ToSkia(quad.LowerLeft), ToSkia(quad.UpperLeft), ToSkia(quad.UpperRight), ToSkia(quad.LowerRight)];
		Vector2 low = quad.UvMin * texture.Size, high = quad.UvMax * texture.Size;
		// Texture rows run from top to bottom, so the lower corners take the larger y. The order
		// must match that of the corners.
		SKPoint[] texturePoints = [new(low.X, high.Y), new(low.X, low.Y), new(high.X, low.Y), new(high.X, high.Y)];

		canvas.Save();
		// Flipping swaps the clip's vertical edges: at a height of 720, a clip from y 100 to 300
		// becomes top 420 and bottom 620. Save and Restore limit it to this quad, as Skia would
		// otherwise intersect it with the next clip.
		canvas.ClipRect(new(quad.Clip.X, Screen.Height - quad.Clip.W, quad.Clip.Z, Screen.Height - quad.Clip.Y));
		using var vertices = SKVertices.CreateCopy(SKVertexMode.Triangles, corners, texturePoints, null, [0, 1, 2, 0, 2, 3]);
		canvas.DrawVertices(vertices, SKBlendMode.Modulate, paint);
		canvas.Restore();
	}

	static SKPoint ToSkia(Vector2 p) => new(p.X, Screen.Height - p.Y);

	static float[] CreateTintMatrix(Colour c, float gray)
	{
		// Blends each colour with its brightness before tinting. With gray 0, only the tint on the
		// diagonal remains. With gray 1, all three rows use the same weights, and with 0.5, red
		// keeps 0.5 + 0.1495 of itself.
		var colourShare = 1 - gray;
		float r = 0.299f * gray, g = 0.587f * gray, b = 0.114f * gray;
		return [
			c.R * (colourShare + r), c.R * g, c.R * b, 0, 0,
			c.G * r, c.G * (colourShare + g), c.G * b, 0, 0,
			c.B * r, c.B * g, c.B * (colourShare + b), 0, 0,
			0, 0, 0, c.A, 0,
		];
	}
}
