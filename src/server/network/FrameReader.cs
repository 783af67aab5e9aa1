using System.Buffers.Binary;
using Base;
using Zt4Proto;

namespace Server;

/// <summary>Splits the bytes received from a client into messages.</summary>
sealed class FrameReader
{
	const int MaxFrame = Coder.HeaderSize + Coder.MaxBody;

	byte[] buffer = new byte[1024];
	int head, end;

	public readonly record struct Frame(int Code, ReadOnlyMemory<byte> Body, bool Compressed);

	/// <summary>Reads received bytes into the buffer until it is full.</summary>
	/// <returns>Whether the connection may have more bytes to read</returns>
	public bool Fill(IPipe pipe)
	{
		if (head > 0)
		{
			buffer.AsSpan(head, end - head).CopyTo(buffer);
			end -= head;
			head = 0;
		}
		if (end == buffer.Length && end < MaxFrame)
			Array.Resize(ref buffer, Math.Min(MaxFrame, 2 * end));

		var count = pipe.Read(buffer.AsSpan(end));
		end += count;
		return end == buffer.Length;
	}

	/// <summary>
	/// Reads the next message from the received bytes. Returns false if the message isn't complete yet. Its body is only valid until the
	/// next call of <see cref="Fill"/>.
	/// </summary>
	/// <exception cref="InvalidDataException">Thrown if the message has an invalid length.</exception>
	public bool TryRead(out Frame frame)
	{
		frame = default;
		var bytes = buffer.AsSpan(head, end - head);
		if (bytes.Length < 4)
			return false;

		var hasMagic = bytes.StartsWith("zt4."u8);
		var header = hasMagic ? Coder.HeaderSize : 4;
		if (bytes.Length < header)
			return false;

		var fields = hasMagic ? bytes[Coder.MagicNumber_SIZE..] : bytes;
		var length = BinaryPrimitives.ReadInt16LittleEndian(fields) - 2;
		if (length < 0)
			throw new InvalidDataException($"invalid frame length {length}");
		if (bytes.Length < header + length)
			return false;

		frame = new(BinaryPrimitives.ReadInt16LittleEndian(fields[2..]), buffer.AsMemory(head + header, length),
			hasMagic && (bytes[9] & 0xE0) == 0x20);
		head += header + length;
		return true;
	}
}
