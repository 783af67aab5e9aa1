using Base;
using Google.Protobuf;

namespace Zt4Proto;

public static class IMessageExt
{
	/// <summary>Returns the code that identifies a message or client event, or -1 if it has none.</summary>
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
