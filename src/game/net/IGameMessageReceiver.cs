using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Hears messages, whether a server sent them or the game raised them itself.</summary>
public interface IGameMessageReceiver
{
	void ReciveMessage(IMessage message);
}
