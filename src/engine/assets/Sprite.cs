using System.Collections.Concurrent;
using System.Numerics;

namespace Engine;

/// <summary>A picture for the canvas. Drawings are painted anew for each size in pixels, so they are always sharp.</summary>
public sealed class Sprite(string name, Vector2 size, Vector4 border, Func<int, int, Texture> paint)
{
	readonly ConcurrentDictionary<(int, int), Texture> painted = [];
	Func<int, int, Texture> paint = paint;

	public string Name => name;

	/// <summary>In canvas units.</summary>
	public Vector2 Size { get; private set; } = size;

	/// <summary>What keeps its size when the picture is pulled: left, right, top, bottom, in canvas units.</summary>
	public Vector4 Border { get; private set; } = border;

	/// <summary>The whole picture, this many pixels large.</summary>
	public Texture GetTexture(int width, int height)
	{
		// A window that is pulled by its corner passes hundreds of sizes that never come again.
		if (paintedFor != Screen.Size)
			painted.Clear();
		paintedFor = Screen.Size;
		return painted.GetOrAdd((Math.Max(1, width), Math.Max(1, height)), static (key, p) => p(key.Item1, key.Item2), paint);
	}

	Vector2 paintedFor;

	/// <summary>Takes the looks of a newer version of its file.</summary>
	internal void ReplaceWith(Sprite newer)
	{
		(Size, Border, paint) = (newer.Size, newer.Border, newer.paint);
		painted.Clear();
	}
}
