using Engine;

namespace ZT4.Client;

/// <summary>A card from a chest, whose colour shows the rarity of the item.</summary>
public sealed class ChestCard : Component
{
	public void Show(GiftLook look, string count)
	{
		this.SetSprite("Front", "UI/kit/card-" + look.Colour);
		GiftHelper.Show(Node, "IconBg", look.BackgroundPath);
		GiftHelper.Show(Node, "Icon", look.LargeImagePath);
		this.SetText("NameText", look.Name);
		if (Node.TryFind("CountText") != null)
			this.SetText("CountText", count);
	}

	/// <summary>Returns the image for the back of a card, whose colour hints at the item's rarity.</summary>
	public static Sprite? LoadBackImage(string colour) =>
		ResourceManager.Instance.Load<Sprite>(colour == "blue" ? "UI/kit/card-back" : "UI/kit/card-back-" + colour);
}
