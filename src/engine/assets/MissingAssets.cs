using System.Collections.Concurrent;
using Base;

namespace Engine;

/// <summary>
/// Logs warnings about missing content, such as textures, texts or parts of a template. Each warning is only logged once.
/// </summary>
public static class MissingAssets
{
	const int Size = 64;

	static readonly ConcurrentDictionary<string, bool> reported = [];

	/// <summary>The placeholder for missing images: a pink chequerboard pattern.</summary>
	public static Texture Texture { get; } =
		new(Size, Size, static _ => Chequer(Size, Size)) { Name = "missing", Wrap = true, Sharp = true };

	public static Sprite Sprite { get; } = new(Texture.Name, Texture.Size * Bitmaps.UnitsPerPixel, default, static (_, _) => Texture);

	/// <summary>The template file and line that are currently being read. Warnings include this position.</summary>
	[field: ThreadStatic]
	public static (string File, int Line) Source { get; set; }

	public static void Report(string warning)
	{
		if (Source is { File: { Length: > 0 } file, Line: var line })
			warning = $"{Assets.DisplayPath(file)}:{line}: {warning}";
		if (reported.TryAdd(warning, true))
			Log.Warn(warning);
	}

	/// <summary>Forgets which warnings have been logged, so that they are logged again if the problems persist after a reload.</summary>
	internal static void Reset() => reported.Clear();

	internal static PixelBlock Chequer(int width, int height)
	{
		const uint Pink = 0xFFFF00FF, Dark = 0xFF200020;
		const int SquaresPerSide = 4;
		PixelBlock block = new(width * height * 4);
		var pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(block.Bytes);
		for (var y = 0; y < height; y++)
			for (var x = 0; x < width; x++)
				pixels[y * width + x] = (x * SquaresPerSide / width + y * SquaresPerSide / height) % 2 == 0 ? Pink : Dark;
		return block;
	}
}
