using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A colour with red, green, blue and alpha, each from 0 to 1.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
	public static readonly Colour White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

	public Colour WithAlpha(float alpha) => this with { A = alpha };

	public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

	public static Colour Lerp(Colour a, Colour b, float t) =>
		new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

	public Vector4 Vector => new(R, G, B, A);

	/// <summary>Parses a colour such as "#rrggbb" or "#rrggbbaa". The "#" is optional. If the text is invalid, returns white.</summary>
	public static bool TryParse(string text, out Colour colour)
	{
		var hex = text.TrimStart('#');
		colour = White;
		if (hex.Length is not (6 or 8) || !uint.TryParse(hex, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var v))
			return false;
		if (hex.Length == 6)
			v = v << 8 | 255;
		colour = new((v >> 24) / 255f, (v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f);
		return true;
	}

	public static Colour Parse(string text) => TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" isn't a colour");
}
