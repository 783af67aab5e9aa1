using System.IO.Compression;

namespace Zt4Proto;

public static class ZLibTool
{
	/// <summary>No frame and no file of ours comes near this; a small body that grows beyond it is meant to fill the memory.</summary>
	const int MaxInflated = 64 << 20;

	public static byte[] CompressBytes(byte[] bytes)
	{
		using var result = new MemoryStream();
		using (var packer = new ZLibStream(result, CompressionLevel.Optimal, leaveOpen: true))
			packer.Write(bytes);
		return result.ToArray();
	}

	/// <exception cref="InvalidDataException">The bytes are no zlib stream, or grow beyond all measure.</exception>
	/// <exception cref="IOException">They need a dictionary.</exception>
	public static byte[] DecompressBytes(byte[] bytes, int offset, int length)
	{
		using var packed = new ZLibStream(new MemoryStream(bytes, offset, length), CompressionMode.Decompress);
		using var result = new MemoryStream();
		var part = new byte[8192];
		for (int count; (count = packed.Read(part)) > 0;)
		{
			result.Write(part, 0, count);
			if (result.Length > MaxInflated)
				throw new InvalidDataException("the inflated body is too long");
		}
		return result.ToArray();
	}
}
