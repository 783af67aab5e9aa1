using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine;

/// <summary>A font. Finds out which characters it contains, and arranges them with HarfBuzz.</summary>
sealed class TextFace
{
	const int MaxRuns = 8000;

	static readonly ConcurrentDictionary<string, TextFace?> faces = [];
	static readonly ConcurrentDictionary<int, TextFace?> systemFaces = [];
	static readonly Lock shaping = new();

	readonly SKFont probe;
	readonly Font font;
	readonly Dictionary<string, TextRun> runs = [];

	/// <summary>
	/// Fallback fonts for characters that the requested font doesn't contain. The player's language decides which one comes first.
	/// </summary>
	static string[] fallbacks = ["Font/NotoSansCJKSC-Bold", "Font/NotoSansCJKJP-Bold", "Font/NotoSansCJKKR-Bold", "Font/NotoSansCJKTC-Bold", "Font/NotoSansThai-Bold"];

	public SKTypeface Typeface { get; }

	TextFace(SKTypeface typeface)
	{
		Typeface = typeface;
		probe = new(typeface);
		using var stream = typeface.OpenStream(out var index);
		// HarfBuzz keeps using this memory, so it's never freed. Fonts stay loaded until the game closes.
		var data = Marshal.AllocHGlobal(stream.Length);
		stream.Read(data, stream.Length);
		font = new(new Face(new Blob(data, stream.Length, MemoryMode.ReadOnly), index));
		font.SetFunctionsOpenType();
		font.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
	}

	/// <summary>Selects the regional font for Chinese, Japanese and Korean characters. Some characters look different in each.</summary>
	/// <param name="face">The end of the font's name, such as "JP"</param>
	public static void Prefer(string face) => fallbacks = [.. fallbacks.OrderByDescending(f => f.Contains(face))];

	/// <param name="name">"Bold", "Black", "BlackItalic" or the path of a font</param>
	public static TextFace Named(string name) => Load(name) ?? faces.GetOrAdd("", static _ => new(SKTypeface.Default))!;

	static TextFace? Load(string name) => faces.GetOrAdd(name, static n =>
		(Assets.File(n, ".ttf", ".otf", ".ttc") ?? Assets.File($"Font/Lato-{n}", ".ttf", ".otf")) is { } file ? new(SKTypeface.FromFile(file)) : null);

	/// <summary>Returns this font if it contains the character. Otherwise, returns a fallback font.</summary>
	public TextFace For(int sign) => Shipped(sign)
		?? systemFaces.GetOrAdd(sign, static s => SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, s) is { } found ? new(found) : null) ?? this;

	/// <summary>
	/// Finds a character in this font or the game's fallback fonts. Returns null if only the operating system may have it.
	/// </summary>
	public TextFace? Shipped(int sign)
	{
		if (Has(sign) || sign is < ' ' or 0x200B)
			return this;
		foreach (var name in fallbacks)
			if (Load(name) is { } face && face.Has(sign))
				return face;
		return null;
	}

	bool Has(int sign)
	{
		lock (shaping)
			return probe.ContainsGlyph(sign);
	}

	/// <summary>Arranges characters of this font in a line. Distances are relative to the font size.</summary>
	public TextRun Shape(string text)
	{
		lock (shaping)
		{
			if (runs.TryGetValue(text, out var known))
				return known;
			if (runs.Count > MaxRuns)
				runs.Clear();

			using var buffer = new Buffer();
			buffer.AddUtf16(text);
			buffer.GuessSegmentProperties();
			font.Shape(buffer);
			var (infos, positions, em) = (buffer.GlyphInfos, buffer.GlyphPositions, (float)Typeface.UnitsPerEm);
			var glyphs = new ushort[infos.Length];
			var places = new SKPoint[infos.Length];
			var signs = new int[infos.Length];
			float x = 0;
			for (var i = 0; i < infos.Length; i++)
			{
				glyphs[i] = (ushort)infos[i].Codepoint;
				signs[i] = (int)infos[i].Cluster;
				places[i] = new(x + positions[i].XOffset / em, -positions[i].YOffset / em);
				x += positions[i].XAdvance / em;
			}
			return runs[text] = new(this, glyphs, places, signs, x);
		}
	}
}
