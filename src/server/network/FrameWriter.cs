/*
 * Turns a message into one byte array for sending: short ones go through Coder.Encode, longer ones
 * are compressed behind a header built here.
 */
using System.Buffers.Binary;
using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Encodes messages for sending, and compresses long ones.</summary>
static class FrameWriter
{
	const int CompressFrom = 1024;

	/// <exception cref="ArgumentException">The message is too long even when compressed.</exception>
	public static byte[] Write(IMessage message)
	{
		var body = message.CalculateSize();
		if (body <= CompressFrom)
			return Coder.Encode(message);

		var packed = ZLibTool.CompressBytes(message.ToByteArray());
		if (packed.Length > Coder.MaxBody)
			throw new ArgumentException($"{message.Descriptor.Name} is too long: {packed.Length} bytes, at most {Coder.MaxBody} are allowed");

		var frame = new byte[Coder.HeaderSize + packed.Length];
		"zt4."u8.CopyTo(frame);
		// The length counts two bytes beyond the body, so 1500 packed bytes are stored as 1502;
		// FrameReader subtracts them again.
		BinaryPrimitives.WriteInt16LittleEndian(frame.AsSpan(4), (short)(packed.Length + 2));
		BinaryPrimitives.WriteInt16LittleEndian(frame.AsSpan(6), (short)message.OpCode());
		frame[8] = 2;
		// FrameReader takes a frame as compressed if the top three bits here are 001.
		frame[9] = 0x20;
		packed.CopyTo(frame, Coder.HeaderSize);
		return frame;
	}
}
