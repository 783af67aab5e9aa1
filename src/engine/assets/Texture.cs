using System.Numerics;

namespace Engine;

/// <summary>A picture in memory: four bytes a pixel, colours already multiplied by their cover, top row first.</summary>
public class Texture
{
	Func<Texture, PixelBlock>? load;
	byte[]? pixels;
	PixelBlock? block;
	Task<PixelBlock>? reading;

	public string Name { get; init; } = "";

	public int Width { get; protected set; }

	public int Height { get; protected set; }

	/// <summary>Grows when the pixels change; the drawing side then uploads them again.</summary>
	public int Version { get; private set; }

	/// <summary>What the drawing side keeps for it.</summary>
	public object? Uploaded { get; set; }

	/// <summary>Repeats beyond its edges, for surfaces of models.</summary>
	public bool Wrap { get; init; }

	/// <summary>Seen at many distances, so it needs smaller copies.</summary>
	public bool Mipmaps { get; init; }

	/// <summary>Drawn without smoothing, pixel by pixel.</summary>
	public bool Sharp { get; init; }

	public Texture(int width, int height, byte[]? pixels = null)
	{
		(Width, Height) = (width, height);
		this.pixels = pixels;
	}

	/// <param name="load">gives the pixels when they are first needed, and again after they were let go</param>
	/// <param name="now">what it would give now, if that is known</param>
	public Texture(int width, int height, Func<Texture, PixelBlock> load, PixelBlock? now = null)
	{
		(Width, Height) = (width, height);
		(this.load, block) = (load, now);
	}

	/// <summary>With <see cref="Mipmaps"/> the smaller copies may follow, each half as wide and high as the one before.</summary>
	public byte[] Pixels => pixels ??= load == null ? new byte[Width * Height * 4] : Block.Bytes.ToArray();

	/// <summary>The same where it lies, for a single look.</summary>
	public ReadOnlySpan<byte> Data => pixels ?? (load == null ? Pixels : Block.Bytes);

	/// <summary>Its pixels as they are now, for whoever makes another picture of them. On any thread.</summary>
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
			block ??= reading?.Result ?? load!(this);
			reading = null;
			return block;
		}
	}

	/// <summary>Will be drawn soon: its pixels are read beside the game.</summary>
	public void Prepare()
	{
		if (load != null && pixels == null && block == null && Uploaded == null)
			reading ??= Task.Run(() => load(this));
	}

	/// <summary>What <see cref="Prepare"/> began is done.</summary>
	public bool IsPrepared => reading is { IsCompleted: true };

	/// <summary>Takes the looks of a newer version of its file.</summary>
	internal void ReplaceWith(Texture newer)
	{
		if (newer == this)
			return;
		(load, pixels, block, reading, Width, Height) = (newer.load, newer.pixels, null, null, newer.Width, newer.Height);
		Version++;
	}

	/// <summary>Lets the pixels go once they are uploaded; they load again when needed.</summary>
	public void ReleasePixels()
	{
		if (load == null)
			return;
		block?.Dispose();
		(block, pixels) = (null, null);
	}

	/// <summary>Its pixels can be had again.</summary>
	public bool CanReload => load != null;

	public Vector2 Size => new(Width, Height);
}
