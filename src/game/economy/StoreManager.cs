using Google.Protobuf;

namespace ZT4.Client;

/// <summary>What the store offers.</summary>
public sealed class StoreManager : Singleton<StoreManager>, IGameMessageReceiver
{
	/// <summary>Looks up anew which steps of the chest guide are done.</summary>
	public void GetChestStoreGuideConfig()
	{
	}

	public void ReciveMessage(IMessage message)
	{
	}
}
