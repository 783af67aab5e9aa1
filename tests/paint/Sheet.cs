/*
 * Combines saved pictures into one PNG, filling a grid row by row with cells half as large as the
 * widest and the highest picture.
 */
using SkiaSharp;

namespace Paint;

/// <summary>Many pictures side by side at half size, to be looked over at once.</summary>
public static class Sheet
{
	public static void Save(IReadOnlyList<string> pictures, string png, int columns = 3)
	{
		var images = pictures.Select(SKImage.FromEncodedData).ToArray();
		// Adding columns - 1 rounds the rows up: 7 pictures in 3 columns need (7 + 2) / 3 = 3
		// rows. Without pictures, Max throws.
		int width = images.Max(i => i.Width) / 2, height = images.Max(i => i.Height) / 2, rows = (images.Length + columns - 1) / columns;
		using var surface = SKSurface.Create(new SKImageInfo(width * Math.Min(columns, images.Length), height * rows));
		for (var i = 0; i < images.Length; i++)
			using (var image = images[i])
				surface.Canvas.DrawImage(image, SKRect.Create(i % columns * width, i / columns * height, image.Width / 2f, image.Height / 2f), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
		using var sheet = surface.Snapshot();
		using var data = sheet.Encode(SKEncodedImageFormat.Png, 100);
		File.WriteAllBytes(png, data.ToArray());
	}
}
