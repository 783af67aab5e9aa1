using Engine;

namespace ZT4.Client;

/// <summary>Blurs a picture by the even mean of a window that slides along rows, then columns.</summary>
public sealed class LinearBlurTool
{
	public Texture Blur(Texture image, int radius, int iterations)
	{
		var pixels = image.Pixels;
		for (; iterations > 0; iterations--)
		{
			pixels = Pass(pixels, image.Width, image.Height, 4, image.Width * 4, radius);
			pixels = Pass(pixels, image.Height, image.Width, image.Width * 4, 4, radius);
		}
		return new(image.Width, image.Height, pixels);
	}

	/// <param name="step">bytes to the next pixel of a line</param>
	/// <param name="next">bytes to the next line</param>
	static byte[] Pass(byte[] from, int length, int lines, int step, int next, int radius)
	{
		var to = new byte[from.Length];
		var window = radius * 2 + 1;
		for (var line = 0; line < lines; line++)
			for (var channel = 0; channel < 4; channel++)
			{
				var start = line * next + channel;
				if (channel == 3)
				{
					for (var i = 0; i < length; i++)
						to[start + i * step] = 255;
					continue;
				}
				var sum = 0;
				for (var i = -radius; i <= radius; i++)
					sum += At(i);
				for (var i = 0; i < length; i++)
				{
					to[start + i * step] = (byte)(sum / window);
					sum += At(i + radius + 1) - At(i - radius);
				}

				int At(int i) => from[start + Math.Clamp(i, 0, length - 1) * step];
			}
		return to;
	}
}
