using System.Buffers.Binary;

namespace Engine;

/// <summary>A sound file. Its length is known without a sound device.</summary>
public sealed class AudioClip(string name, string file)
{
	float? length;

	public string Name => name;

	public string File => file;

	/// <summary>Seconds.</summary>
	public float Length => length ??= Measure();

	// The last page of an Ogg file says how many samples came before it; the first one says how many make a second.
	float Measure()
	{
		var bytes = System.IO.File.ReadAllBytes(file);
		var header = bytes.AsSpan().IndexOf("vorbis"u8);
		var last = bytes.AsSpan().LastIndexOf("OggS"u8);
		if (header < 0 || last < 0)
			return 1;
		var rate = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(header + 11));
		return rate <= 0 ? 1 : BinaryPrimitives.ReadInt64LittleEndian(bytes.AsSpan(last + 6)) / (float)rate;
	}
}
