namespace Zt4Proto;

/// <summary>Sets the code that identifies a message type on the network.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageIdAttribute : Attribute
{
	public short MessageId { get; }

	public MessageIdAttribute(short code) => MessageId = code;

	public MessageIdAttribute(OPCODE_GAME code) => MessageId = (short)code;
}
