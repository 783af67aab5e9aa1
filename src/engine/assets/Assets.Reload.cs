using System.Xml.Linq;
using Base;

namespace Engine;

// Reloads content files that a developer edits while the game runs.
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

	/// <summary>
	/// The assets that were replaced by the last <see cref="Reload"/>. They are used again if the new version of their file is invalid.
	/// </summary>
	static readonly System.Collections.Concurrent.ConcurrentDictionary<(Type, string), object> previousVersions = [];

	/// <summary>
	/// Reloads changed content files. If an XML file or an image has changed, all canvas templates are reloaded, too. Visible textures and
	/// sprites are updated immediately. If a file is invalid, the error is logged and the old version is kept.
	/// </summary>
	/// <param name="files">The paths of the changed files, relative to <see cref="Root"/></param>
	public static void Reload(IReadOnlyCollection<string> files)
	{
		index = index!.Reloaded(Root);
		brokenPaths.Clear();
		MissingAssets.Reset();
		previousVersions.Clear();
		// Reload all templates, because they contain copies of their styles, nested templates and images.
		var reloadTemplates = files.Any(static f => Path.GetExtension(f) is ".xml" or ".svg" or ".png");
		foreach (var (key, asset) in cache)
			if (asset == null || files.Any(f => ComesFrom(key, f)) || (reloadTemplates && asset is Node { Rect: not null }))
			{
				cache.TryRemove(key, out _);
				if (asset != null)
					previousVersions[key] = asset;
			}

		// Load changed files immediately, so that errors are reported even if the game doesn't use them yet.
		foreach (var file in files)
			if (kindsByExtension.TryGetValue(Path.GetExtension(file), out var kind) && FileIndex.WithoutExtension(file) is var path)
				TryLoad(path == Template.StylesPath ? typeof(XElement) : kind, path);
		foreach (var (kind, path) in previousVersions.Keys)
			TryLoad(kind, path);
	}

	/// <summary>
	/// Restores the previous version of a file after <see cref="Reload"/>. Call this if the file is valid, but the game can't use its new
	/// content.
	/// </summary>
	public static void Revert(string file)
	{
		foreach (var (key, asset) in previousVersions)
			if (ComesFrom(key, file))
				cache[key] = asset;
	}

	static bool ComesFrom((Type Kind, string Path) asset, string file) =>
		FindFile(asset.Path, Path.GetExtension(file)) == Path.GetFullPath(file, Root);

	/// <summary>Copies the new content into the existing texture or sprite, so that all objects that use it are updated, too.</summary>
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
