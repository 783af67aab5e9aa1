using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Purchases for money.</summary>
public sealed class PayManager : Singleton<PayManager>, IGameMessageReceiver
{
	public void Initail()
	{
	}

	/// <summary>Looks for what was paid for and never handed out.</summary>
	public void CheckUnconsumedOrder()
	{
	}

	public void ReciveMessage(IMessage message)
	{
	}
}
