using Engine;

namespace ZT4.Client;

/// <summary>
/// Recolours textures of clothes and equipment. Light pixels stay lighter than dark ones, so that details such as seams remain visible.
/// </summary>
static class Dye
{
	const float Saturation = 0.78f, Darkest = 0.16f, Lightest = 0.8f;

	/// <summary>How many recoloured textures are cached.</summary>
	const int MaxCached = 8;

	const int MediumBrightness = 128;

	static readonly List<(Texture Source, int Hue, Texture Dyed)> cache = [];

	/// <param name="hue">The new hue of the texture in degrees; 0 keeps the original colours</param>
	public static Texture Apply(Texture source, float hue)
	{
		var degrees = (int)MathF.Round(hue);
		if (degrees <= 0)
			return source;
		var index = cache.FindIndex(d => d.Source == source && d.Hue == degrees);
		if (index >= 0)
			return cache[index].Dyed;
		if (cache.Count == MaxCached)
			cache.RemoveAt(0);
		var dyed = new Texture(source.Width, source.Height, _ => Paint(source.Copy(), CreatePalette(degrees)))
		{
			Name = source.Name,
			Wrap = source.Wrap,
			Mipmaps = source.Mipmaps,
		};
		cache.Add((source, degrees, dyed));
		return dyed;
	}

	/// <summary>Returns the main colour of an item after it has been recoloured with the given hue.</summary>
	public static Colour ColourOf(float hue)
	{
		var (r, g, b) = CreatePalette((int)MathF.Round(hue))[MediumBrightness];
		return new(r / 255f, g / 255f, b / 255f);
	}

	/// <summary>Returns the new colour of a recoloured pixel for each original brightness from 0 to 255.</summary>
	static (byte R, byte G, byte B)[] CreatePalette(int degrees)
	{
		var palette = new (byte, byte, byte)[256];
		for (var i = 0; i < palette.Length; i++)
		{
			var lightness = float.Lerp(Darkest, Lightest, i / 255f);
			var chroma = Saturation * MathF.Min(lightness, 1 - lightness);
			palette[i] = (Channel(0), Channel(8), Channel(4));

			byte Channel(int n)
			{
				var k = (n + degrees / 30f) % 12;
				return (byte)(255 * (lightness - chroma * Math.Clamp(MathF.Min(k - 3, 9 - k), -1, 1)));
			}
		}
		return palette;
	}

	static PixelBlock Paint(PixelBlock block, (byte R, byte G, byte B)[] palette)
	{
		var pixels = block.Bytes;
		for (var i = 0; i < pixels.Length; i += 4)
		{
			int alpha = pixels[i + 3], brightness = (pixels[i] * 77 + pixels[i + 1] * 150 + pixels[i + 2] * 29) >> 8;
			if (alpha == 255)
				(pixels[i], pixels[i + 1], pixels[i + 2]) = palette[brightness];
			else
			{
				var (r, g, b) = palette[alpha == 0 ? brightness : Math.Min(255, brightness * 255 / alpha)];
				(pixels[i], pixels[i + 1], pixels[i + 2]) = ((byte)(r * alpha / 255), (byte)(g * alpha / 255), (byte)(b * alpha / 255));
			}
		}
		return block;
	}
}
