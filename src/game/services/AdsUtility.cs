using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Helper methods for ad rewards, and for special tickets that let players skip ads.</summary>
public static class AdsUtility
{
	static readonly string[] icons = ["winningstreak", "letterfromfans", "matchlose", "matchwin", "leaguebouns", "upgradereward", "interstitial"];

	/// <summary>
	/// Returns whether the server has granted the player a reward for watching a video. Also checks the list of rewards, because some servers
	/// don't set the success flag.
	/// </summary>
	public static bool GrantedReward(AdsReward answer) => answer.Successed || answer.RewardGlobalId.Count > 0;

	static bool IsKnown(SpecialAdTicketType type) => (uint)type < icons.Length;

	public static string IconPath(SpecialAdTicketType type) => IsKnown(type) ? "UI/Common/ad_" + icons[(int)type] : "";

	public static string Description(SpecialAdTicketType type) => IsKnown(type) ? TextManager.Instance[$"TXT_NoAds{(int)type + 1}"] : "";

	public static void UpdateSpecialAdTicketIcon(Image image, SpecialAdTicketType type) =>
		image.Sprite = ResourceManager.Instance.Load<Sprite>(IconPath(type));
}
