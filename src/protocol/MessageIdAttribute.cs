namespace Zt4Proto;

/// <summary>The code under which a message travels.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageIdAttribute : Attribute
{
	public short MessageId { get; }

	public MessageIdAttribute(short code) => MessageId = code;

	public MessageIdAttribute(OPCODE_GAME code) => MessageId = (short)code;
}
