using Google.Protobuf;

namespace ZT4.Client;

/// <summary>What the store offers.</summary>
public sealed class StoreManager : Singleton<StoreManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
