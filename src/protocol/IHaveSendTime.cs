using Google.Protobuf;

namespace Zt4Proto;

/// <summary>A chat message. The send time is used for sorting, in Unix seconds.</summary>
public interface IHaveSendTime : IMessage
{
	long SendTime { get; set; }
}
