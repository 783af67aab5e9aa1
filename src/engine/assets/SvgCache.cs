using System.Collections.Concurrent;
using Base;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>
/// Caches parsed SVG files between sessions, because the SVG library takes a quarter of a second to initialise. The cache also stores the
/// source text of each file to detect changes.
/// </summary>
public static class SvgCache
{
	static readonly ConcurrentDictionary<string, (string Text, byte[] Picture)> known = [];
	static readonly Lock reading = new();

	/// <summary>
	/// Identifies the build of the game. A cache from another build is ignored, because SVG files may have been parsed differently.
	/// </summary>
	static readonly Guid build = typeof(SvgCache).Module.ModuleVersionId;

	static string? file;
	static volatile bool grown;

	/// <summary>Loads the cache from a file.</summary>
	/// <param name="file">The cache file, which doesn't have to exist</param>
	/// <returns>Whether the file contained any usable entries</returns>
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
			// The cache doesn't exist or is damaged, so start with an empty one.
			known.Clear();
		}
		return !known.IsEmpty;
	}

	/// <summary>Saves the SVG cache if new files were parsed in this session.</summary>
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
			Log.Warn($"Can't save the SVG cache, so the next start will take longer: {e.Message}");
		}
	}

	/// <summary>Returns an SVG image from the cache, or parses it if necessary. Returns null if the text isn't valid SVG.</summary>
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

	/// <summary>
	/// Initialises the SVG library by parsing a small image. This takes a quarter of a second, so call it on a background thread.
	/// </summary>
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
