using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Text that follows a circle around its pivot.</summary>
public sealed class CurvedText : Text
{
	/// <summary>How far each letter is moved from the edge of the circle towards the inside, as a fraction of the letter's height.</summary>
	const float InwardShift = 0.4f;

	/// <summary>
	/// How close together the letters are: the higher the value, the closer. Only set this for a text with a single line. In longer texts, the
	/// value also selects the line whose letter widths determine the spacing of all lines.
	/// </summary>
	public int step { get; private set; }

	/// <summary>The radius of the circle, in canvas units.</summary>
	public float curvedRadius { get; private set; } = 100;

	public float curvedFontSpaceScale { get; private set; } = 1;

	protected override void OnEnabled()
	{
		var helper = Get<CurvedTextHelper>() ?? new();
		(step, curvedRadius, curvedFontSpaceScale) = (helper.step, helper.curvedRadius, helper.curvedFontSpaceScale);
	}

	protected override void Draw(CanvasPainter painter)
	{
		var lines = Glyphs(painter.Scale);
		var measured = lines[Math.Clamp(step, 0, lines.Count - 1)];
		foreach (var line in lines)
		{
			var passed = 0f;
			for (var k = 0; k < line.Length; k++)
				passed -= Angle(k) / 2;
			for (var k = 0; k < line.Length; passed += Angle(k++))
				Draw(painter, line[k], (passed + Angle(k) / 2) / (step * 0.3f + 1));

			// Returns how much of the circle a letter of the text takes up, as an angle in radians.
			float Angle(int k) => (k < measured.Length ? measured[k] : line[k]) is var glyph
				? 2 * MathF.Asin(MathF.Min(1, (glyph.Max.X - glyph.Min.X) / 2 / curvedRadius)) * curvedFontSpaceScale
				: 0;
		}
	}

	void Draw(CanvasPainter painter, TextGlyph glyph, float angle)
	{
		var place = new Vector2(MathF.Sin(angle), MathF.Cos(angle)) * curvedRadius;
		place += Vector2.Normalize(new Vector2(0, -curvedRadius) - place) * glyph.Max.Y * InwardShift;
		var pose = Matrix3x2.CreateRotation(-angle) * Matrix3x2.CreateTranslation(place);
		Vector2 min = glyph.Image.Offset, max = min + glyph.Image.Size;
		painter.DrawQuad(glyph.Image.Texture, At(min.X, min.Y), At(min.X, max.Y), At(max.X, max.Y), At(max.X, min.Y),
			Vector2.Zero, Vector2.One, Colour);

		Vector2 At(float x, float y) => Vector2.Transform(new(x, y), pose);
	}
}
