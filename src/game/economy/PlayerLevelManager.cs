using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The player's level and what each level brings.</summary>
public sealed class PlayerLevelManager : Singleton<PlayerLevelManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
