using System.IO.Compression;

namespace Zt4Proto;

public static class ZLibTool
{
	/// <summary>The maximum size of decompressed data, in bytes. Prevents malicious data from filling the memory.</summary>
	const int MaxInflated = 64 << 20;

	public static byte[] CompressBytes(byte[] bytes)
	{
		using var result = new MemoryStream();
		using (var compressor = new ZLibStream(result, CompressionLevel.Optimal, leaveOpen: true))
			compressor.Write(bytes);
		return result.ToArray();
	}

	/// <exception cref="InvalidDataException">The compressed data is invalid or too large.</exception>
	/// <exception cref="IOException">The compressed data needs a dictionary, which isn't supported.</exception>
	public static byte[] DecompressBytes(byte[] bytes, int offset, int length)
	{
		using var decompressor = new ZLibStream(new MemoryStream(bytes, offset, length), CompressionMode.Decompress);
		using var result = new MemoryStream();
		var buffer = new byte[8192];
		for (int count; (count = decompressor.Read(buffer)) > 0;)
		{
			result.Write(buffer, 0, count);
			if (result.Length > MaxInflated)
				throw new InvalidDataException("the decompressed data is too large");
		}
		return result.ToArray();
	}
}
