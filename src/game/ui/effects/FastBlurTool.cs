/*
 * Averages pixels along the rows and then along the columns, once per iteration. Each pass reads
 * one buffer and writes a new one, so means never mix with pixels that are already blurred in that
 * pass.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Blurs a picture in runs: quicker and rougher than the sliding window.</summary>
public sealed class FastBlurTool
{
	public Texture FastBlur(Texture image, int radius, int iterations)
	{
		var pixels = image.Pixels;
		for (; iterations > 0; iterations--)
		{
			pixels = BlurImage(pixels, image.Width, image.Height, 4, image.Width * 4, radius);
			// Swapping the two sizes and the two strides makes the same code run down the columns.
			pixels = BlurImage(pixels, image.Height, image.Width, image.Width * 4, 4, radius);
		}
		return new(image.Width, image.Height, pixels);
	}

	// Each pixel's mean also covers those after it until their own turn comes.
	static byte[] BlurImage(byte[] from, int length, int lines, int step, int next, int radius)
	{
		var to = new byte[from.Length];
		for (var line = 0; line < lines; line++)
			for (var p = 0; p < length; p++)
			{
				int r = 0, g = 0, b = 0, count = 0;
				// Both loops start at p, so it counts twice: with p = 5 and a radius of 3, the
				// samples are 5, 6, 7 and 5, 4, 3.
				for (var i = p; i < length && i < p + radius; i++)
					Add(i);
				for (var i = p; i > 0 && i > p - radius; i--)
					Add(i);
				for (var i = p; i < length && i < p + Math.Max(1, radius); i++)
				{
					var at = line * next + i * step;
					(to[at], to[at + 1], to[at + 2], to[at + 3]) = ((byte)(r / Math.Max(1, count)), (byte)(g / Math.Max(1, count)), (byte)(b / Math.Max(1, count)), 255);
				}

				void Add(int i)
				{
					var at = line * next + i * step;
					(r, g, b, count) = (r + from[at], g + from[at + 1], b + from[at + 2], count + 1);
				}
			}
		return to;
	}
}
