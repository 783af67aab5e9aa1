using System.Buffers.Binary;
using Base;
using Google.Protobuf;

namespace Zt4Proto;

/// <summary>
/// Encodes messages for the network, and decodes received messages. Each message is sent as a frame: "zt4.", the body length + 2, the
/// message code, the protocol version, the flags, six zero bytes and the body. Numbers are little-endian. The request to the login server
/// has a shorter header, with only the length and the code.
/// </summary>
public static class Coder
{
	public const int MagicNumber_SIZE = 4, BodyLengthPlus2_SIZE = 2, Opcode_SIZE = 2, ProtocolVer_SIZE = 1, Extra_SIZE = 7;

	public const int HeaderSize = MagicNumber_SIZE + BodyLengthPlus2_SIZE + Opcode_SIZE + ProtocolVer_SIZE + Extra_SIZE;

	/// <summary>The maximum size of a message, in bytes. Frames store the length as a signed 16-bit number.</summary>
	public const int MaxBody = short.MaxValue - 2;

	static ReadOnlySpan<byte> Magic => "zt4."u8;

	/// <exception cref="ArgumentException">The message is too large for a frame.</exception>
	public static byte[] Encode(IMessage message)
	{
		var length = message.CalculateSize();
		if (length > MaxBody)
			throw new ArgumentException($"{message.GetType().Name} needs {length} bytes, but a frame holds only {MaxBody}");

		var code = message.OpCode();
		var headerSize = code == OPCODE_GAME.OpAskGameServer ? 4 : HeaderSize;
		var frame = new byte[headerSize + length];
		var position = 0;
		if (headerSize == HeaderSize)
		{
			Magic.CopyTo(frame);
			position = MagicNumber_SIZE;
			frame[8] = 2;
		}
		BinaryPrimitives.WriteInt16LittleEndian(frame.AsSpan(position), (short)(length + 2));
		BinaryPrimitives.WriteInt16LittleEndian(frame.AsSpan(position + 2), (short)code);
		message.WriteTo(frame.AsSpan(headerSize));
		return frame;
	}

	/// <summary>
	/// Decodes all complete frames in the receive buffer. An incomplete frame is moved to the start of the buffer, so that the rest of it can
	/// be received.
	/// </summary>
	/// <param name="head">The position of the first byte that hasn't been decoded yet</param>
	/// <param name="curr">The position after the last received byte</param>
	/// <exception cref="InvalidDataException">A frame has an invalid length, so the rest of the data can't be decoded.</exception>
	public static List<IMessage> DecodeMessage(byte[] buffer, ref int head, ref int curr)
	{
		List<IMessage> messages = [];
		var start = head;
		while (curr - head >= 4)
		{
			var bytes = buffer.AsSpan(head, curr - head);
			var hasMagic = bytes.StartsWith(Magic);
			var headerSize = hasMagic ? HeaderSize : 4;
			if (bytes.Length < headerSize)
				break;

			var fields = hasMagic ? bytes[MagicNumber_SIZE..] : bytes;
			var length = BinaryPrimitives.ReadInt16LittleEndian(fields) - 2;
			if (length < 0)
				throw new InvalidDataException($"invalid frame length {length}");
			if (bytes.Length < headerSize + length)
				break;

			var code = BinaryPrimitives.ReadInt16LittleEndian(fields[2..]);
			var compressed = hasMagic && (bytes[9] & 0xE0) == 0x20;
			if (DecodeBody(code, buffer, head + headerSize, length, compressed) is { } message)
				messages.Add(message);
			head += headerSize + length;
		}
		if (head != start)
		{
			Buffer.BlockCopy(buffer, head, buffer, 0, curr - head);
			curr -= head;
			head = 0;
		}
		return messages;
	}

	/// <summary>Decodes the body of a message. If it's invalid, logs an error and returns null.</summary>
	public static IMessage? DecodeBody(short code, byte[] bytes, int offset, int length, bool compressed)
	{
		if (MessageMetaInfoPool.Instance.GetMessageParser(code) is not { } parser)
			return null;

		try
		{
			return compressed
				? parser.ParseFrom(ZLibTool.DecompressBytes(bytes, offset, length))
				: parser.ParseFrom(bytes, offset, length);
		}
		// If the received data is invalid, the parser throws an IOException. The decompressor can also throw an InvalidDataException.
		catch (Exception e) when (e is IOException or InvalidDataException)
		{
			Log.Error($"Can't decode message {code} with {length} bytes: {e.Message}");
			return null;
		}
	}
}
