using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine;

/// <summary>A font. Converts text to positioned glyphs with HarfBuzz.</summary>
sealed class TextFace
{
	const int MaxRuns = 8000;

	static readonly ConcurrentDictionary<string, TextFace?> faces = [];
	static readonly ConcurrentDictionary<int, TextFace?> systemFaces = [];
	static readonly Lock shapingLock = new();

	readonly SKFont skiaFont;
	readonly Font font;
	readonly Dictionary<string, TextRun> runs = [];

	/// <summary>
	/// The fallback fonts for characters that the requested font doesn't contain. Their order depends on the player's language.
	/// </summary>
	static string[] fallbacks = ["Font/NotoSansCJKSC-Bold", "Font/NotoSansCJKJP-Bold", "Font/NotoSansCJKKR-Bold", "Font/NotoSansCJKTC-Bold",
		"Font/NotoSansThai-Bold"];

	public SKTypeface Typeface { get; }

	TextFace(SKTypeface typeface)
	{
		Typeface = typeface;
		skiaFont = new(typeface);
		var stream = typeface.OpenStream(out var index);
		// HarfBuzz doesn't copy the font data, so the data must stay in memory while the font is in use. A font file that is mapped into memory
		// can be used directly. Otherwise, copy its data.
		var data = stream.GetMemoryBase();
		if (data == 0)
		{
			data = Marshal.AllocHGlobal(stream.Length);
			stream.Read(data, stream.Length);
		}
		font = new(new Face(new Blob(data, stream.Length, MemoryMode.ReadOnly, stream.Dispose), index));
		font.SetFunctionsOpenType();
		font.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
	}

	/// <summary>
	/// Selects the regional font for Chinese, Japanese and Korean characters. Some characters look different in each region.
	/// </summary>
	/// <param name="region">The region in the name of the font, such as "JP"</param>
	public static void SetCjkRegion(string region) => fallbacks = [.. fallbacks.OrderByDescending(f => f.Contains(region))];

	/// <param name="name">The name of a standard font ("Bold", "Black" or "BlackItalic"), or the path of another font</param>
	public static TextFace Get(string name) => Load(name) ?? faces.GetOrAdd("", static _ => new(SKTypeface.Default))!;

	static TextFace? Load(string name) => faces.GetOrAdd(name, static n =>
		(Assets.FindFile(n, ".ttf", ".otf", ".ttc") ?? Assets.FindFile($"Font/Lato-{n}", ".ttf", ".otf")) is { } file
			? new(SKTypeface.FromFile(file))
			: null);

	/// <summary>Returns the font for a character: this font if it contains the character, or else a fallback font.</summary>
	public TextFace FindFor(int codePoint) => FindShipped(codePoint)
		?? systemFaces.GetOrAdd(codePoint, static s =>
			SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, s) is { } found ? new(found) : null)
		?? this;

	/// <summary>
	/// Returns the font for a character, without using the fonts of the operating system. Returns null if none of the game's fonts contains
	/// the character.
	/// </summary>
	public TextFace? FindShipped(int codePoint)
	{
		if (Has(codePoint) || codePoint is < ' ' or 0x200B)
			return this;
		foreach (var name in fallbacks)
			if (Load(name) is { } face && face.Has(codePoint))
				return face;
		return null;
	}

	bool Has(int codePoint)
	{
		lock (shapingLock)
			return skiaFont.ContainsGlyph(codePoint);
	}

	/// <summary>Converts a text to positioned glyphs in a single line. All characters must be in this font.</summary>
	public TextRun Shape(string text)
	{
		lock (shapingLock)
		{
			if (runs.TryGetValue(text, out var known))
				return known;
			if (runs.Count > MaxRuns)
				runs.Clear();

			using var buffer = new Buffer();
			buffer.AddUtf16(text);
			buffer.GuessSegmentProperties();
			font.Shape(buffer);
			var (infos, glyphPositions, em) = (buffer.GlyphInfos, buffer.GlyphPositions, (float)Typeface.UnitsPerEm);
			var glyphs = new ushort[infos.Length];
			var positions = new SKPoint[infos.Length];
			var characterIndices = new int[infos.Length];
			float x = 0;
			for (var i = 0; i < infos.Length; i++)
			{
				glyphs[i] = (ushort)infos[i].Codepoint;
				characterIndices[i] = (int)infos[i].Cluster;
				positions[i] = new(x + glyphPositions[i].XOffset / em, -glyphPositions[i].YOffset / em);
				x += glyphPositions[i].XAdvance / em;
			}
			return runs[text] = new(this, glyphs, positions, characterIndices, x);
		}
	}
}
