using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Receives messages from the server and from the client itself.</summary>
public interface IGameMessageReceiver
{
	void ReciveMessage(IMessage message);
}
