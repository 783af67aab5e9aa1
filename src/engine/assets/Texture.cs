using System.Numerics;

namespace Engine;

/// <summary>
/// An image with four bytes per pixel. The first row is the top of the image. The colours are premultiplied by alpha, except in 3D models.
/// </summary>
public class Texture
{
	Func<Texture, PixelBlock>? load;
	byte[]? pixels;
	PixelBlock? block;
	Task<PixelBlock>? loading;

	public string Name { get; init; } = "";

	public int Width { get; protected set; }

	public int Height { get; protected set; }

	/// <summary>Increases when the pixels change, so that the renderer uploads them again.</summary>
	public int Version { get; private set; }

	/// <summary>The GPU resources for this texture. Managed by the renderer.</summary>
	public object? Uploaded { get; set; }

	/// <summary>Whether the texture repeats beyond its edges, as the textures of 3D models do.</summary>
	public bool Wrap { get; init; }

	/// <summary>Whether the texture needs mipmaps, because it's used in the 3D scene and seen from different distances.</summary>
	public bool Mipmaps { get; init; }

	/// <summary>Whether an enlarged texture is drawn without smoothing, so that its pixels are visible as squares.</summary>
	public bool Sharp { get; init; }

	public Texture(int width, int height, byte[]? pixels = null)
	{
		(Width, Height) = (width, height);
		this.pixels = pixels;
	}

	/// <summary>Creates a texture whose pixels are loaded on demand.</summary>
	/// <param name="load">A function that loads the pixels. Called again if the pixels are needed after they were released</param>
	/// <param name="loaded">The pixels, if they are already available</param>
	public Texture(int width, int height, Func<Texture, PixelBlock> load, PixelBlock? loaded = null)
	{
		(Width, Height) = (width, height);
		(this.load, block) = (load, loaded);
	}

	/// <summary>
	/// The pixels of the image. If <see cref="Mipmaps"/> is set, the array may also contain the mipmaps, from the largest to the smallest.
	/// </summary>
	public byte[] Pixels => pixels ??= load == null ? new byte[Width * Height * 4] : Block.Bytes.ToArray();

	/// <summary>Gives direct access to the pixels, without copying them. Don't store the span, because the memory may be released.</summary>
	public ReadOnlySpan<byte> PixelSpan => pixels ?? (load == null ? Pixels : Block.Bytes);

	/// <summary>Returns a new copy of the pixels. Can be called on any thread, but may read the image file again.</summary>
	public PixelBlock Copy()
	{
		if (load != null)
			return load(this);
		PixelBlock copy = new(Pixels.Length);
		Pixels.CopyTo(copy.Bytes);
		return copy;
	}

	PixelBlock Block
	{
		get
		{
			block ??= loading?.Result ?? load!(this);
			loading = null;
			return block;
		}
	}

	/// <summary>Starts loading the pixels on a background thread. Call this if the texture will be drawn soon.</summary>
	public void Prepare()
	{
		if (load != null && pixels == null && block == null && Uploaded == null)
			loading ??= Task.Run(() => load(this));
	}

	/// <summary>Whether the pixels requested by <see cref="Prepare"/> have been loaded and haven't been used yet.</summary>
	public bool IsPrepared => loading is { IsCompleted: true };

	/// <summary>Replaces the texture's content with a newer version of its file.</summary>
	internal void ReplaceWith(Texture newer)
	{
		if (newer == this)
			return;
		(load, pixels, block, loading, Width, Height) = (newer.load, newer.pixels, null, null, newer.Width, newer.Height);
		Version++;
	}

	/// <summary>
	/// Frees the memory of the pixels, unless they can't be loaded again. Call this when the texture has been uploaded to the GPU.
	/// </summary>
	public void ReleasePixels()
	{
		if (load == null)
			return;
		block?.Dispose();
		(block, pixels) = (null, null);
	}

	/// <summary>Whether the pixels can be loaded again after they were released.</summary>
	public bool CanReload => load != null;

	public Vector2 Size => new(Width, Height);
}
