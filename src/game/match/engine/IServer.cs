using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Receives the messages that a robot opponent sends.</summary>
public interface IServer
{
	void ReceiveOppMsg(IMessage message);
}
