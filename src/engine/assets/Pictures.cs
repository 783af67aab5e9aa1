/*
 * Turns picture files and bytes into Texture and Sprite objects with four bytes per pixel in RGBA
 * order. LoadTexture reads raster files through a decoding callback, and takes an .svg by way of
 * its sprite. LoadSprite does the reverse: it parses an .svg itself and wraps a raster texture
 * otherwise. An SVG sprite keeps its parsed picture and calls Paint for each size requested.
 * Parsing and painting share one lock, so they run one at a time.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>Reads pictures: .png as they are, .svg painted at the size that is asked for.</summary>
public static partial class Pictures
{
	/// <summary>The kit is drawn for a window of 1280 × 720; the canvas counts 1920 × 1080.</summary>
	public const float UnitsPerPixel = 1.5f;

	/// <summary>
	/// Only a template for the pixel layout: the 1 × 1 size is replaced through WithSize before
	/// use.
	/// </summary>
	static readonly SKImageInfo Format = new(1, 1, SKColorType.Rgba8888, SKAlphaType.Premul, null);

	static readonly Lock painting = new();

	[GeneratedRegex("data-slice=\"([^\"]+)\"")]
	private static partial Regex Slice();

	internal static Texture? LoadTexture(string path)
	{
		if (Assets.File(path, ".png", ".jpg") is { } file)
		{
			using var codec = SKCodec.Create(file);
			if (codec == null)
				return null;
			// Files outside a UI folder count as model textures, which repeat, get mipmaps and
			// keep their colours unmultiplied.
			var model = !file.Contains("/UI/", StringComparison.OrdinalIgnoreCase);
			return new(codec.Info.Width, codec.Info.Height, _ => Decode(file, model)) { Name = path, Wrap = model, Mipmaps = model };
		}
		// Check for the .svg first, because without one LoadSprite would ask for a texture of this
		// same path. Dividing undoes the scaling in ReadSvg: a drawing 64 wide is 96 units and
		// gives 64 pixels.
		if (Assets.File(path, ".svg") is not null && Assets.Load<Sprite>(path) is { } sprite)
			return sprite.At((int)(sprite.Size.X / UnitsPerPixel), (int)(sprite.Size.Y / UnitsPerPixel));
		return null;
	}

	/// <param name="plain">colours stay as in the file, not multiplied by their cover: models use it as a mask</param>
	public static byte[] Decode(string file, bool plain = false)
	{
		using var codec = SKCodec.Create(file);
		var info = codec.Info.WithColorType(SKColorType.Rgba8888).WithAlphaType(plain ? SKAlphaType.Unpremul : SKAlphaType.Premul);
		var pixels = new byte[info.BytesSize];
		unsafe
		{
			fixed (byte* p = pixels)
				codec.GetPixels(info, (nint)p);
		}
		return pixels;
	}

	/// <summary>A picture that came over the line; null when it is none.</summary>
	public static Texture? Decode(byte[] data)
	{
		using var bitmap = SKBitmap.Decode(data);
		return bitmap == null ? null : new(bitmap.Width, bitmap.Height, Bytes(bitmap));
	}

	static byte[] Bytes(SKBitmap bitmap)
	{
		var info = Format.WithSize(bitmap.Width, bitmap.Height);
		var pixels = new byte[info.BytesSize];
		unsafe
		{
			fixed (byte* p = pixels)
			{
				using var pixmap = bitmap.PeekPixels();
				pixmap.ReadPixels(info, (nint)p, info.RowBytes);
			}
		}
		return pixels;
	}

	internal static Sprite? LoadSprite(string path)
	{
		if (Assets.File(path, ".svg") is { } drawing)
			return ReadSvg(path, drawing);
		if (Assets.Load<Texture>(path) is { } texture)
			return new(path, texture.Size * UnitsPerPixel, default, (_, _) => texture);
		return null;
	}

	static Sprite? ReadSvg(string path, string file)
	{
		var text = File.ReadAllText(file);
		SKPicture? picture;
		lock (painting)
			picture = new SKSvg().FromSvg(text);
		if (picture == null)
			return null;

		var size = picture.CullRect;
		var border = Vector4.Zero;
		// The order is left, right, top, bottom: "8 8 4 4" becomes 12, 12, 6, 6 units. Any other
		// count of values leaves the border at zero.
		if (Slice().Match(text) is { Success: true } slice
			&& slice.Groups[1].Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries) is [var l, var r, var t, var b])
			border = new Vector4(Number(l), Number(r), Number(t), Number(b)) * UnitsPerPixel;
		return new(path, new Vector2(size.Width, size.Height) * UnitsPerPixel, border, (w, h) => Paint(w, h, canvas =>
		{
			// Points are translated first and scaled second, so the offset is in the drawing's own
			// units.
			canvas.Scale(w / size.Width, h / size.Height);
			canvas.Translate(-size.Left, -size.Top);
			canvas.DrawPicture(picture);
		}));

		static float Number(string s) => float.Parse(s, CultureInfo.InvariantCulture);
	}

	/// <summary>A texture with whatever is drawn on it.</summary>
	public static Texture Paint(int width, int height, Action<SKCanvas> draw)
	{
		(width, height) = (Math.Max(1, width), Math.Max(1, height));
		var info = Format.WithSize(width, height);
		var pixels = new byte[info.BytesSize];
		lock (painting)
			unsafe
			{
				fixed (byte* p = pixels)
				{
					// The surface draws straight into the pinned array, so drawing has to finish
					// inside this block.
					using var surface = SKSurface.Create(info, (nint)p, info.RowBytes);
					draw(surface.Canvas);
				}
			}
		return new(width, height, pixels);
	}
}
