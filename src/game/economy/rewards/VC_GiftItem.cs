using Zt4Proto;

namespace ZT4.Client;

/// <summary>A reward and its amount, for example 500 coins.</summary>
/// <param name="number">The number of items, or the number of hours if the player can only use the item for a limited time. -1 means
/// unlimited</param>
public sealed class VC_GiftItem(int id, int number)
{
	public int id { get; } = id;

	public int number { get; private set; } = number;

	public void Add(int more) => number += more;

	/// <summary>Returns the rewards for watching a video.</summary>
	public static List<VC_GiftItem> Of(AdsReward reward) => [.. reward.RewardGlobalId.Zip(reward.RewardCount, static (id, count) => new VC_GiftItem((int)id, count))];
}
