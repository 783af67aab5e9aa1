using System.Collections.Concurrent;
using System.Numerics;

namespace Engine;

/// <summary>An image for the user interface. SVG images are rendered separately for each size, so that they are always sharp.</summary>
public sealed class Sprite(string name, Vector2 size, Vector4 border, Func<int, int, Texture> render)
{
	readonly ConcurrentDictionary<(int, int), Texture> textures = [];
	Func<int, int, Texture> render = render;

	public string Name => name;

	/// <summary>The normal size, in canvas units.</summary>
	public Vector2 Size { get; private set; } = size;

	/// <summary>The widths of the borders that aren't stretched in a nine-slice image: left, right, top, bottom, in canvas units.</summary>
	public Vector4 Border { get; private set; } = border;

	/// <summary>Returns a texture for drawing the sprite at a size in pixels. The texture itself may have another resolution.</summary>
	public Texture GetTexture(int width, int height)
	{
		// Clear the cached textures of this sprite when the size of the window changes. Otherwise, resizing
		// the window would fill the cache with hundreds of images that are only used once.
		if (lastScreenSize != Screen.Size)
			textures.Clear();
		lastScreenSize = Screen.Size;
		return textures.GetOrAdd((Math.Max(1, width), Math.Max(1, height)), static (key, p) => p(key.Item1, key.Item2), render);
	}

	Vector2 lastScreenSize;

	/// <summary>Replaces the sprite's content with a newer version of its file.</summary>
	internal void ReplaceWith(Sprite newer)
	{
		(Size, Border, render) = (newer.Size, newer.Border, newer.render);
		textures.Clear();
	}
}
