/*
 * Pins down how Coder turns protobuf messages into network frames and back. A short frame is a
 * 16-bit length, a message code and the body. A long frame adds a 4-byte prefix before these and
 * eight more bytes between code and body. Tests with complete input use Decode, while the test for
 * split frames keeps buffer, head and end across two calls.
 */
using Google.Protobuf;
using Zt4Proto;

namespace Tests.Net;

public class FrameTests
{
	static List<IMessage> Decode(params byte[] bytes)
	{
		var buffer = bytes.ToArray();
		int head = 0, end = buffer.Length;
		return Coder.DecodeMessage(buffer, ref head, ref end);
	}

	static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

	[Fact]
	public void The_binary_format_of_network_messages_does_not_change()
	{
		// The little-endian length 0500 is 5: two bytes of message code and three of body. In the
		// body, aa27 is the varint for 5034 = 0x2a + 0x27 * 128.
		Assert.Equal(Bytes("7a74342e 0500 601b 02 00 000000000000 08aa27"), Coder.Encode(new HeartBeat { CurrentFrameTime = 5034 }));
		Assert.Equal(Bytes("0d00 0810 0a05 312e322e33 1202 656e"), Coder.Encode(new RequestGameserverMsg { Version = "1.2.3", Lang = "en" }));
	}

	[Fact]
	public void An_incomplete_network_frame_waits_for_its_remaining_bytes()
	{
		byte[] first = Coder.Encode(new HeartBeat { CurrentFrameTime = 1 }), second = Coder.Encode(new HeartBeatBack());
		var buffer = new byte[64];
		first.CopyTo(buffer, 0);
		second.AsSpan(0, 10).CopyTo(buffer.AsSpan(first.Length));
		int head = 0, end = first.Length + 10;
		Assert.IsType<HeartBeat>(Coder.DecodeMessage(buffer, ref head, ref end).Single());
		// The decoder has moved the 10 unread bytes to the front of the buffer, so the rest of the
		// frame must be appended at end.
		Assert.Equal((0, 10), (head, end));

		second.AsSpan(10).CopyTo(buffer.AsSpan(end));
		end += second.Length - 10;
		Assert.IsType<HeartBeatBack>(Coder.DecodeMessage(buffer, ref head, ref end).Single());
		Assert.Equal(0, end);
	}

	[Theory]
	[InlineData(0x3F, true)]
	[InlineData(0x40, false)]
	public void Compressed_messages_are_recognised_by_their_flag_bits(byte flags, bool isCompressed)
	{
		var body = new HeartBeat { CurrentFrameTime = 99 }.ToByteArray();
		if (isCompressed)
			body = ZLibTool.CompressBytes(body);
		Assert.Equal(new HeartBeat { CurrentFrameTime = 99 },
			Decode([.. Bytes("7a74342e"), (byte)(body.Length + 2), 0, 0x60, 0x1b, 2, flags, .. new byte[6], .. body]).Single());
	}

	[Fact]
	public void Unknown_and_invalid_network_messages_are_skipped()
	{
		// The second valid frame is only found if each bad frame before it is skipped by exactly
		// its stated length.
		var validFrame = Coder.Encode(new HeartBeatBack());
		// The last invalid message was compressed with an unknown dictionary.
		var messages = Decode([.. validFrame, .. Bytes("0200 5d1b"), .. Bytes("0300 601b ff"),
			.. Bytes("7a74342e 0a00 601b 0220 000000000000 7820 010203040506"), .. validFrame]);
		Assert.Equal([new HeartBeatBack(), new HeartBeatBack()], messages);
	}

	/// <summary>
	/// As signed little-endian numbers, the lengths are 0, -2 and -14, but the message code alone
	/// needs 2. With -2 or -14, the whole frame would come to 0 bytes, so a decoder could not
	/// advance past it.
	/// </summary>
	[Theory]
	[InlineData("0000 601b")]
	[InlineData("feff 601b")]
	[InlineData("7a74342e f2ff 601b 02 00 000000000000")]
	public void Decoding_a_network_frame_with_an_invalid_length_throws_an_exception(string frame) =>
		Assert.Throws<InvalidDataException>(() => Decode(Bytes(frame)));

	[Fact]
	public void Encoding_a_message_that_exceeds_the_maximum_size_throws_an_exception()
	{
		// With the two bytes of the message code, 32765 gives 32767, the largest signed 16-bit
		// length. One more byte no longer fits.
		Assert.Equal(Coder.HeaderSize + 32765, Coder.Encode(CreateMessage(32765)).Length);
		Assert.Throws<ArgumentException>(() => Coder.Encode(CreateMessage(32766)));

		// The tag and the length of the text field take up four bytes.
		static TutorialMsg CreateMessage(int body) => new() { TutorialInfo = new('x', body - 4) };
	}

	[Fact]
	public void A_deep_copy_of_a_message_equals_the_original()
	{
		Assert.Equal(new SkillItem { SkillId = 3 }, new SkillItem { SkillId = 3 }.DeepCopy());
		Assert.Equal(new EquipFrag { EquipId = 4 }, new EquipFrag { EquipId = 4 }.DeepCopy());
		Assert.IsType<JerseyNumberRecordsMsg>(MessageMetaInfoPool.Instance.GetMessageParser(13206)!.ParseFrom([]));
	}
}
