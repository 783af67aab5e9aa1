using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Makes a picture soft by shrinking it and pulling it up again, each time as the mean of four shifted copies.</summary>
sealed class Blur(Card card)
{
	const int Shrink = 3;

	static readonly Vector2[] shifts = [new(-1, -1), new(1, 1), new(-1, 1), new(1, -1)];

	readonly RenderTexture small = new(8, 8), smaller = new(8, 8);

	public void Soften(RenderTexture2D picture)
	{
		small.Resize(picture.Texture.Width / Shrink, picture.Texture.Height / Shrink);
		smaller.Resize(small.Width / 2, small.Height / 2);
		Spread(picture, card.Target(small));
		Spread(card.Target(small), card.Target(smaller));
		Spread(card.Target(smaller), card.Target(small));
		Spread(card.Target(small), picture);
	}

	/// <summary>So that each of several copies, drawn over each other, counts alike.</summary>
	static Color Share(int copy) => new((byte)(255 / copy), (byte)(255 / copy), (byte)(255 / copy), (byte)(255 / copy));

	/// <summary>The mean of four copies, each shifted by less than a pixel of the coarser picture.</summary>
	/// <param name="top">only the rows from here on</param>
	/// <param name="bottom">and before this one; 0 for all</param>
	public static void Spread(RenderTexture2D from, RenderTexture2D to, int top = 0, int bottom = 0)
	{
		BeginTextureMode(to);
		if (bottom > 0)
			BeginScissorMode(0, top, to.Texture.Width, bottom - top);
		BeginBlendMode(BlendMode.AlphaPremultiply);
		var (width, height) = (from.Texture.Width, from.Texture.Height);
		// One pixel of the coarser picture reaches into its neighbours.
		var reach = MathF.Max(1, (float)width / to.Texture.Width) * 0.75f;
		for (var i = 0; i < shifts.Length; i++)
			DrawTexturePro(from.Texture, new(shifts[i].X * reach, shifts[i].Y * reach, width, -height), new(0, 0, to.Texture.Width, to.Texture.Height), Vector2.Zero, 0, Share(i + 1));
		EndBlendMode();
		if (bottom > 0)
			EndScissorMode();
		EndTextureMode();
	}
}
