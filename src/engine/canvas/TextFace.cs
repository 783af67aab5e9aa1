using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine;

/// <summary>One font: which signs it has, and how it sets them side by side.</summary>
sealed class TextFace
{
	const int MaxRuns = 8000;

	static readonly ConcurrentDictionary<string, TextFace?> faces = [];
	static readonly ConcurrentDictionary<int, TextFace?> systemFaces = [];
	static readonly Lock shaping = new();

	readonly SKFont probe;
	readonly Font font;
	readonly Dictionary<string, TextRun> runs = [];

	/// <summary>Looked through in turn for signs that the text's own font lacks. The player's language decides who comes first.</summary>
	static string[] fallbacks = ["Font/NotoSansCJKSC-Bold", "Font/NotoSansCJKJP-Bold", "Font/NotoSansCJKKR-Bold", "Font/NotoSansCJKTC-Bold", "Font/NotoSansThai-Bold"];

	public SKTypeface Typeface { get; }

	TextFace(SKTypeface typeface)
	{
		Typeface = typeface;
		probe = new(typeface);
		using var stream = typeface.OpenStream(out var index);
		// Fonts stay for the whole run, and the shaper reads this memory until the end.
		var data = Marshal.AllocHGlobal(stream.Length);
		stream.Read(data, stream.Length);
		font = new(new Face(new Blob(data, stream.Length, MemoryMode.ReadOnly), index));
		font.SetFunctionsOpenType();
		font.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
	}

	/// <summary>Signs that Chinese, Japanese and Korean share look different in each: the first of these fonts that has one draws it.</summary>
	/// <param name="face">the end of a font's name, such as "JP"</param>
	public static void Prefer(string face) => fallbacks = [.. fallbacks.OrderByDescending(f => f.Contains(face))];

	/// <param name="name">"Bold", "Black", "BlackItalic" or a path</param>
	public static TextFace Named(string name) => Load(name) ?? faces.GetOrAdd("", static _ => new(SKTypeface.Default))!;

	static TextFace? Load(string name) => faces.GetOrAdd(name, static n =>
		(Assets.File(n, ".ttf", ".otf", ".ttc") ?? Assets.File($"Font/Lato-{n}", ".ttf", ".otf")) is { } file ? new(SKTypeface.FromFile(file)) : null);

	/// <summary>This font, or the first other that has the sign.</summary>
	public TextFace For(int sign) => Shipped(sign)
		?? systemFaces.GetOrAdd(sign, static s => SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, s) is { } found ? new(found) : null) ?? this;

	/// <summary>The same among the game's own fonts; null when it is left to those of the machine.</summary>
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

	/// <summary>Sets signs that all stand in this font side by side. Sizes are shares of the type's size.</summary>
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
