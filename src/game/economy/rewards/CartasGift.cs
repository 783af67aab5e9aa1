using Engine;

namespace ZT4.Client;

/// <summary>One gift on a card: what it is and how many.</summary>
public sealed class CartasGift : ViewComponetBase
{
	/// <summary>Takes the colour of the gift's worth; null keeps the template's.</summary>
	public Image? Card { get; set; }

	/// <summary>There is room for a rendered picture in place of the icon.</summary>
	public bool Large { get; set; }

	public void SetCartasGiftInfo(VC_GiftItem gift) => Show(GiftLook.Of((uint)gift.id, gift.number));

	public void Show(GiftLook look)
	{
		if (Card != null)
			Card.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/card-" + look.Colour);
		GiftHelper.Show(Node, "GiftIcon", Large ? look.LargePicture : look.Picture);
		GiftHelper.Show(Node, "Reward_bg", look.Ground);
		this.Write("GiftName", look.Count);
		GiftHelper.WriteName(Node, look.Name);
	}
}
