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
		const int Head = 64, LongestPage = 65536;
		using var stream = System.IO.File.OpenRead(file);
		var bytes = new byte[Head + LongestPage];
		var head = bytes.AsSpan(0, stream.ReadAtLeast(bytes.AsSpan(0, Head), Head, throwOnEndOfStream: false));
		stream.Position = Math.Max(0, stream.Length - LongestPage);
		var tail = bytes.AsSpan(Head, stream.ReadAtLeast(bytes.AsSpan(Head), LongestPage, throwOnEndOfStream: false));
		int header = head.IndexOf("vorbis"u8), last = tail.LastIndexOf("OggS"u8);
		if (header < 0 || last < 0)
			return 1;
		var rate = BinaryPrimitives.ReadInt32LittleEndian(head[(header + 11)..]);
		return rate <= 0 ? 1 : BinaryPrimitives.ReadInt64LittleEndian(tail[(last + 6)..]) / (float)rate;
	}
}
