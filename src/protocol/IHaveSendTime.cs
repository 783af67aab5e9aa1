using Google.Protobuf;

namespace Zt4Proto;

/// <summary>A chat message. Messages are sorted by their send time, which is in Unix seconds.</summary>
public interface IHaveSendTime : IMessage
{
	long SendTime { get; set; }
}
