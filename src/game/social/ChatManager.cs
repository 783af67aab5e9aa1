using Google.Protobuf;

namespace ZT4.Client;

/// <summary>World and club chat, and invitations to fights.</summary>
public sealed class ChatManager : Singleton<ChatManager>, IGameMessageReceiver
{
	/// <summary>Forgets the club's lines; the player has left it.</summary>
	public void ClearClubMsg()
	{
	}

	public void ReciveMessage(IMessage message)
	{
	}
}
