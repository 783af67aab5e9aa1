using System.Xml.Linq;
using Base;

namespace Engine;

// Files that are saved while the game runs.
partial class Assets
{
	static readonly Dictionary<string, Type> kindsByExtension = new(StringComparer.OrdinalIgnoreCase)
	{
		[".xml"] = typeof(Node),
		[".svg"] = typeof(Sprite),
		[".png"] = typeof(Texture),
		[".jpg"] = typeof(Texture),
		[".glb"] = typeof(GlbFile),
		[".csv"] = typeof(Csv),
		[".json"] = typeof(string),
	};

	/// <summary>What the last <see cref="Reload"/> replaced: the last good version of a file that is broken now.</summary>
	static readonly System.Collections.Concurrent.ConcurrentDictionary<(Type, string), object> replaced = [];

	/// <summary>
	/// Reads saved files again, and the templates that may be made of them. Pictures change wherever they show; of the rest the
	/// next <see cref="Load"/> gives the new version. A broken file is logged, and what was loaded of it stays.
	/// </summary>
	/// <param name="files">below <see cref="Root"/></param>
	public static void Reload(IReadOnlyCollection<string> files)
	{
		index = index!.Reloaded(Root);
		broken.Clear();
		Missing.Reset();
		replaced.Clear();
		// Templates hold their styles, each other, and the stand-ins of pictures that may be there now.
		var templates = files.Any(static f => Path.GetExtension(f) is ".xml" or ".svg" or ".png");
		foreach (var (key, asset) in cache)
			if (asset == null || files.Any(f => ComesFrom(key, f)) || (templates && asset is Node { Rect: not null }))
			{
				cache.TryRemove(key, out _);
				if (asset != null)
					replaced[key] = asset;
			}

		// Also a file that nothing has asked for yet says at once what is wrong with it.
		foreach (var file in files)
			if (kindsByExtension.TryGetValue(Path.GetExtension(file), out var kind) && FileIndex.WithoutExtension(file) is var path)
				TryLoad(path == Template.StylesPath ? typeof(XElement) : kind, path);
		foreach (var (kind, path) in replaced.Keys)
			TryLoad(kind, path);
	}

	/// <summary>Goes back to what a file held before the last <see cref="Reload"/>: it could be read, but its user cannot work with it.</summary>
	public static void Revert(string file)
	{
		foreach (var (key, asset) in replaced)
			if (ComesFrom(key, file))
				cache[key] = asset;
	}

	static bool ComesFrom((Type Kind, string Path) asset, string file) =>
		File(asset.Path, Path.GetExtension(file)) == Path.GetFullPath(file, Root);

	/// <summary>A picture keeps its place in all that shows it.</summary>
	static object ReplaceInPlace(object? old, object fresh)
	{
		switch (old, fresh)
		{
			case (Sprite shown, Sprite sprite):
				shown.ReplaceWith(sprite);
				return shown;
			case (Texture shown, Texture texture):
				shown.ReplaceWith(texture);
				return shown;
			default:
				return fresh;
		}
	}
}
