using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Rewarded videos and what they grant.</summary>
public sealed class AdsManager : Singleton<AdsManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
