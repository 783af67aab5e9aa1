using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Base;
using Microsoft.Win32.SafeHandles;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>
/// Caches parsed SVG files. The build parses all files of the content, so the game usually doesn't load the SVG library, which takes a
/// quarter of a second and 20 MB. Files that were changed or downloaded since then are parsed once and cached for the next session.
/// </summary>
public static class SvgCache
{
	/// <summary>The parsed SVG images that the build's cache file doesn't contain, by the hash of their SVG source.</summary>
	static readonly ConcurrentDictionary<ulong, byte[]> parsedImages = [];

	/// <summary>
	/// The positions of the images in the cache file from the build. Each image is only read when needed, because all of them together would
	/// use 1 MB of memory.
	/// </summary>
	static readonly Dictionary<ulong, (long Start, int Length)> shippedImages = [];

	static SafeFileHandle? shippedFile;
	static readonly Lock parserLock = new();

	/// <summary>
	/// Identifies the build of the engine. A cache from another build is ignored, because SVG files may have been parsed differently.
	/// </summary>
	static readonly Guid build = typeof(SvgCache).Module.ModuleVersionId;

	static string? file;
	static volatile bool hasNewImages;

	/// <summary>Whether the game was installed with a valid cache of its parsed SVG images.</summary>
	public static bool IsShipped => shippedImages.Count > 0;

	/// <summary>Loads the cached SVG images.</summary>
	/// <param name="file">The file with the images that were cached in earlier sessions. It may not exist yet</param>
	/// <param name="shippedCache">The file with the images that were parsed when the game was built. It may be missing</param>
	/// <returns>Whether any cached images were found</returns>
	public static bool Open(string file, string? shippedCache = null)
	{
		SvgCache.file = file;
		hasNewImages = false;
		parsedImages.Clear();
		shippedImages.Clear();
		shippedFile?.Dispose();
		shippedFile = null;
		try
		{
			if (File.Exists(shippedCache))
			{
				shippedFile = File.OpenHandle(shippedCache);
				foreach (var (sourceHash, start, length) in ListImages(shippedCache))
					shippedImages[sourceHash] = (start, length);
			}
			if (File.Exists(file))
			{
				using var handle = File.OpenHandle(file);
				foreach (var (sourceHash, start, length) in ListImages(file))
					parsedImages[sourceHash] = Read(handle, start, length);
			}
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't read the SVG cache, so this start takes longer: {e.Message}");
		}
		return !parsedImages.IsEmpty || IsShipped;
	}

	/// <summary>Lists the images in a cache file. Returns none if the file is damaged or comes from another build.</summary>
	static List<(ulong Source, long Start, int Length)> ListImages(string file)
	{
		const int EntryHeaderSize = sizeof(ulong) + sizeof(int);
		List<(ulong, long, int)> images = [];
		using var stream = File.OpenRead(file);
		using BinaryReader reader = new(stream);
		if (stream.Length < 16 || new Guid(reader.ReadBytes(16)) != build)
			return [];
		while (stream.Position < stream.Length)
		{
			if (stream.Position + EntryHeaderSize > stream.Length)
				return [];
			var (sourceHash, length) = (reader.ReadUInt64(), reader.ReadInt32());
			if (length < 0 || stream.Position + length > stream.Length)
				return [];
			images.Add((sourceHash, stream.Position, length));
			stream.Position += length;
		}
		return images;
	}

	static byte[] Read(SafeFileHandle file, long start, int length)
	{
		var image = new byte[length];
		return RandomAccess.Read(file, image, start) == length ? image : throw new IOException("The file has been truncated.");
	}

	/// <summary>Saves the SVG cache if new files were parsed in this session.</summary>
	public static void Save()
	{
		if (file == null || !hasNewImages)
			return;
		using MemoryStream stream = new();
		using BinaryWriter writer = new(stream);
		writer.Write(build.ToByteArray());
		foreach (var (sourceHash, image) in parsedImages)
		{
			writer.Write(sourceHash);
			writer.Write(image.Length);
			writer.Write(image);
		}
		try
		{
			SafeFile.Write(file, stream.ToArray());
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't save the SVG cache, so the next start will take longer: {e.Message}");
		}
	}

	/// <summary>Parses an SVG file or takes it from the cache. Returns null if the text is XML, but not an SVG image.</summary>
	/// <exception cref="System.Xml.XmlException">The text isn't valid XML.</exception>
	public static SKPicture? Parse(string text)
	{
		var sourceHash = Hash(text);
		if (Find(sourceHash) is { } cached && SKPicture.Deserialize(cached) is { } picture)
			return picture;
		picture = ParseNew(text);
		if (picture != null && file != null)
		{
			using var data = picture.Serialize();
			parsedImages[sourceHash] = data.ToArray();
			hasNewImages = true;
		}
		return picture;
	}

	// Keep this code in a separate method. Otherwise, .NET would load the SVG library even if the image is already cached.
	[MethodImpl(MethodImplOptions.NoInlining)]
	static SKPicture? ParseNew(string text)
	{
		lock (parserLock)
			return new SKSvg().FromSvg(text);
	}

	static byte[]? Find(ulong sourceHash)
	{
		try
		{
			if (shippedImages.TryGetValue(sourceHash, out var entry))
				return Read(shippedFile!, entry.Start, entry.Length);
		}
		catch (IOException e)
		{
			Log.Warn($"Can't read from the SVG cache, so an image has to be parsed: {e.Message}");
		}
		return parsedImages.GetValueOrDefault(sourceHash);
	}

	// Use the FNV-1a hash, because .NET's own hash codes are different in each session.
	static ulong Hash(string text)
	{
		var hash = 14695981039346656037;
		foreach (var character in text)
			hash = (hash ^ character) * 1099511628211;
		return hash;
	}

	/// <summary>
	/// Initialises the SVG library by parsing a small image. This takes a quarter of a second, so call it on a background thread.
	/// </summary>
	public static void WarmUp()
	{
		using var reader = new SKSvg();
		lock (parserLock)
			reader.FromSvg("""
				<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8" viewBox="0 0 8 8">
					<linearGradient id="a"><stop offset="0" stop-color="#fff"/></linearGradient>
					<g transform="scale(1)"><path d="M0 0L8 0Q8 8 0 8Z" fill="url(#a)" stroke="#000"/><rect width="4" height="4" rx="1"/></g>
				</svg>
				""");
	}
}
