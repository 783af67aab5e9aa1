using Base;
using Google.Protobuf;

namespace Zt4Proto;

public static class IMessageExt
{
	/// <summary>What receivers switch on: an event's own code, or that of the message's type; -1 without one.</summary>
	public static OPCODE_GAME OpCode(this IMessage message) =>
		message is ClientInnerMsg inner ? inner.Opcode : (OPCODE_GAME)MessageMetaInfoPool.Instance.GetMessageCode(message.GetType());

	public static T? DeepCopy<T>(this T? message) where T : class, IMessage
	{
		if (message == null)
		{
			Log.Error("null message cant clone");
			return null;
		}
		return (T)message.Descriptor.Parser.ParseFrom(message.ToByteString());
	}
}
