/*
 * Fills in a league reward's icon, background and count, and picks the image of a random jersey
 * number by its text id instead of its global id.
 */
using Engine;

namespace ZT4.Client;

/// <summary>A reward in the list of league rewards.</summary>
public sealed class CommodityItem : Component
{
	public void SetCartasGiftInfo(int globalId, int number, string? idStr)
	{
		var imagePath = idStr switch
		{
			{ } id when id.Contains("number_1", StringComparison.Ordinal) => "UI/Roulette/number_green",
			{ } id when id.Contains("number_2", StringComparison.Ordinal) => "UI/Roulette/number_blue",
			_ => null,
		};
		// With such an image, globalId isn't looked up, and the null background hides "Reward_bg".
		var look = imagePath == null
			? GiftLook.Of((uint)globalId, number)
			: new(imagePath, "", GetValueHelper.Instance.GetValueByK(number));
		GiftHelper.Show(Node, "GiftIcon", look.ImagePath);
		GiftHelper.Show(Node, "Reward_bg", look.BackgroundPath);
		this.ReplaceText("GiftName", look.Count);
	}
}
