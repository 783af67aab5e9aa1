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
	readonly List<(WeakReference Owner, object Resource)> resources = [];
	int frame;

	public readonly Texture White = new(1, 1, [255, 255, 255, 255]), Clear = new(1, 1, [0, 0, 0, 0]);

	/// <summary>Whether there is a graphics card. If not, software rendering is used.</summary>
	public bool IsHardware { get; set; } = !Gl.IsSoftwareRenderer;

	/// <summary>The number of meshes and textures on the GPU.</summary>
	public int Count => resources.Count;

	sealed class GpuTexture
	{
		public Texture2D Texture;

		/// <summary>
		/// The Gpu instance that uploaded the texture. Each window has its own instance, and texture ids are only valid in one window.
		/// </summary>
		public required Gpu Owner;

		public int Version;
		public bool IsOpaque;

		/// <summary>How many of the texture's largest mipmap levels were skipped.</summary>
		public int SkippedLevels;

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
		var keptCount = 0;
		for (var i = 0; i < resources.Count; i++)
			if (IsNeeded(resources[i].Owner.Target, resources[i].Resource))
				resources[keptCount++] = resources[i];
			else
				Free(resources[i].Owner.Target, resources[i].Resource);
		resources.RemoveRange(keptCount, resources.Count - keptCount);
	}

	bool IsNeeded(object? owner, object resource) => owner switch
	{
		MeshPart => frame - ((GpuMesh)resource).LastUsedFrame < MeshLifetime,
		Texture texture => texture.Uploaded == resource,
		_ => false,
	};

	static void Free(object? owner, object resource)
	{
		if (owner is MeshPart part)
			part.Uploaded = null;
		(resource as GpuMesh)?.Free();
		(resource as Surface)?.Free();
		if (resource is GpuTexture texture)
			UnloadTexture(texture.Texture);
	}

	T Track<T>(object owner, T resource) where T : class
	{
		resources.Add((new(owner), resource));
		return resource;
	}

	/// <summary>Loads a texture of the scene in advance, so that there is no delay when the texture becomes visible.</summary>
	public void Preload(Texture? texture)
	{
		texture?.Prepare();
		if (texture is { Uploaded: GpuTexture })
			GetTexture(texture);
		else if (texture is { IsPrepared: true } && preloadedPixels < MaxPreloadPixels)
		{
			var uploaded = GetTexture(texture);
			preloadedPixels += uploaded.Width * uploaded.Height;
		}
	}

	/// <summary>Returns the GPU's copy of a texture. Uploads the texture first if the copy is missing or outdated.</summary>
	public Texture2D GetTexture(Texture texture)
	{
		if (texture is RenderTexture target)
			return target.Uploaded is Surface surface ? surface.GetTexture() : GetTexture(Clear);
		var skippedLevels = !IsHardware && texture.Mipmaps && texture.Width > 512 && Engine.Screen.Height < LargeWindow ? 1 : 0;
		if (texture.Uploaded is GpuTexture cached && cached.Owner == this && cached.Version == texture.Version
			&& cached.SkippedLevels <= skippedLevels)
		{
			cached.LastUsedFrame = frame;
			return cached.Texture;
		}

		var pixels = texture.PixelSpan;
		var uploaded = texture.Mipmaps
			? UploadWithMipmaps(texture, pixels, skippedLevels, withoutMipmaps: !IsHardware && texture.Width >= HorizonWidth)
			: Upload(pixels, 0, texture.Width, texture.Height, 1);
		SetTextureFilter(uploaded, texture.Sharp ? TextureFilter.Point
			: texture.Mipmaps && IsHardware ? TextureFilter.Trilinear
			: TextureFilter.Bilinear);
		if (texture.Mipmaps && IsHardware)
			SetTextureFilter(uploaded, TextureFilter.Anisotropic8X);
		SetTextureWrap(uploaded, texture.Wrap ? TextureWrap.Repeat : TextureWrap.Clamp);
		texture.Uploaded = Track(texture, new GpuTexture
		{
			Texture = uploaded,
			Owner = this,
			Version = texture.Version,
			SkippedLevels = skippedLevels,
			LastUsedFrame = frame,
			IsOpaque = !MemoryMarshal.Cast<byte, uint>(pixels).ContainsAnyInRange(0u, 0xFEFFFFFFu),
		});
		texture.ReleasePixels();
		if (texture.CanReload && uploaded.Width * uploaded.Height >= LargePixels)
			FreeLargeTextures();
		return uploaded;
	}

	static Texture2D Upload(ReadOnlySpan<byte> pixels, int offset, int width, int height, int mipmapCount)
	{
		pixels = pixels[offset..];
		using var gray = mipmapCount > 1 ? ToGrayscale(pixels) : null;
		var format = gray == null ? PixelFormat.UncompressedR8G8B8A8 : PixelFormat.UncompressedGrayscale;
		fixed (byte* p = gray == null ? pixels : gray.Bytes)
			return mipmapCount > 1
				? Gl.CreateTexture(p, width, height, mipmapCount, format)
				: LoadTextureFromImage(new() { Data = p, Width = width, Height = height, Mipmaps = 1, Format = format });
	}

	/// <summary>
	/// Converts a grayscale image to one byte per pixel to save memory. Returns null if the image contains colours or transparent pixels.
	/// </summary>
	static PixelBlock? ToGrayscale(ReadOnlySpan<byte> pixels)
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

	/// <param name="skippedLevels">How many of the largest mipmap levels to skip</param>
	/// <param name="withoutMipmaps">Whether to upload only one mipmap level</param>
	static Texture2D UploadWithMipmaps(Texture texture, ReadOnlySpan<byte> pixels, int skippedLevels, bool withoutMipmaps)
	{
		var (width, height, offset) = (texture.Width, texture.Height, 0);
		var length = Bitmaps.LengthWithMipmaps(width, height);
		if (pixels.Length < length)
		{
			var withMipmaps = new byte[length];
			pixels.CopyTo(withMipmaps);
			Bitmaps.AddMipmaps(withMipmaps, width, height);
			pixels = withMipmaps;
		}
		for (var i = 0; i < skippedLevels; i++)
			(offset, width, height) = (offset + width * height * 4, width / 2, height / 2);
		return Upload(pixels, offset, width, height, withoutMipmaps ? 1 : 1 + BitOperations.Log2((uint)Math.Max(width, height)));
	}

	void FreeLargeTextures()
	{
		var largeTextures = resources.Select(static h => h.Owner.Target).OfType<Texture>().Distinct()
			.Where(t => t is { CanReload: true, Uploaded: GpuTexture uploaded } && uploaded.LastUsedFrame < frame - 1
				&& uploaded.Texture.Width * uploaded.Texture.Height >= LargePixels)
			.ToList();
		static long Size(Texture t) => (long)((GpuTexture)t.Uploaded!).Texture.Width * ((GpuTexture)t.Uploaded).Texture.Height * 16 / 3;
		var usedBytes = largeTextures.Sum(Size);
		foreach (var texture in largeTextures.OrderBy(static t => ((GpuTexture)t.Uploaded!).LastUsedFrame))
		{
			if (usedBytes < MaxUnusedBytes)
				break;
			usedBytes -= Size(texture);
			texture.Uploaded = null;
		}
	}

	/// <summary>Whether the texture is completely opaque.</summary>
	public bool IsOpaque(Texture texture)
	{
		GetTexture(texture);
		return texture.Uploaded is GpuTexture { IsOpaque: true };
	}

	public Surface GetSurface(RenderTexture texture) =>
		((Surface)(texture.Uploaded ??= Track(texture, new Surface(Surface.Format.Texture)))).Resize(texture.Width, texture.Height);

	public GpuMesh Upload(MeshPart part)
	{
		var gpuMesh = (GpuMesh)(part.Uploaded ??= Track(part, new GpuMesh(part)));
		gpuMesh.Update(part);
		gpuMesh.LastUsedFrame = frame;
		return gpuMesh;
	}
}
