using Zt4Proto;

namespace ZT4.Client;

/// <summary>A reward and its amount, for example 500 coins.</summary>
/// <param name="number">
/// How many items the player gets, or how many hours they can use a special jersey number. -1 means unlimited use or, for energy, a full
/// refill
/// </param>
public sealed class VC_GiftItem(int id, int number)
{
	public int id { get; } = id;

	public int number { get; private set; } = number;

	public void Add(int more) => number += more;

	/// <summary>Returns the rewards for watching a video.</summary>
	public static List<VC_GiftItem> Of(AdsReward reward) =>
		[.. reward.RewardGlobalId.Zip(reward.RewardCount, static (id, count) => new VC_GiftItem((int)id, count))];
}
