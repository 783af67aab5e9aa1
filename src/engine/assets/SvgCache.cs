using System.Collections.Concurrent;
using Base;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>
/// SVG drawings, ready to be painted. They are kept from one start to the next, because the library that reads them takes a quarter of
/// a second to get going. Each is kept with its text: one that has changed is read anew.
/// </summary>
public static class SvgCache
{
	static readonly ConcurrentDictionary<string, (string Text, byte[] Picture)> known = [];
	static readonly Lock reading = new();

	/// <summary>Another build may read a drawing in another way.</summary>
	static readonly Guid build = typeof(SvgCache).Module.ModuleVersionId;

	static string? file;
	static volatile bool grown;

	/// <param name="file">where they are kept; what it holds is taken over</param>
	/// <returns>false when it holds nothing that can be used</returns>
	public static bool Open(string file)
	{
		SvgCache.file = file;
		known.Clear();
		try
		{
			using MemoryStream bytes = new(File.ReadAllBytes(file));
			using BinaryReader all = new(bytes);
			if (new Guid(all.ReadBytes(16)) == build)
				while (bytes.Position < bytes.Length)
				{
					var (path, text, picture) = (all.ReadString(), all.ReadString(), new byte[all.ReadInt32()]);
					bytes.ReadExactly(picture);
					known[path] = (text, picture);
				}
		}
		catch (Exception)
		{
			// There is none yet, or it is broken: then all are read from their texts.
			known.Clear();
		}
		return !known.IsEmpty;
	}

	/// <summary>Writes down those that were read from their texts since the start.</summary>
	public static void Save()
	{
		if (file == null || !grown)
			return;
		using MemoryStream all = new();
		using BinaryWriter writer = new(all);
		writer.Write(build.ToByteArray());
		foreach (var (path, (text, picture)) in known)
		{
			writer.Write(path);
			writer.Write(text);
			writer.Write(picture.Length);
			writer.Write(picture);
		}
		try
		{
			SafeFile.Write(file, all.ToArray());
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"The next start will take longer: {e.Message}");
		}
	}

	/// <summary>Null when the text is no drawing.</summary>
	internal static SKPicture? Read(string path, string text)
	{
		if (known.TryGetValue(path, out var old) && old.Text == text && SKPicture.Deserialize(old.Picture) is { } kept)
			return kept;
		SKPicture? picture;
		lock (reading)
			picture = new SKSvg().FromSvg(text);
		if (picture != null && file != null)
		{
			using var data = picture.Serialize();
			known[path] = (text, data.ToArray());
			grown = true;
		}
		return picture;
	}

	/// <summary>The first text takes a quarter of a second to read, whatever is in it. Another thread can get that over with.</summary>
	public static void WarmUp()
	{
		using var reader = new SKSvg();
		lock (reading)
			reader.FromSvg("""
				<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8" viewBox="0 0 8 8">
					<linearGradient id="a"><stop offset="0" stop-color="#fff"/></linearGradient>
					<g transform="scale(1)"><path d="M0 0L8 0Q8 8 0 8Z" fill="url(#a)" stroke="#000"/><rect width="4" height="4" rx="1"/></g>
				</svg>
				""");
	}
}
