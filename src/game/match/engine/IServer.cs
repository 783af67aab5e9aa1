using Google.Protobuf;

namespace ZT4.Client;

/// <summary>What a robot opponent talks to.</summary>
public interface IServer
{
	void ReceiveOppMsg(IMessage message);
}
