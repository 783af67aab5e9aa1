using System.Buffers.Binary;

namespace Engine;

/// <summary>A sound file. Its length can be read without a sound device.</summary>
public sealed class AudioClip(string name, string file)
{
	float? length;

	public string Name => name;

	public string File => file;

	/// <summary>The length of the sound in seconds, or 0 if the file is missing or damaged.</summary>
	public float Length => length ??= ReadLength();

	// In an Ogg file, the last page contains the number of samples, and the first page contains the sample rate.
	float ReadLength()
	{
		const int HeaderSize = 64, MaxPageSize = 65536, ByteRateOffset = 28;
		try
		{
			using var stream = System.IO.File.OpenRead(file);
			Span<byte> start = new byte[HeaderSize], end = new byte[Math.Min(stream.Length, MaxPageSize)];
			stream.ReadExactly(start);
			if (start.StartsWith("RIFF"u8))
				return stream.Length / Math.Max(1f, BinaryPrimitives.ReadInt32LittleEndian(start[ByteRateOffset..]));
			stream.Position = stream.Length - end.Length;
			stream.ReadExactly(end);
			int header = start.IndexOf("vorbis"u8), lastPage = end.LastIndexOf("OggS"u8);
			return header >= 0 && lastPage >= 0 && BinaryPrimitives.ReadInt32LittleEndian(start[(header + 11)..]) is > 0 and var rate
				? BinaryPrimitives.ReadInt64LittleEndian(end[(lastPage + 6)..]) / (float)rate
				: 0;
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException)
		{
			return 0;
		}
	}
}
