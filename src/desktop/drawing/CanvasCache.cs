using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// The canvas's lowest pieces as one picture. On most screens they fill the window and stand still, and a processor takes longer to
/// draw them one by one than all that moves above them.
/// </summary>
sealed class CanvasCache(CanvasView canvas)
{
	/// <summary>Frames that pieces have to stand still before they are worth a picture.</summary>
	const int StaticFrames = 15;

	/// <summary>Windows full that they have to cover, and that a taller pile has to cover beyond the one that is kept.</summary>
	const float Worth = 1, Better = 0.25f;

	readonly Surface picture = new(Surface.Format.ColourOnly);
	readonly List<(UIQuad Quad, int Version)> last = [];

	/// <summary>How many pieces the picture holds, and how many have stood still since the count of frames began.</summary>
	int kept, still;

	int frames;

	/// <summary>Draws all pieces.</summary>
	/// <param name="changed">a texture among them has another content than in the last frame</param>
	public void Draw(IReadOnlyList<UIQuad> quads, bool changed)
	{
		var alike = changed ? 0 : Compare(quads);
		if (alike < kept)
			kept = 0;
		still = Math.Min(still, alike);
		if (++frames >= StaticFrames)
		{
			if (Cover(quads, still) >= Math.Max(Worth, kept == 0 ? 0 : Cover(quads, kept) + Better))
				Keep(quads, still);
			(frames, still) = (0, quads.Count);
		}
		if (kept > 0)
			canvas.Blit(picture);
		canvas.Draw(quads, kept);
	}

	/// <summary>The first picture would hold up its frame: the driver compiles how it is drawn and laid.</summary>
	public void WarmUp(IReadOnlyList<UIQuad> quads)
	{
		Keep(quads, quads.Count);
		canvas.Blit(picture);
		Reset();
	}

	/// <summary>Someone else draws the canvas now.</summary>
	public void Reset() => (kept, still) = (0, 0);

	/// <returns>how many of the first pieces are as they were in the last frame</returns>
	int Compare(IReadOnlyList<UIQuad> quads)
	{
		var alike = 0;
		while (alike < quads.Count && alike < last.Count && last[alike].Version == quads[alike].Texture.Version && last[alike].Quad.Equals(quads[alike]))
			alike++;
		CollectionsMarshal.SetCount(last, quads.Count);
		for (var i = alike; i < quads.Count; i++)
			last[i] = (quads[i], quads[i].Texture.Version);
		return alike;
	}

	static float Cover(IReadOnlyList<UIQuad> quads, int count)
	{
		var pixels = 0f;
		for (var i = 0; i < count; i++)
			pixels += Math.Abs((quads[i].C.X - quads[i].A.X) * (quads[i].C.Y - quads[i].A.Y));
		return pixels / (Engine.Screen.Width * Engine.Screen.Height);
	}

	void Keep(IReadOnlyList<UIQuad> quads, int count)
	{
		picture.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()).Begin();
		Raylib.SetTextureFilter(picture.Picture, TextureFilter.Point);
		Surface.Clear(Color.Blank);
		canvas.Draw(quads, 0, kept = count);
		MeshPainter.Reset();
	}
}
