using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Caches the background of the user interface as an image, because drawing its large quads is slow with software rendering.
/// </summary>
sealed class CanvasCache(CanvasRenderer canvas)
{
	/// <summary>How many frames the background must stay unchanged before it's cached.</summary>
	const int StaticFrames = 15;

	/// <summary>
	/// The minimum total area of the unchanged background quads, relative to the window's area. Caching a smaller background as an image isn't
	/// worthwhile.
	/// </summary>
	const float MinArea = 1;

	/// <summary>
	/// How much more of the window a new image of the background must cover to replace the cached one, as a fraction of the window's area.
	/// </summary>
	const float MinExtraArea = 0.25f;

	readonly Surface cachedImage = new(Surface.Format.ColourOnly);
	readonly List<(UIQuad Quad, int Version)> lastQuads = [];

	/// <summary>
	/// The number of quads in the cached image, or 0 if nothing is cached. The image contains the rearmost quads of the user interface.
	/// </summary>
	int cachedCount;

	/// <summary>
	/// How many quads in the background of the user interface haven't changed since the last check. Only these can be cached as an image.
	/// </summary>
	int minUnchangedCount;

	int framesSinceCheck;

	/// <summary>Draws the whole canvas, using the cache if possible.</summary>
	/// <param name="texturesChanged">
	/// Whether a camera has rendered to a texture since the last frame. The cached image may then be outdated
	/// </param>
	public void Draw(IReadOnlyList<UIQuad> quads, bool texturesChanged)
	{
		var unchangedNow = texturesChanged ? 0 : CountUnchanged(quads);
		if (unchangedNow < cachedCount)
			cachedCount = 0;
		minUnchangedCount = Math.Min(minUnchangedCount, unchangedNow);
		if (++framesSinceCheck >= StaticFrames)
		{
			var minArea = cachedCount == 0 ? MinArea : Math.Max(MinArea, CoveredShare(quads, cachedCount) + MinExtraArea);
			if (CoveredShare(quads, minUnchangedCount) >= minArea)
				CacheImage(quads, minUnchangedCount);
			(framesSinceCheck, minUnchangedCount) = (0, quads.Count);
		}
		if (cachedCount > 0)
			canvas.Blit(cachedImage);
		canvas.Draw(quads, cachedCount);
	}

	/// <summary>
	/// Caches the user interface as an image and draws this image once behind the loading screen, so that the driver compiles the necessary
	/// shaders. Otherwise, the first visible frame would be delayed.
	/// </summary>
	public void WarmUp(IReadOnlyList<UIQuad> quads)
	{
		CacheImage(quads, quads.Count);
		canvas.Blit(cachedImage);
		Reset();
	}

	/// <summary>Discards the cached image of the canvas.</summary>
	public void Reset() => (cachedCount, minUnchangedCount) = (0, 0);

	/// <returns>How many quads at the start of the list are the same as in the last frame</returns>
	int CountUnchanged(IReadOnlyList<UIQuad> quads)
	{
		var unchangedNow = 0;
		while (unchangedNow < quads.Count && unchangedNow < lastQuads.Count && lastQuads[unchangedNow].Version == quads[unchangedNow].Texture.Version
			&& lastQuads[unchangedNow].Quad.Equals(quads[unchangedNow]))
			unchangedNow++;
		CollectionsMarshal.SetCount(lastQuads, quads.Count);
		for (var i = unchangedNow; i < quads.Count; i++)
			lastQuads[i] = (quads[i], quads[i].Texture.Version);
		return unchangedNow;
	}

	static float CoveredShare(IReadOnlyList<UIQuad> quads, int count)
	{
		var pixels = 0f;
		for (var i = 0; i < count; i++)
			pixels += Math.Abs((quads[i].UpperRight.X - quads[i].LowerLeft.X) * (quads[i].UpperRight.Y - quads[i].LowerLeft.Y));
		return pixels / (Engine.Screen.Width * Engine.Screen.Height);
	}

	void CacheImage(IReadOnlyList<UIQuad> quads, int count)
	{
		cachedImage.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()).Begin();
		Raylib.SetTextureFilter(cachedImage.Texture, TextureFilter.Point);
		Surface.Clear(Color.Blank);
		canvas.Draw(quads, 0, cachedCount = count);
		MeshPainter.Reset();
	}
}
