using Engine;

namespace ZT4.Client;

/// <summary>Shows a gift with its icon and number.</summary>
public sealed class CartasGift : ViewComponetBase
{
	/// <summary>The card behind the gift's image. Its colour shows the gift's rarity.</summary>
	public Image? Card { get; set; }

	/// <summary>Whether to show the gift's large image instead of its icon.</summary>
	public bool Large { get; set; }

	public void SetCartasGiftInfo(VC_GiftItem gift) => Show(GiftLook.Of((uint)gift.id, gift.number));

	public void Show(GiftLook look)
	{
		if (Card != null)
			Card.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/card-" + look.Colour);
		GiftHelper.Show(Node, "GiftIcon", Large ? look.LargeImagePath : look.ImagePath);
		GiftHelper.Show(Node, "Reward_bg", look.BackgroundPath);
		this.ReplaceText("GiftName", look.Count);
		GiftHelper.WriteName(Node, look.Name);
	}
}
