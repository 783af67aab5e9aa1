using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Purchases for money.</summary>
public sealed class PayManager : Singleton<PayManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
