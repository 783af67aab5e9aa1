using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>World and club chat, and invitations to fights.</summary>
public sealed class ChatManager : Singleton<ChatManager>, IGameMessageReceiver
{
	/// <summary>Forgets the club's lines; the player has left it.</summary>
	public void ClearClubMsg()
	{
	}

	/// <summary>Whose lines the hub shows.</summary>
	public ChatType MainChatType { get; set; } = ChatType.World;

	public IMessage? LastWorldMsg { get; private set; }

	public IMessage? LastClubMsg { get; private set; }

	public string getClubSysMessage(ClubChatSysMsg record) => "";

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ChatMsg or InviteFightMsg: LastWorldMsg = message; break;
			case ClubChatMsg: LastClubMsg = message; break;
		}
	}
}
