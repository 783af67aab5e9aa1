using System.Buffers.Binary;
using System.Globalization;
using System.Text;

namespace Desktop;

/// <summary>Reads and checks Ogg sound files. The decoder might hang on a damaged file, which would stop all other sounds, too.</summary>
static class OggFile
{
	/// <summary>The byte offsets of the checksum and the segment count in the header of an Ogg page.</summary>
	const int ChecksumOffset = 22, SegmentCountOffset = 26;

	static readonly uint[] crcTable = [.. Enumerable.Range(0, 256).Select(CrcTableEntry)];

	/// <summary>Verifies the checksums of an Ogg file. Files of other types are ignored.</summary>
	/// <exception cref="InvalidDataException">The file is damaged.</exception>
	public static void Check(string file)
	{
		if (!file.EndsWith(".ogg", StringComparison.OrdinalIgnoreCase))
			return;
		using var stream = File.OpenRead(file);
		var page = new byte[1 << 16];
		while (stream.Position < stream.Length)
			if (!IsNextPageIntact(stream, page))
				throw new InvalidDataException($"{file} is damaged");
	}

	/// <summary>Reads the peak volume from the file's ReplayGain tag, from 0 to 1. Returns null if there is no such tag.</summary>
	public static float? ReadPeak(string file)
	{
		const string Tag = "REPLAYGAIN_TRACK_PEAK=";
		const int HeaderSize = 4096, Digits = 8;
		using var stream = File.OpenRead(file);
		var header = new byte[HeaderSize];
		var text = Encoding.Latin1.GetString(header, 0, stream.ReadAtLeast(header, HeaderSize, throwOnEndOfStream: false));
		var tagStart = text.IndexOf(Tag, StringComparison.Ordinal);
		return tagStart >= 0 && float.TryParse(text.AsSpan(tagStart + Tag.Length, Digits), CultureInfo.InvariantCulture, out var peak)
			? peak
			: null;
	}

	static bool IsNextPageIntact(Stream stream, byte[] page)
	{
		var length = 0;
		if (!Read(SegmentCountOffset + 1) || !page.AsSpan().StartsWith("OggS"u8) || !Read(page[SegmentCountOffset])
			|| !Read(page[(SegmentCountOffset + 1)..length].Sum(static segmentLength => segmentLength)))
			return false;

		var expectedChecksum = BinaryPrimitives.ReadUInt32LittleEndian(page.AsSpan(ChecksumOffset));
		page.AsSpan(ChecksumOffset, sizeof(uint)).Clear();
		uint checksum = 0;
		foreach (var value in page.AsSpan(0, length))
			checksum = checksum << 8 ^ crcTable[checksum >> 24 ^ value];
		return checksum == expectedChecksum;

		bool Read(int count) => stream.ReadAtLeast(page.AsSpan((length += count) - count, count), count, throwOnEndOfStream: false) == count;
	}

	static uint CrcTableEntry(int value)
	{
		var remainder = (uint)value << 24;
		for (var bit = 0; bit < 8; bit++)
			remainder = remainder << 1 ^ (remainder >> 31) * 0x04C11DB7;
		return remainder;
	}
}
