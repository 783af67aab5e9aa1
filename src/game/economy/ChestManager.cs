using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The player's chests and what they hold.</summary>
public sealed class ChestManager : Singleton<ChestManager>, IGameMessageReceiver
{
	bool configured, owned;

	/// <summary>Chests that wait to be opened.</summary>
	public int RedTipChest { get; private set; }

	/// <summary>What there is and what the player has are both known.</summary>
	public bool Inited => configured && owned;

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGameServerConnectSucess: configured = owned = false; break;
			case OPCODE_GAME.OpChestAndConfigs: configured = true; break;
			case OPCODE_GAME.OpChestRecord: owned = true; break;
		}
	}
}
