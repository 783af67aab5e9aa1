using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Texture = Engine.Texture;

namespace Desktop;

/// <summary>Uploads the engine's meshes and textures to the GPU, and frees those that are no longer needed.</summary>
sealed unsafe class Gpu
{
	/// <summary>The interval at which unused GPU resources are freed, in frames.</summary>
	const int CleanupInterval = 60;

	/// <summary>How long an unused mesh stays on the GPU, in frames.</summary>
	const int MeshLifetime = 600;

	/// <summary>All GPU resources, each with the mesh or texture to which it belongs.</summary>
	readonly List<(WeakReference Owner, object Made)> held = [];
	int frame;

	public readonly Texture White = new(1, 1, [255, 255, 255, 255]), Clear = new(1, 1, [0, 0, 0, 0]);

	/// <summary>Whether there is a graphics card. If not, software rendering is used.</summary>
	public bool IsHardware { get; set; } = !Gl.InSoftware;

	/// <summary>The number of meshes and textures on the GPU.</summary>
	public int Count => held.Count;

	sealed class GpuTexture
	{
		public Texture2D Texture;

		/// <summary>
		/// The Gpu instance that uploaded the texture. Each window has its own instance, and texture ids are only valid in one window.
		/// </summary>
		public required Gpu Card;

		public int Version;
		public bool Solid;

		/// <summary>How many of the texture's largest mipmap levels were skipped.</summary>
		public int Coarser;

		/// <summary>The number of the frame that last used the texture.</summary>
		public int LastUsedFrame;
	}

	/// <summary>The memory limit for unused large textures, in bytes. Above this limit, the least recently used textures are freed.</summary>
	const long MaxUnusedBytes = 5 << 20;

	const int LargePixels = 512 * 512;

	/// <summary>The maximum number of texture pixels to preload per frame, so that frames aren't delayed.</summary>
	const int MaxPreloadPixels = 2 * 512 * 512;

	int preloadedPixels;

	/// <summary>
	/// Textures of at least this width, in pixels, are assumed to show the horizon around the stadium. With software rendering, they get no
	/// mipmaps, because the horizon is never drawn at a small size.
	/// </summary>
	const int HorizonWidth = 4096;

	/// <summary>The minimum height of the window at which software rendering uses textures at full resolution, in pixels.</summary>
	const int LargeWindow = 900;

	/// <summary>Frees unused GPU resources. Call this once before each frame.</summary>
	public void FreeUnused()
	{
		preloadedPixels = 0;
		if (++frame % CleanupInterval != 0)
			return;
		var kept = 0;
		for (var i = 0; i < held.Count; i++)
			if (IsNeeded(held[i].Owner.Target, held[i].Made))
				held[kept++] = held[i];
			else
				Free(held[i].Owner.Target, held[i].Made);
		held.RemoveRange(kept, held.Count - kept);
	}

	bool IsNeeded(object? owner, object made) => owner switch
	{
		MeshPart => frame - ((GpuMesh)made).LastUsedFrame < MeshLifetime,
		Texture texture => texture.Uploaded == made,
		_ => false,
	};

	static void Free(object? owner, object made)
	{
		if (owner is MeshPart part)
			part.Uploaded = null;
		(made as GpuMesh)?.Free();
		(made as Surface)?.Free();
		if (made is GpuTexture picture)
			UnloadTexture(picture.Texture);
	}

	T Hold<T>(object owner, T made) where T : class
	{
		held.Add((new(owner), made));
		return made;
	}

	/// <summary>Loads a texture of the scene in advance, so that there is no delay when the texture becomes visible.</summary>
	public void Preload(Texture? texture)
	{
		texture?.Prepare();
		if (texture is { Uploaded: GpuTexture })
			GetTexture(texture);
		else if (texture is { IsPrepared: true } && preloadedPixels < MaxPreloadPixels)
		{
			var made = GetTexture(texture);
			preloadedPixels += made.Width * made.Height;
		}
	}

	/// <summary>Returns the GPU's copy of a texture. Uploads the texture first if the copy is missing or outdated.</summary>
	public Texture2D GetTexture(Texture texture)
	{
		if (texture is RenderTexture target)
			return target.Uploaded is Surface drawn ? drawn.GetTexture() : GetTexture(Clear);
		var coarser = !IsHardware && texture.Mipmaps && texture.Width > 512 && Engine.Screen.Height < LargeWindow ? 1 : 0;
		if (texture.Uploaded is GpuTexture known && known.Card == this && known.Version == texture.Version && known.Coarser <= coarser)
		{
			known.LastUsedFrame = frame;
			return known.Texture;
		}

		var pixels = texture.Data;
		var made = texture.Mipmaps
			? UploadWithSmaller(texture, pixels, coarser, alone: !IsHardware && texture.Width >= HorizonWidth)
			: Upload(pixels, 0, texture.Width, texture.Height, 1);
		SetTextureFilter(made, texture.Sharp ? TextureFilter.Point
			: texture.Mipmaps && IsHardware ? TextureFilter.Trilinear
			: TextureFilter.Bilinear);
		if (texture.Mipmaps && IsHardware)
			SetTextureFilter(made, TextureFilter.Anisotropic8X);
		SetTextureWrap(made, texture.Wrap ? TextureWrap.Repeat : TextureWrap.Clamp);
		texture.Uploaded = Hold(texture, new GpuTexture
		{
			Texture = made,
			Card = this,
			Version = texture.Version,
			Coarser = coarser,
			LastUsedFrame = frame,
			Solid = !MemoryMarshal.Cast<byte, uint>(pixels).ContainsAnyInRange(0u, 0xFEFFFFFFu),
		});
		texture.ReleasePixels();
		if (texture.CanReload && made.Width * made.Height >= LargePixels)
			FreeLargeTextures();
		return made;
	}

	static Texture2D Upload(ReadOnlySpan<byte> pixels, int from, int width, int height, int mipmapCount)
	{
		pixels = pixels[from..];
		using var gray = mipmapCount > 1 ? Grays(pixels) : null;
		var format = gray == null ? PixelFormat.UncompressedR8G8B8A8 : PixelFormat.UncompressedGrayscale;
		fixed (byte* p = gray == null ? pixels : gray.Bytes)
			return mipmapCount > 1
				? Gl.CreateTexture(p, width, height, mipmapCount, format)
				: LoadTextureFromImage(new() { Data = p, Width = width, Height = height, Mipmaps = 1, Format = format });
	}

	/// <summary>
	/// Converts a grayscale image to one byte per pixel to save memory. Returns null if the image contains colours or transparent pixels.
	/// </summary>
	static PixelBlock? Grays(ReadOnlySpan<byte> pixels)
	{
		var colours = MemoryMarshal.Cast<byte, uint>(pixels);
		foreach (var colour in colours)
			if (colour != (0xFF000000 | (colour & 0xFF) * 0x010101))
				return null;
		PixelBlock block = new(colours.Length);
		var grays = block.Bytes;
		for (var i = 0; i < grays.Length; i++)
			grays[i] = (byte)colours[i];
		return block;
	}

	/// <param name="coarser">How many of the largest mipmap levels to skip</param>
	/// <param name="alone">Whether to upload only one mipmap level</param>
	static Texture2D UploadWithSmaller(Texture texture, ReadOnlySpan<byte> pixels, int coarser, bool alone)
	{
		var (width, height, from) = (texture.Width, texture.Height, 0);
		var length = Bitmaps.LengthWithMipmaps(width, height);
		if (pixels.Length < length)
		{
			var all = new byte[length];
			pixels.CopyTo(all);
			Bitmaps.AddMipmaps(all, width, height);
			pixels = all;
		}
		for (var i = 0; i < coarser; i++)
			(from, width, height) = (from + width * height * 4, width / 2, height / 2);
		return Upload(pixels, from, width, height, alone ? 1 : 1 + BitOperations.Log2((uint)Math.Max(width, height)));
	}

	void FreeLargeTextures()
	{
		var all = held.Select(static h => h.Owner.Target).OfType<Texture>().Distinct()
			.Where(t => t is { CanReload: true, Uploaded: GpuTexture uploaded } && uploaded.LastUsedFrame < frame - 1
				&& uploaded.Texture.Width * uploaded.Texture.Height >= LargePixels)
			.ToList();
		static long Size(Texture t) => (long)((GpuTexture)t.Uploaded!).Texture.Width * ((GpuTexture)t.Uploaded).Texture.Height * 16 / 3;
		var taken = all.Sum(Size);
		foreach (var texture in all.OrderBy(static t => ((GpuTexture)t.Uploaded!).LastUsedFrame))
		{
			if (taken < MaxUnusedBytes)
				break;
			taken -= Size(texture);
			texture.Uploaded = null;
		}
	}

	/// <summary>Whether the texture is completely opaque.</summary>
	public bool IsSolid(Texture texture)
	{
		GetTexture(texture);
		return texture.Uploaded is GpuTexture { Solid: true };
	}

	public Surface Target(RenderTexture texture) =>
		((Surface)(texture.Uploaded ??= Hold(texture, new Surface(Surface.Format.Texture)))).Resize(texture.Width, texture.Height);

	public GpuMesh Upload(MeshPart part)
	{
		var piece = (GpuMesh)(part.Uploaded ??= Hold(part, new GpuMesh(part)));
		piece.Update(part);
		piece.LastUsedFrame = frame;
		return piece;
	}
}
