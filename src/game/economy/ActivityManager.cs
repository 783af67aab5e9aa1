using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Events that run for a time, such as the winning streak.</summary>
public sealed partial class ActivityManager : Singleton<ActivityManager>, IGameMessageReceiver
{
	/// <summary>What watching an advertisement can bring; null until the server has told.</summary>
	public RandAdsConfig? RandomAdsConfig { get; private set; }

	/// <summary>The bonus that runs now, and the UTC second of its end.</summary>
	public int CurrentRandomAdsId { get; private set; }

	public long DurationEndTime { get; private set; }

	public RandAdsItem? GetRandomAdsItem(int id) => RandomAdsConfig?.Items.FirstOrDefault(i => i.Id == id);

	public void ReciveMessage(IMessage message)
	{
		if (message is RandAdsConfig config)
			RandomAdsConfig = config;
	}
}
