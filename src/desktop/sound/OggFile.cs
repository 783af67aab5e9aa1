using System.Buffers.Binary;
using System.Globalization;
using System.Text;

namespace Desktop;

/// <summary>Reads and checks Ogg sound files. The decoder might hang on a damaged file, which would stop all other sounds, too.</summary>
static class OggFile
{
	/// <summary>The byte offsets of the checksum and the segment count in the header of an Ogg page.</summary>
	const int SumAt = 22, CountAt = 26;

	static readonly uint[] remainders = [.. Enumerable.Range(0, 256).Select(Remainder)];

	/// <summary>Verifies the checksums of an Ogg file. Files of other types are ignored.</summary>
	/// <exception cref="InvalidDataException">The file is damaged.</exception>
	public static void Check(string file)
	{
		if (!file.EndsWith(".ogg", StringComparison.OrdinalIgnoreCase))
			return;
		using var stream = File.OpenRead(file);
		var page = new byte[1 << 16];
		while (stream.Position < stream.Length)
			if (!NextIsWhole(stream, page))
				throw new InvalidDataException($"{file} is damaged");
	}

	/// <summary>Reads the peak volume from the file's ReplayGain tag, from 0 to 1. Returns null if there is no such tag.</summary>
	public static float? Peak(string file)
	{
		const string Note = "REPLAYGAIN_TRACK_PEAK=";
		const int Head = 4096, Digits = 8;
		using var stream = File.OpenRead(file);
		var head = new byte[Head];
		var text = Encoding.Latin1.GetString(head, 0, stream.ReadAtLeast(head, Head, throwOnEndOfStream: false));
		var at = text.IndexOf(Note, StringComparison.Ordinal);
		return at >= 0 && float.TryParse(text.AsSpan(at + Note.Length, Digits), CultureInfo.InvariantCulture, out var peak) ? peak : null;
	}

	static bool NextIsWhole(Stream stream, byte[] page)
	{
		var length = 0;
		if (!Read(CountAt + 1) || !page.AsSpan().StartsWith("OggS"u8) || !Read(page[CountAt])
			|| !Read(page[(CountAt + 1)..length].Sum(static piece => piece)))
			return false;

		var told = BinaryPrimitives.ReadUInt32LittleEndian(page.AsSpan(SumAt));
		page.AsSpan(SumAt, sizeof(uint)).Clear();
		uint sum = 0;
		foreach (var next in page.AsSpan(0, length))
			sum = sum << 8 ^ remainders[sum >> 24 ^ next];
		return sum == told;

		bool Read(int count) => stream.ReadAtLeast(page.AsSpan((length += count) - count, count), count, throwOnEndOfStream: false) == count;
	}

	static uint Remainder(int value)
	{
		var rest = (uint)value << 24;
		for (var bit = 0; bit < 8; bit++)
			rest = rest << 1 ^ (rest >> 31) * 0x04C11DB7;
		return rest;
	}
}
