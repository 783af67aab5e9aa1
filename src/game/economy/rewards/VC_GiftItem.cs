using Zt4Proto;

namespace ZT4.Client;

/// <summary>Something that the player got.</summary>
/// <param name="number">-1 for without limit or for ever</param>
public sealed class VC_GiftItem(int id, int number)
{
	public int id { get; } = id;

	public int number { get; private set; } = number;

	public void Add(int more) => number += more;

	/// <summary>What a film has brought.</summary>
	public static List<VC_GiftItem> Of(AdsReward reward) => [.. reward.RewardGlobalId.Zip(reward.RewardCount, static (id, count) => new VC_GiftItem((int)id, count))];
}
