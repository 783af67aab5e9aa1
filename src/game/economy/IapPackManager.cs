using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Packs that are sold for money.</summary>
public sealed class IapPackManager : Singleton<IapPackManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
