using Google.Protobuf;

namespace Zt4Proto;

/// <summary>A line of a chat, sorted by its time in UTC seconds.</summary>
public interface IHaveSendTime : IMessage
{
	long SendTime { get; set; }
}
