using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The wheel of fortune.</summary>
public sealed class LotteryManager : Singleton<LotteryManager>, IGameMessageReceiver
{
	/// <summary>Turns of the wheel that cost nothing.</summary>
	public int FreeGemLotteryCounts { get; private set; }

	/// <summary>Second of the local clock from which on the next free turn waits.</summary>
	public long CountDownTime => Engine.Stored.GetInt("LotteryNextAdsTime");

	public void ReciveMessage(IMessage message)
	{
	}
}
