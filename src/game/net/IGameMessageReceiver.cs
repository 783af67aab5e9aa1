using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Receives messages from the server, and events that the client raises itself.</summary>
public interface IGameMessageReceiver
{
	void ReciveMessage(IMessage message);
}
