using System.Buffers.Binary;

namespace Engine;

/// <summary>A sound file. Its length can be read without a sound device.</summary>
public sealed class AudioClip(string name, string file)
{
	float? length;

	public string Name => name;

	public string File => file;

	/// <summary>The length of the sound in seconds, or 0 if the file is missing or damaged.</summary>
	public float Length => length ??= Measure();

	// In an Ogg file, the last page contains the number of samples, and the first page contains the sample rate.
	float Measure()
	{
		const int Head = 64, LongestPage = 65536, ByteRateOffset = 28;
		try
		{
			using var stream = System.IO.File.OpenRead(file);
			Span<byte> head = new byte[Head], tail = new byte[Math.Min(stream.Length, LongestPage)];
			stream.ReadExactly(head);
			if (head.StartsWith("RIFF"u8))
				return stream.Length / Math.Max(1f, BinaryPrimitives.ReadInt32LittleEndian(head[ByteRateOffset..]));
			stream.Position = stream.Length - tail.Length;
			stream.ReadExactly(tail);
			int header = head.IndexOf("vorbis"u8), last = tail.LastIndexOf("OggS"u8);
			return header >= 0 && last >= 0 && BinaryPrimitives.ReadInt32LittleEndian(head[(header + 11)..]) is > 0 and var rate
				? BinaryPrimitives.ReadInt64LittleEndian(tail[(last + 6)..]) / (float)rate
				: 0;
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException)
		{
			return 0;
		}
	}
}
