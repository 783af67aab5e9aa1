/*
 * Wraps a text into lines, draws them with SkiaSharp into a texture and works out where that
 * texture lies in the room given for the text. Paint and Measure both wrap through Lines, which
 * measures with Width; Width and DrawLine both cut a line into single-font runs with Split, so
 * measured and drawn widths agree. The texture has a margin around the text, which the returned
 * offset compensates for. Typefaces and glyph probes are kept in static dictionaries, each used
 * under its own lock.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A painted text: its texture, and where that lies in the text's rectangle.</summary>
public sealed record TextPicture(Texture Texture, Vector2 Offset, Vector2 Size)
{
	static readonly Dictionary<string, SKTypeface?> faces = [];

	/// <summary>Looked through in turn for signs that the text's own font lacks.</summary>
	static readonly string[] fallbacks = ["Font/NotoSansCJKSC-Bold", "Font/NotoSansCJKKR-Bold", "Font/NotoSansThai-Bold"];

	static SKTypeface? Face(string name)
	{
		lock (faces)
		{
			if (faces.TryGetValue(name, out var face))
				return face;
			var file = Assets.File(name, ".ttf", ".otf", ".ttc") ?? Assets.File($"Font/Lato-{name}", ".ttf", ".otf");
			// A name without a file is stored as null, so the assets are searched only once for
			// it.
			return faces[name] = file == null ? null : SKTypeface.FromFile(file);
		}
	}

	static readonly Dictionary<SKTypeface, SKFont> probes = [];

	static bool Has(SKTypeface face, int sign)
	{
		lock (probes)
		{
			if (!probes.TryGetValue(face, out var font))
				probes[face] = font = new(face);
			return font.ContainsGlyph(sign);
		}
	}

	sealed record Run(string Text, SKFont Font, float Width);

	static List<Run> Split(string line, string font, float size)
	{
		List<Run> runs = [];
		var own = Face(font) ?? SKTypeface.Default;
		var start = 0;
		SKTypeface? face = null;
		for (var i = 0; i < line.Length;)
		{
			var length = char.IsSurrogatePair(line, i) ? 2 : 1;
			var sign = char.ConvertToUtf32(line, i);
			// The text's own font wins, then the first fallback with the glyph. A sign that none
			// of them has stays in the own font.
			var wanted = Has(own, sign) ? own : fallbacks.Select(Face).FirstOrDefault(f => f != null && Has(f, sign)) ?? own;
			if (face != null && wanted != face)
			{
				Add(face, start, i);
				start = i;
			}
			face = wanted;
			i += length;
		}
		if (face != null)
			Add(face, start, line.Length);
		return runs;

		void Add(SKTypeface f, int from, int to)
		{
			var skia = new SKFont(f, size) { Subpixel = true };
			var part = line[from..to];
			runs.Add(new(part, skia, skia.MeasureText(part)));
		}
	}

	static float Width(string line, TextStyle style, float size) => Split(line, style.Font, size).Sum(r => r.Width);

	static List<string> Lines(string text, TextStyle style, float size, float room)
	{
		List<string> lines = [];
		foreach (var paragraph in text.Split('\n'))
		{
			if (!style.Wrap || room <= 0 || Width(paragraph, style, size) <= room)
			{
				lines.Add(paragraph);
				continue;
			}
			var line = "";
			foreach (var word in Words(paragraph))
			{
				// Words keep their trailing blank, so it's trimmed before measuring and can't push
				// a fitting word down. A word wider than the room still gets a line of its own and
				// sticks out.
				if (line.Length > 0 && Width((line + word).TrimEnd(), style, size) > room)
				{
					lines.Add(line.TrimEnd());
					line = "";
				}
				line += word;
			}
			lines.Add(line.TrimEnd());
		}
		return lines;
	}

	// A line may break after a blank, and before any Chinese, Japanese or Korean sign.
	static IEnumerable<string> Words(string text)
	{
		var start = 0;
		// Starting at 1 keeps every piece non-empty, except that an empty text yields one empty
		// piece. "ab cd" gives "ab " and "cd".
		for (var i = 1; i < text.Length; i++)
			if (text[i - 1] is ' ' or '\u200B' || text[i] >= '\u2E80' && text[i] < '\uFE00')
			{
				yield return text[start..i];
				start = i;
			}
		yield return text[start..];
	}

	const float LineHeight = 1.2f;

	public static Vector2 Measure(string text, TextStyle style, float room)
	{
		// Uses the full font size, even for a BestFit style that Paint would shrink.
		var lines = Lines(text, style, style.Size, room);
		return new(lines.Max(l => Width(l, style, style.Size)), lines.Count * style.Size * LineHeight * style.LineSpacing);
	}

	/// <param name="scale">pixels for one unit</param>
	public static TextPicture Paint(string text, TextStyle style, Vector2 room, float scale)
	{
		var size = style.Size;
		var lines = Lines(text, style, size, room.X);
		// Each smaller size needs new line breaks. The clamp to MinSize ends the loop even if the
		// text still doesn't fit.
		while (style.BestFit && size > style.MinSize && (lines.Max(l => Width(l, style, size)) > room.X + 0.5f || lines.Count * size * LineHeight * style.LineSpacing > room.Y + size * 0.35f))
		{
			size = MathF.Max(style.MinSize, size * 0.94f);
			lines = Lines(text, style, size, room.X);
		}

		var height = size * LineHeight * style.LineSpacing;
		// Room on each side for outline, shadow and overhanging glyphs: outline 2, shadow 3 and
		// size 40 give 2 + 3 + 10 = 15.
		var edge = MathF.Ceiling(style.OutlineWidth + style.Shadow + size * 0.25f);
		var widths = lines.Select(l => Width(l, style, size)).ToArray();
		var box = new Vector2(widths.Max(), lines.Count * height);
		var full = box + new Vector2(edge * 2);
		var texture = Pictures.Paint((int)MathF.Ceiling(full.X * scale), (int)MathF.Ceiling(full.Y * scale), canvas =>
		{
			canvas.Scale(scale);
			for (var i = 0; i < lines.Count; i++)
			{
				var x = edge + Share(style.Align).X * (box.X - widths[i]);
				// The canvas's y axis points down, so this puts the baseline 0.36 of the font size
				// below the middle of the line.
				var y = edge + i * height + height / 2 + size * 0.36f;
				DrawLine(canvas, lines[i], style, size, x, y);
			}
		});
		var free = room - full;
		var share = Share(style.Align);
		// Aligns the text itself, not its margin. With room 200, box 100 and edge 15, free is 70:
		// left gives -15, centre 35 and right 85, so the text starts at 0, 50 or 100.
		var offset = new Vector2(share.X switch { 0 => -edge, 1 => free.X + edge, _ => free.X / 2 }, share.Y switch { 0 => -edge, 1 => free.Y + edge, _ => free.Y / 2 });
		return new(texture, offset, new Vector2(texture.Width, texture.Height) / scale);
	}

	/// <summary>
	/// Y is 0 at the bottom and 1 at the top.
	/// </summary>
	static Vector2 Share(TextAlign align) => align switch
	{
		TextAlign.Left => new(0, 0.5f),
		TextAlign.Right => new(1, 0.5f),
		TextAlign.UpperLeft => new(0, 1),
		TextAlign.UpperCenter => new(0.5f, 1),
		TextAlign.UpperRight => new(1, 1),
		TextAlign.LowerLeft => new(0, 0),
		TextAlign.LowerCenter => new(0.5f, 0),
		TextAlign.LowerRight => new(1, 0),
		_ => new(0.5f),
	};

	static void DrawLine(SKCanvas canvas, string line, TextStyle style, float size, float x, float y)
	{
		foreach (var run in Split(line, style.Font, size))
		{
			using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
			if (style.OutlineWidth > 0)
			{
				paint.Style = SKPaintStyle.StrokeAndFill;
				// A stroke is centred on the glyph's contour, so only half of its width shows
				// outside.
				paint.StrokeWidth = style.OutlineWidth * 2;
				paint.Color = Colour(style.Outline);
				if (style.Shadow > 0)
					canvas.DrawText(run.Text, x, y + style.Shadow, SKTextAlign.Left, run.Font, paint);
				canvas.DrawText(run.Text, x, y, SKTextAlign.Left, run.Font, paint);
				paint.Style = SKPaintStyle.Fill;
			}
			else if (style.Shadow > 0)
			{
				paint.Color = new(0, 8, 20, 190);
				canvas.DrawText(run.Text, x, y + style.Shadow, SKTextAlign.Left, run.Font, paint);
			}
			paint.Color = SKColors.White;
			// Clamping keeps parts below the baseline in the full gradient colour.
			if (style.Gradient.A > 0)
				paint.Shader = SKShader.CreateLinearGradient(new(0, y - size * 0.72f), new(0, y), [SKColors.White, Colour(style.Gradient)], SKShaderTileMode.Clamp);
			canvas.DrawText(run.Text, x, y, SKTextAlign.Left, run.Font, paint);
			x += run.Width;
			// Split creates new fonts on each call, so no other run uses this one.
			run.Font.Dispose();
		}
	}

	static SKColor Colour(Colour c) => new((byte)(c.R * 255), (byte)(c.G * 255), (byte)(c.B * 255), (byte)(c.A * 255));
}
