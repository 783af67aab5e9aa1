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

	ChestAndConfigMsg? configs;

	Chest? Find(uint chestId) => configs?.Chest.FirstOrDefault(c => c.Id == chestId);

	static uint ChestOf(uint globalId) => (uint)ECSIndexHelper.Instance.GetSecondIndex(globalId) / 100;

	public string GetIconFromGlobalId(uint globalId) => "UI/Icons/" + Find(ChestOf(globalId))?.Icon;

	public string GetChestNameWithGlobalId(uint globalId) => TextManager.Instance[Find(ChestOf(globalId))?.Name ?? ""];

	public void ReciveMessage(IMessage message)
	{
		if (message is ChestAndConfigMsg all)
			configs = all;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGameServerConnectSucess: configured = owned = false; break;
			case OPCODE_GAME.OpChestAndConfigs: configured = true; break;
			case OPCODE_GAME.OpChestRecord: owned = true; break;
		}
	}
}
