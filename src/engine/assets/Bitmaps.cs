using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Engine;

/// <summary>Reads, writes and renders images.</summary>
public static partial class Bitmaps
{
	/// <summary>
	/// How many canvas units one pixel of an image file covers. The images were made for a screen of 1280 × 720 pixels, and the canvas has
	/// 1920 × 1080 units.
	/// </summary>
	public const float UnitsPerPixel = 1.5f;

	static readonly SKImageInfo Format = new(1, 1, SKColorType.Rgba8888, SKAlphaType.Premul, null);

	/// <summary>
	/// Matches the attribute that limits the resolution at which a blurry SVG image is rendered, in pixels. Blurry images can be rendered at a
	/// low resolution and then enlarged without a visible difference.
	/// </summary>
	[GeneratedRegex("data-soft=\"(\\d+)\"")]
	private static partial Regex MaxResolutionAttribute();

	[GeneratedRegex("data-slice=\"([^\"]+)\"")]
	private static partial Regex SliceAttribute();

	internal static Texture? LoadTexture(string path)
	{
		if (Assets.Read(path, file => ReadPixels(path, file), ".png", ".jpg") is { } texture)
			return texture;
		if (Assets.FindFile(path, ".svg") is not null && Assets.TryLoad<Sprite>(path) is { } sprite)
			return sprite.GetTexture((int)(sprite.Size.X / UnitsPerPixel), (int)(sprite.Size.Y / UnitsPerPixel));
		return null;
	}

	static Texture ReadPixels(string path, string file)
	{
		using var codec = SKCodec.Create(file) ?? throw new InvalidDataException("this isn't a PNG or JPEG image");
		var isModelTexture = !file.Replace('\\', '/').Contains("/UI/", StringComparison.OrdinalIgnoreCase);
		return new(codec.Info.Width, codec.Info.Height, texture => Decode(file, texture.Width, texture.Height, isModelTexture))
		{
			Name = path,
			Wrap = isModelTexture,
			Mipmaps = isModelTexture,
		};
	}

	// The textures of 3D models need mipmaps. Don't premultiply their colours, because some shaders use their alpha channel as a colour
	// mask.
	static PixelBlock Decode(string file, int width, int height, bool isModelTexture)
	{
		// Check the image's size again: the file may have been deleted or replaced since the texture was created.
		using var codec = SKCodec.Create(file);
		if (codec == null || (codec.Info.Width, codec.Info.Height) != (width, height))
		{
			MissingAssets.Report($"{Assets.DisplayPath(file)}: the image has changed since it was loaded");
			return MissingAssets.Chequer(width, height);
		}
		var info = codec.Info.WithColorType(SKColorType.Rgba8888).WithAlphaType(isModelTexture ? SKAlphaType.Unpremul : SKAlphaType.Premul);
		var pixels = new PixelBlock(isModelTexture ? LengthWithMipmaps(width, height) : info.BytesSize);
		if (codec.GetPixels(info, pixels.Start) != SKCodecResult.Success)
			MissingAssets.Report($"{Assets.DisplayPath(file)}: the image is incomplete");
		if (isModelTexture)
			AddMipmaps(pixels.Bytes, width, height);
		return pixels;
	}

	/// <summary>Returns the size of an image with all its mipmaps, in bytes.</summary>
	public static int LengthWithMipmaps(int width, int height)
	{
		var length = width * height;
		for (; width > 1 || height > 1; length += width * height)
			(width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
		return length * 4;
	}

	/// <summary>Calculates the mipmaps of an image and writes them after its pixels.</summary>
	public static void AddMipmaps(Span<byte> pixels, int width, int height)
	{
		var colours = MemoryMarshal.Cast<byte, uint>(pixels);
		for (var from = 0; width > 1 || height > 1;)
		{
			int nextWidth = Math.Max(1, width / 2), nextHeight = Math.Max(1, height / 2), to = from + width * height;
			var (right, below) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
			for (var y = 0; y < nextHeight; y++)
			{
				var row = colours.Slice(from + 2 * y * (below > 0 ? width : 0));
				var x = 0;
				for (; x + 4 <= nextWidth; x += 4, to += 4)
					Vector128.Narrow(TwoMeans(row[(2 * x)..], below), TwoMeans(row[(2 * x + 4)..], below)).CopyTo(colours[to..]);
				for (; x < nextWidth; x++)
				{
					var at = 2 * x * right;
					colours[to++] = Mean(row[at], row[at + right], row[at + below], row[at + below + right]);
				}
			}
			from += width * height;
			(width, height) = (nextWidth, nextHeight);
		}

		// Returns the average of four pixels. Calculates two colour channels at a time, because the eight unused bits above each channel
		// have room for the sum.
		static uint Mean(uint a, uint b, uint c, uint d)
		{
			const uint Even = 0x00FF00FF, Half = 0x00020002;
			return ((a & Even) + (b & Even) + (c & Even) + (d & Even) + Half >> 2 & Even)
				| (((a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Half >> 2 & Even) << 8);
		}

		// Returns the average colours of two neighbouring blocks of 2 × 2 pixels. Each colour is in the lower half of a 64-bit element.
		[MethodImpl(MethodImplOptions.AggressiveInlining)]
		static Vector128<ulong> TwoMeans(ReadOnlySpan<uint> row, int below)
		{
			Vector128<ulong> upper = Vector128.Create(row).AsUInt64(), lower = Vector128.Create(row[below..]).AsUInt64();
			Vector128<ulong> even = Vector128.Create(0x00FF00FFu).AsUInt64(), half = Vector128.Create(0x00020002u).AsUInt64();
			Vector128<ulong> first = (upper & even) + (lower & even), second = (upper >> 8 & even) + (lower >> 8 & even);
			return (first + (first >> 32) + half >> 2 & even) | (second + (second >> 32) + half >> 2 & even) << 8;
		}
	}

	/// <summary>
	/// Decodes an image that isn't a content file, such as a downloaded profile picture. Returns null if the data isn't a valid image.
	/// </summary>
	public static Texture? Decode(byte[] data)
	{
		using var file = SKData.CreateCopy(data);
		using var codec = SKCodec.Create(file);
		using var bitmap = codec == null ? null : SKBitmap.Decode(codec);
		return bitmap == null ? null : new(bitmap.Width, bitmap.Height, ToBytes(bitmap));
	}

	/// <summary>Encodes a texture as a PNG file.</summary>
	public static byte[] Encode(Texture texture)
	{
		using var image = SKImage.FromPixelCopy(Format.WithSize(texture.Width, texture.Height), texture.PixelSpan);
		using var file = image.Encode(SKEncodedImageFormat.Png, 100);
		return file.ToArray();
	}

	static byte[] ToBytes(SKBitmap bitmap)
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
		if (Assets.Read(path, file => ReadSvg(path, file), ".svg") is { } drawing)
			return drawing;
		if (Assets.TryLoad<Texture>(path) is { } texture)
			return new(path, texture.Size * UnitsPerPixel, default,
				(w, h) => w < texture.Width * 0.6f && !texture.Mipmaps ? Shrink(texture, w, h) : texture);
		return null;
	}

	// If an image is much smaller on the screen than in the file, scale it with mipmaps to avoid jagged edges. The GPU's filter only uses
	// four neighbouring pixels.
	static Texture Shrink(Texture texture, int width, int height) => PaintNow(width, height, canvas =>
	{
		using var pixels = texture.Copy();
		using var image = SKImage.FromPixelCopy(Format.WithSize(texture.Width, texture.Height), pixels.Bytes);
		canvas.DrawImage(image, SKRect.Create(width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
	});

	/// <summary>Converts the texture of a 3D model for use on the canvas, where colours must be premultiplied.</summary>
	internal static Texture ForCanvas(Texture modelTexture) => PaintNow(modelTexture.Width, modelTexture.Height, canvas =>
	{
		using var pixels = modelTexture.Copy();
		var info = Format.WithSize(modelTexture.Width, modelTexture.Height).WithAlphaType(SKAlphaType.Unpremul);
		using var image = SKImage.FromPixelCopy(info, pixels.Bytes);
		canvas.DrawImage(image, SKRect.Create(modelTexture.Width, modelTexture.Height), SKSamplingOptions.Default);
	});

	static Sprite ReadSvg(string path, string file)
	{
		var text = File.ReadAllText(file);
		var svg = SvgCache.Parse(text) ?? throw new InvalidDataException("this isn't an SVG image");

		var size = svg.CullRect;
		var border = Vector4.Zero;
		if (SliceAttribute().Match(text) is { Success: true } slice
			&& slice.Groups[1].Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries) is [var l, var r, var t, var b])
			border = new Vector4(Number(l), Number(r), Number(t), Number(b)) * UnitsPerPixel;
		var maxPixels = MaxResolutionAttribute().Match(text) is { Success: true } match ? Number(match.Groups[1].Value) : float.MaxValue;
		return new(path, new Vector2(size.Width, size.Height) * UnitsPerPixel, border, (w, h) =>
		{
			var scale = MathF.Min(1, maxPixels / Math.Max(w, h));
			(w, h) = ((int)MathF.Ceiling(w * scale), (int)MathF.Ceiling(h * scale));
			return Paint(w, h, canvas =>
			{
				canvas.Scale(w / size.Width, h / size.Height);
				canvas.Translate(-size.Left, -size.Top);
				canvas.DrawPicture(svg);
			});
		});

		static float Number(string s) => float.Parse(s, CultureInfo.InvariantCulture);
	}

	/// <summary>
	/// Creates a texture and starts drawing it on a background thread, so that many images are rendered in parallel. Reading the texture's
	/// pixels waits for the result.
	/// </summary>
	public static Texture Paint(int width, int height, Action<SKCanvas> draw)
	{
		(width, height) = (Math.Max(1, width), Math.Max(1, height));
		Texture texture = new(width, height, _ => RenderPixels(width, height, draw));
		texture.Prepare();
		return texture;
	}

	/// <summary>
	/// Creates a texture from the pixels of another texture. Unlike <see cref="Paint"/>, this method renders it immediately, on the current
	/// thread.
	/// </summary>
	static Texture PaintNow(int width, int height, Action<SKCanvas> draw)
	{
		(width, height) = (Math.Max(1, width), Math.Max(1, height));
		return new(width, height, _ => RenderPixels(width, height, draw), RenderPixels(width, height, draw));
	}

	static PixelBlock RenderPixels(int width, int height, Action<SKCanvas> draw)
	{
		var info = Format.WithSize(width, height);
		var pixels = new PixelBlock(info.BytesSize);
		using var surface = SKSurface.Create(info, pixels.Start, info.RowBytes);
		draw(surface.Canvas);
		return pixels;
	}
}
