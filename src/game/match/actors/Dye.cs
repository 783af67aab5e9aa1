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
		var at = cache.FindIndex(d => d.Source == source && d.Hue == degrees);
		if (at >= 0)
			return cache[at].Dyed;
		if (cache.Count == MaxCached)
			cache.RemoveAt(0);
		var dyed = new Texture(source.Width, source.Height, _ => Paint(source.Copy(), Scale(degrees)))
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
		var (r, g, b) = Scale((int)MathF.Round(hue))[MediumBrightness];
		return new(r / 255f, g / 255f, b / 255f);
	}

	/// <summary>Returns the new colour of a recoloured pixel for each original brightness from 0 to 255.</summary>
	static (byte R, byte G, byte B)[] Scale(int degrees)
	{
		var scale = new (byte, byte, byte)[256];
		for (var i = 0; i < scale.Length; i++)
		{
			var light = float.Lerp(Darkest, Lightest, i / 255f);
			var strength = Saturation * MathF.Min(light, 1 - light);
			scale[i] = (Part(0), Part(8), Part(4));

			byte Part(int n)
			{
				var k = (n + degrees / 30f) % 12;
				return (byte)(255 * (light - strength * Math.Clamp(MathF.Min(k - 3, 9 - k), -1, 1)));
			}
		}
		return scale;
	}

	static PixelBlock Paint(PixelBlock picture, (byte R, byte G, byte B)[] scale)
	{
		var pixels = picture.Bytes;
		for (var i = 0; i < pixels.Length; i += 4)
		{
			int cover = pixels[i + 3], bright = (pixels[i] * 77 + pixels[i + 1] * 150 + pixels[i + 2] * 29) >> 8;
			if (cover == 255)
				(pixels[i], pixels[i + 1], pixels[i + 2]) = scale[bright];
			else
			{
				var (r, g, b) = scale[cover == 0 ? bright : Math.Min(255, bright * 255 / cover)];
				(pixels[i], pixels[i + 1], pixels[i + 2]) = ((byte)(r * cover / 255), (byte)(g * cover / 255), (byte)(b * cover / 255));
			}
		}
		return picture;
	}
}
