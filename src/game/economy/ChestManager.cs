using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The player's chests and what they hold.</summary>
public sealed class ChestManager : Singleton<ChestManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
