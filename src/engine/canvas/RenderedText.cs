using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A text that was rendered to a texture, and the position of this texture in the node's rectangle.</summary>
public sealed record RenderedText(Texture Texture, Vector2 Offset, Vector2 Size)
{
	/// <summary>The distance from the middle of a line to its baseline, relative to the font size.</summary>
	internal const float BaseLine = 0.36f;

	static readonly SKColor DarkBlue = new(0x06, 0x14, 0x2B);

	/// <param name="scale">The number of pixels per canvas unit</param>
	/// <param name="textColour">The colour of the text outside of colour tags</param>
	internal static RenderedText Paint(TextLayout layout, TextStyle style, Vector2 availableSize, float scale, Colour textColour)
	{
		var (size, textSize, alignment) = (layout.FontSize, layout.TextSize, AlignmentOf(style.Align));
		var margin = MathF.Ceiling(OutlineOf(style, size) + style.Shadow + size * 0.3f);
		var sizeWithMargin = textSize + new Vector2(margin * 2);
		var texture = Bitmaps.Paint((int)MathF.Ceiling(sizeWithMargin.X * scale), (int)MathF.Ceiling(sizeWithMargin.Y * scale), canvas =>
		{
			canvas.Scale(scale);
			using var glyphs = new PositionedGlyphs(layout, margin, alignment.X, textColour);
			if (style.Finish != TextFinish.Plain)
				glyphs.DrawRaised(canvas, size, style.Finish);
			else
				glyphs.DrawPlain(canvas, style, OutlineOf(style, size));
		});
		var textureSize = new Vector2(texture.Width, texture.Height) / scale;
		var offset = (availableSize - sizeWithMargin) * alignment + new Vector2(margin) * (alignment * 2 - Vector2.One);
		return new(texture, offset with { Y = offset.Y + sizeWithMargin.Y - textureSize.Y }, textureSize);
	}

	/// <summary>Returns the width of the text's outline. If the style doesn't set a width, it depends on the font size.</summary>
	static float OutlineOf(TextStyle style, float size) => style.Outline.A <= 0 ? 0
		: style.OutlineWidth > 0 ? style.OutlineWidth * size / style.Size
		: style.Outline.A < 0.6f ? 0.45f + 0.0525f * size : 1.2f + 0.08f * size;

	internal static Vector2 AlignmentOf(TextAlign align) => align switch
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

	/// <summary>
	/// The positioned glyphs of the text. They are drawn several times: for the shadow, for the outline and for the text itself.
	/// </summary>
	sealed class PositionedGlyphs : IDisposable
	{
		readonly List<(SKTextBlob Blob, float X, float Y, Colour Colour)> blobs = [];

		public PositionedGlyphs(TextLayout layout, float margin, float align, Colour textColour)
		{
			for (var i = 0; i < layout.Lines.Count; i++)
			{
				var line = layout.Lines[i];
				var x = margin + align * (layout.TextSize.X - line.Width * layout.FontSize);
				var y = margin + (i + 0.5f) * layout.LineDistance + layout.FontSize * BaseLine;
				foreach (var span in line.Spans)
					if (span.Run.Glyphs.Length > 0 && CreateBlob(span.Run, layout.FontSize) is { } blob)
						blobs.Add((blob, x + span.X * layout.FontSize, y, span.Colour ?? textColour));
			}
		}

		static SKTextBlob? CreateBlob(TextRun run, float size)
		{
			using var font = new SKFont(run.Face.Typeface, size) { Subpixel = true, Hinting = SKFontHinting.None };
			using var builder = new SKTextBlobBuilder();
			builder.AddPositionedRun(run.Glyphs, font, [.. run.Positions.Select(p => new SKPoint(p.X * size, p.Y * size))]);
			return builder.Build();
		}

		public void DrawPlain(SKCanvas canvas, TextStyle style, float outline)
		{
			if (style.Shadow > 0)
				Draw(canvas, style.Shadow, outline * 2, outline > 0 ? ToSkia(style.Outline) : new(0, 8, 20, 190));
			if (outline > 0)
				Draw(canvas, 0, outline * 2, ToSkia(style.Outline));
			Draw(canvas, 0, 0, null);
		}

		public void DrawRaised(SKCanvas canvas, float size, TextFinish finish)
		{
			var (sideColour, rimColour, middleColour, bottomColour) = finish switch
			{
				TextFinish.Gold => (0xFFCF6408, 0xFFFFF6C9, 0xFFFFDB4D, 0xFFFFA51C),
				TextFinish.Violet => (0xFF4A1B98, 0xFFF0D6FF, 0xFFBC74FF, 0xFF7230D2),
				TextFinish.Green => (0xFF0B6B36, 0xFFD2FFB5, 0xFF63DC5E, 0xFF17A14B),
				TextFinish.Red => (0xFF7A1016, 0xFFFFD3C4, 0xFFFF7A66, 0xFFE03030),
				_ => (0xFF5D8CA8, 0xFFFFFFFF, 0xFFFFFFFF, 0xFFB7D3E0),
			};
			Draw(canvas, 0.075f * size, 0.17f * size, DarkBlue.WithAlpha(140));
			Draw(canvas, 0.04f * size, 0.15f * size, DarkBlue);
			Draw(canvas, 0.035f * size, 0.035f * size, new((uint)sideColour));
			Draw(canvas, 0, 0.035f * size, new((uint)rimColour));
			foreach (var (blob, x, y, _) in blobs)
			{
				using var shader = SKShader.CreateLinearGradient(new(0, y - size * 0.78f), new(0, y + size * 0.2f),
					[new((uint)rimColour), new((uint)middleColour), new((uint)bottomColour)], [0, 0.35f, 0.8f], SKShaderTileMode.Clamp);
				using var paint = new SKPaint { IsAntialias = true, Shader = shader };
				canvas.DrawText(blob, x, y, paint);
			}
		}

		/// <param name="colour">The colour for all glyphs, or null to use the colours of the text</param>
		void Draw(SKCanvas canvas, float offsetY, float stroke, SKColor? colour)
		{
			using var paint = new SKPaint
			{
				IsAntialias = true,
				StrokeJoin = SKStrokeJoin.Round,
				StrokeWidth = stroke,
				Style = stroke > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill
			};
			foreach (var (blob, x, y, glyphColour) in blobs)
			{
				paint.Color = colour ?? ToSkia(glyphColour);
				canvas.DrawText(blob, x, y + offsetY, paint);
			}
		}

		static SKColor ToSkia(Colour c) => new((byte)(c.R * 255), (byte)(c.G * 255), (byte)(c.B * 255), (byte)(c.A * 255));

		public void Dispose()
		{
			foreach (var (blob, _, _, _) in blobs)
				blob.Dispose();
		}
	}
}
