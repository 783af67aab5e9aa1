/*
 * Receives game messages as a singleton but ignores them and keeps no state.
 */
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The wheel of fortune.</summary>
public sealed class LotteryManager : Singleton<LotteryManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
