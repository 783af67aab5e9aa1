/*
 * Fills a texture with repeatable random bytes, lets Bitmaps.AddMipmaps write the half-size level
 * behind it, and recalculates every channel of that level for comparison.
 */
using Engine;

namespace Tests;

public class MipmapTests
{
	[Theory]
	[InlineData(32, 8)]
	[InlineData(21, 5)]
	[InlineData(16, 1)]
	[InlineData(1, 4)]
	public void Each_mipmap_pixel_is_the_average_of_four_texture_pixels(int width, int height)
	{
		var pixels = new byte[Bitmaps.LengthWithMipmaps(width, height)];
		new Random(1).NextBytes(pixels);

		Bitmaps.AddMipmaps(pixels, width, height);

		var (mipmapWidth, mipmapHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
		for (var i = 0; i < mipmapWidth * mipmapHeight * 4; i++)
		{
			var (x, y) = (i / 4 % mipmapWidth * 2, i / 4 / mipmapWidth * 2);
			Assert.Equal((ChannelAt(x, y) + ChannelAt(x + 1, y) + ChannelAt(x, y + 1) + ChannelAt(x + 1, y + 1) + 2) / 4,
				pixels[width * height * 4 + i]);

			// The clamp matters for a width or height of 1, where the second column or row repeats
			// the first.
			int ChannelAt(int column, int row) => pixels[(Math.Min(row, height - 1) * width + Math.Min(column, width - 1)) * 4 + i % 4];
		}
	}
}
