using Google.Protobuf;

namespace ZT4.Client;

/// <summary>World and club chat, and invitations to fights.</summary>
public sealed class ChatManager : Singleton<ChatManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
